/*
 * Pins down how Json writes and reads classes with public fields. Record gathers the awkward
 * cases, such as unset references, extreme numbers, an enum and nested objects, and Fresh is the
 * exact text an untouched one must give. The reading tests start from the same initial values to
 * show what a text replaces and what it leaves alone.
 */
using System.Text.Json;

namespace Harrowdeep.Tests.Engine;

public class JsonTests
{
    public enum Rig
    {
        Sloop = 3,
    }

    public sealed class Berth
    {
        /// <summary>
        /// Differs from the 9 that Record gives its home, so a test can tell a kept object from a
        /// newly made one.
        /// </summary>
        public int slot = 7;
        public string ship = "";
    }

    public sealed class Record
    {
        /// <summary>
        /// Left null on purpose: strings, lists and objects that are unset are written as "", []
        /// and an object with its own initial values.
        /// </summary>
        public string name = null!;
        public long uid = long.MaxValue;
        public double share = 0.1;
        public float speed = 1.1f;
        public Rig rig = Rig.Sloop;
        public bool isAdmin;
        public int[] quests = [0, 0];
        public List<Berth> berths = null!;
        public Berth berth = null!;
        public Berth home = new() { slot = 9 };
        /// <summary>
        /// Neither static nor private fields nor properties are written, so these three must not
        /// show up in Fresh.
        /// </summary>
        static readonly int ignored = 1;
        int hidden = ignored;
        public int Hidden => hidden;
    }

    const string Fresh = """
        {"name":"","uid":9223372036854775807,"share":0.1,"speed":1.1,"rig":3,"isAdmin":false,"quests":[0,0],"berths":[],"berth":{"slot":7,"ship":""},"home":{"slot":9,"ship":""}}
        """;

    [Fact]
    public void Every_field_is_written_in_its_order_with_unset_ones_as_defaults() => Assert.Equal(Fresh, Json.Write(new Record()));

    [Fact]
    public void Missing_keys_keep_initial_values_and_unknown_ones_are_passed_over()
    {
        // The home object is filled in place, so its slot stays 9, while the array is replaced:
        // one 5 instead of two zeros.
        var record = Json.Read<Record>(
            """{"unknown":{"a":[1]},"home":{"ship":"Anna"},"name":"Ø \u0041","quests":[5],"berths":[{"slot":1}]}"""
        )!;
        Assert.Equal(("Ø A", long.MaxValue, 9, "Anna"), (record.name, record.uid, record.home.slot, record.home.ship));
        Assert.Equal((5, 1), (record.quests.Single(), record.berths.Single().slot));
        // This is 2^53 + 1, which a double cannot hold, so the number must be read as a whole one.
        // ReadInto leaves the name alone, as the text does not mention it.
        Json.ReadInto("""{"uid":9007199254740993}""", record);
        Assert.Equal(("Ø A", 9007199254740993), (record.name, record.uid));
    }

    [Theory]
    [InlineData("")]
    [InlineData(" \n")]
    [InlineData("null")]
    public void Nothing_reads_as_nothing(string text) => Assert.Null(Json.Read<Record>(text));

    [Theory]
    [InlineData("{")]
    [InlineData("[]")]
    [InlineData("{} {}")]
    [InlineData("""{"name":5}""")]
    [InlineData("""{"name":"\ud800"}""")] // half a sign
    [InlineData("""{"quests":[99999999999]}""")]
    public void Malformed_text_is_refused(string text)
    {
        // ThrowsAny also accepts types derived from JsonException. TryRead must turn the same
        // failures into false, among them a second value after the first and a number too large
        // for int.
        Assert.ThrowsAny<JsonException>(() => Json.Read<Record>(text));
        Assert.False(Json.TryRead<Record>(text, out _));
    }
}
