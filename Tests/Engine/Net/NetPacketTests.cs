/*
 * Checks the packet format from plain values up to damaged packets. Writer and reader are compared
 * value by value, and texts are cut at byte limits. Then Noise and Mutant make random and slightly
 * changed packets, which Hear feeds straight to the server or a client, past the queue and its
 * delays. Counters such as Malformed, the error log and the ships' state show that bad input is
 * turned away without harm. The last test follows the hash of the registered templates and types.
 */
namespace Harrowdeep.Tests;

[Collection("Engine")]
public sealed class NetPacketTests
{
    [Fact]
    public void What_is_written_can_be_read()
    {
        var writer = new NetWriter();
        // 63 and -64 end the signed range of seven bits, 127 the unsigned one, and 128 is the
        // first to need an eighth.
        long[] numbers = [0, 1, -1, 63, -64, 127, 128, int.MaxValue, int.MinValue, long.MaxValue, long.MinValue];
        double[] fractions = [0, 1, -0.5, 1e300, double.NaN, double.NegativeInfinity, 123456.789];
        foreach (var number in numbers)
        {
            writer.Write(number);
            // The cast keeps the bits, so -1 goes out as 18446744073709551615 and the reader must
            // return the same.
            writer.Write((ulong)number);
        }
        foreach (var fraction in fractions)
        {
            writer.Write(fraction);
            writer.Write((float)fraction);
        }
        writer.Write((string?)null);
        writer.Write("");
        // The limit counts UTF-8 bytes: three for the boat, one for the space and one for the a,
        // so "⛵ a" is read back.
        writer.Write("⛵ ahoy", 5);
        writer.Write(new byte[] { 1, 2 });
        writer.Write(new Vector3(1, 2, 3));

        var reader = new NetReader(writer.Written);
        // Values are read in exactly the order they were written. NaN passes the comparison
        // because Equals, unlike ==, holds it equal to itself.
        foreach (var number in numbers)
            Assert.Equal((number, (ulong)number), (reader.Int64(), reader.UInt64()));
        foreach (var fraction in fractions)
            Assert.Equal((fraction, (float)fraction), (reader.Double(), reader.Single()));
        Assert.Null(reader.Text());
        Assert.Equal("", reader.Text());
        Assert.Equal("⛵ a", reader.Text());
        Assert.Equal([1, 2], reader.Bytes());
        Assert.Equal(new Vector3(1, 2, 3), reader.Vector3());
        Assert.True(reader.IsWhole);
        // Reading past the end sets IsBroken and does not throw.
        reader.Byte();
        Assert.True(reader.IsBroken);
    }

    /// <summary>
    /// A parrot takes four bytes, so seven hold one whole parrot and the three bytes left over stay
    /// unused.
    /// </summary>
    [Theory]
    [InlineData("⛵", 2, "")]
    [InlineData("⛵", 3, "⛵")]
    [InlineData("🦜🦜", 7, "🦜")]
    [InlineData("plain", 5, "plain")]
    [InlineData("plain", 0, "")]
    public void Texts_are_cut_at_a_character(string text, int limit, string cut) => Assert.Equal(cut, NetText.Cut(text, limit));

