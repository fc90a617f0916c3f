/*
 * Looks up assets first among the built-in ones and then in a bundle written for the test. Without
 * a bundle the spelling must be exact; with one, case, slashes at the ends and backslashes make no
 * difference. The second test is about the grouping of digits in long numbers.
 */
using System.Text;

namespace Harrowdeep.Tests.Game;

[Collection("Engine")]
public sealed class GameResTests : IDisposable
{
    /// <summary>
    /// The bundle in use is static, so it is taken out even after a failed assertion, or later
    /// tests would ask one that is closed.
    /// </summary>
    public void Dispose() => GameRes.Use(null);

    [Fact]
    public void Assets_are_found_in_the_bundle_by_any_spelling_of_their_path()
    {
        BuiltIn.Add("Maps/Old", new TextAsset("old", []));
        Assert.NotNull(GameRes.Load<TextAsset>("Maps/Old"));
        Assert.Null(GameRes.Load<TextAsset>("maps/old"));

        var writer = new BundleWriter();
        // "mapsextra" begins with the same letters as "maps" but is another folder, and loading
        // all of "Maps" must leave it out.
        foreach (var key in new[] { "maps/catalog", "maps/deep/reef", "mapsextra/no" })
            writer.Add(key, "text", Encoding.UTF8.GetBytes(key));
        // The index has one key a line. Its own name and the shader's are in it too, yet loading
        // everything gives just the three texts.
        writer.Add(
            "__res_index",
            "text",
            Encoding.UTF8.GetBytes("maps/catalog\nmaps/deep/reef\nmapsextra/no\n__res_index\n__shader/fog\n")
        );
        var path = Path.GetTempFileName();
        writer.Write(path);
        using (var bundle = Bundle.Open(path))
        {
            GameRes.Use(bundle);
            foreach (var spelling in new[] { "Maps/Catalog", "\\maps\\CATALOG", "/maps/catalog/" })
                Assert.Equal("maps/catalog", GameRes.Load<TextAsset>(spelling)?.Text);
            // While a bundle is in use, the built-in asset is not found even by its exact name.
            Assert.Null(GameRes.Load<TextAsset>("Maps/Old"));
            Assert.Equal(["maps/catalog", "maps/deep/reef"], GameRes.LoadAll<TextAsset>("Maps").Select(t => t.Text));
            Assert.Equal(3, GameRes.LoadAll<TextAsset>("").Length);
        }
        BuiltIn.Remove("Maps/Old");
        File.Delete(path);
    }

    [Theory]
    [InlineData(1234567, "1 234 567")]
    [InlineData(999, "999")]
    [InlineData(-1500, "-1 500")]
    public void Thousands_are_set_apart_by_a_space(long value, string text) => Assert.Equal(text, Harrowdeep.UI.NumberStyle.Full(value));
}