    /// A million packets: noise, and true ones with a few bytes changed, cut or doubled.
    [Fact]
    public void Nothing_a_client_sends_can_throw_or_reach_what_is_not_its_own()
    {
        using var sea = new NetSea();
        sea.Join(1);
        sea.Join(2);
        var (anna, berta) = (sea.Launch(1), sea.Launch(2));
        sea.Frames();
        sea.Seen(1, anna)!.FireServerRpc(berta.Net.Id, 1);
        sea.Seen(1, anna)!.HailServerRpc("ahoy", TestFlag.Black);
        sea.Frames();
        var real = sea.Network.LastToServer;
        var dice = new Dice(11);
        var faults = 0;
        // A fault inside the server may be caught and logged rather than thrown, so errors are
        // counted in the log as well. Log is static, hence the handler is taken off again after
        // the loop.
        void Count(LogLevel level, string line) => faults += level == LogLevel.Error ? 1 : 0;
        Log.Written += Count;
        anna.Diary.Clear();
        for (var i = 0; i < 1_000_000; i++)
        {
            sea.Network.Server.Hear(1, (Road)dice.Range(0, 3), i % 3 == 0 ? Noise(dice) : Mutant(dice, real));
            // Some mutants are still valid calls to anna's own ship and fill her diary; emptying
            // it keeps a million rounds from piling up.
            if (anna.Diary.Count > 1000)
                anna.Diary.Clear();
        }
        Log.Written -= Count;

        Assert.Equal(0, faults);
        Assert.True(sea.Server.Malformed > 500_000);
        Assert.Equal(2, sea.Server.Count);
        // Only the spawn: no forged call reached the other client's ship.
        Assert.Single(berta.Diary);
        Assert.Equal((100f, 0L), (anna.Hull, anna.Gold));
    }

    /// The server is trusted, but a damaged packet must not take a client down either.
    [Fact]
    public void A_client_survives_damaged_packets_too()
    {
        using var sea = new NetSea();
        var link = sea.Join(1);
        var packets = new List<(Road, byte[])>();
        // Subscribed before the launch so that the spawn packet is among those kept. Each is
        // copied, as a span cannot be stored.
        link.Received += (_, road, packet) => packets.Add((road, packet.ToArray()));
        var anna = sea.Launch(1);
        sea.Frames(1);
        anna.Hull = 3;
        anna.Counts.Add(3);
        anna.VolleyClientRpc(1, 1, 1, "style");
        sea.Frames(4);
        var dice = new Dice(12);
        // Hear raises Received, which adds the mutant to this very list; without the snapshot the
        // loop would fail on a changed collection.
        foreach (var (road, packet) in packets.ToArray())
            for (var i = 0; i < 5000; i++)
                link.Hear(0, road, Mutant(dice, packet));
        sea.Frames(2);
        Assert.True(sea.World(1).Malformed > 1000);
    }

    [Fact]
    public void The_configuration_hash_follows_templates_and_members_but_not_their_order()
    {
        NetTemplates.Register("HashB", _ => { });
        var before = NetConfig.Hash;
        NetTemplates.Register("HashA", _ => { });
        var after = NetConfig.Hash;
        Assert.NotEqual(before, after);
        // The same name once more, now after HashA: neither the repetition nor the order may
        // change the hash.
        NetTemplates.Register("HashB", _ => { });
        Assert.Equal(after, NetConfig.Hash);
        NetConfig.Add(new NetType("HashType", [new NetMember("Hull float")], [], []));
        var withFloat = NetConfig.Hash;
        // The same type name with another member takes the place of the first, and the hash must
        // tell float from double.
        NetConfig.Add(new NetType("HashType", [new NetMember("Hull double")], [], []));
        var withDouble = NetConfig.Hash;
        Assert.NotEqual(withFloat, withDouble);
        NetConfig.Add(new NetType("HashType", [new NetMember("Hull double")], [], [new NetMember("Sinks")]));
        Assert.NotEqual(withDouble, NetConfig.Hash);
    }

    static byte[] Noise(Dice dice)
    {
        // From 0 to 59 bytes, so empty packets occur too.
        var packet = new byte[dice.Range(0, 60)];
        for (var i = 0; i < packet.Length; i++)
            packet[i] = (byte)dice.Next();
        return packet;
    }

    static byte[] Mutant(Dice dice, byte[] real)
    {
        // Keeps between one byte and the whole packet. At least one must remain, or the loop below
        // would have no place to write to; real must not be empty.
        var packet = real[..dice.Range(1, real.Length + 1)];
        // Counts down to 0 inclusive, so one to four bytes are overwritten, possibly the same one
        // twice.
        for (var left = dice.Range(0, 4); left >= 0; left--)
            packet[dice.Range(0, packet.Length)] = (byte)dice.Next();
        return dice.Chance(0.1) ? [.. packet, .. packet] : packet;
    }
}
