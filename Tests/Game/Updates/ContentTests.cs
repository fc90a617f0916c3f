/*
 * Runs the game's content download against a host inside the test and checks which ships a start
 * ends up with. Publish puts numbered sets and a signed list on the host; Ships runs the
 * downloader, turns frames through Until and reads back the text of the set. The constructor makes
 * the host's address and key known as built-in texts, and tests change shared settings, which
 * Dispose puts back. The last part covers the offer of a newer Android package.
 */
using System.Security.Cryptography;
using System.Text;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI.Settings;
using Harrowdeep.Updates;

namespace Harrowdeep.Tests.Game.Updates;

/// What a player sees of new ships, whatever the patch host does.
[Collection("Engine")]
public sealed class ContentTests : IDisposable
{
    readonly TimeSpan usualSilence = Download.Silence;
    readonly TestHost host = new();
    readonly Player player = new();
    readonly Stage stage = new();

    public ContentTests()
    {
        // Shortened so that a host which falls silent is given up after 0.3 seconds. Dispose puts
        // the usual time back.
        Download.Silence = TimeSpan.FromSeconds(0.3);
        BuiltIn.Add("Net/patch", new TextAsset("patch", Encoding.UTF8.GetBytes(Json.Write(new PatchConfig { url = host.Address }))));
        BuiltIn.Add("Net/patch_key", new TextAsset("patch_key", Encoding.UTF8.GetBytes(host.PublicKey)));
    }

    public void Dispose()
    {
        // Released first, while the player and the stage are still there.
        GameContent.Release();
        BuiltIn.Remove("Net/patch");
        BuiltIn.Remove("Net/patch_key");
        (Reach.Given, GameSettings.Phone, Download.Silence, ContentCrypto.Tables) = (null, false, usualSilence, null);
        stage.Dispose();
        player.Dispose();
        host.Dispose();
    }

    [Theory]
    [
        InlineData(Mood.BreaksOff),
        InlineData(Mood.FallsSilent),
        InlineData(Mood.NeverEnds),
        InlineData(Mood.ChangesAByte),
        InlineData(Mood.SendsAPage),
        InlineData(Mood.Lacks)
    ]
    public void With_a_bad_host_the_older_fleet_sails_and_with_a_good_one_the_newer(Mood mood)
    {
        // The first round spoils the signed list, the second the files that it points to.
        foreach (var bad in new[] { "content3.signed.json", "content/" })
        {
            Publish(1);
            Assert.Equal("ships of 1", Ships());
            Publish(2);
            host.Is(mood, bad);
            Assert.Equal("ships of 1", Ships());
            // A download that failed must not leave its unfinished file behind.
            Assert.Empty(Directory.GetFiles(ContentDownloader.SetsDir, "*.part"));
            host.Is(Mood.Good);
            Assert.Equal("ships of 2", Ships());
            GameContent.Release();
            // The next round publishes 1 again, which would count as older than the 2 in this
            // cache. The sets are released first, as they were loaded from there.
            Directory.Delete(ContentDownloader.CacheDir, true);
        }
    }

    [Fact]
    public void An_older_list_another_kind_and_a_strangers_key_change_nothing()
    {
        Publish(2);
        Assert.Equal("ships of 2", Ships());
        Publish(1);
        Assert.Equal("ships of 2", Ships());
        // Signed with the right key and numbered 9, so newer than 2. Only its kind can be the
        // reason to refuse it.
        host.Sign("content3.signed.json", Json.Write(new HotManifest { version = "0.1.0-202701010009" }));
        Assert.Equal("ships of 2", Ships());
        using var stranger = RSA.Create(2048);
        // Publish(3) runs first and signs the list properly; this call then replaces it with the
        // stranger's signature. As 3 is newer than 2, only the key can be the reason to refuse it.
        host.Sign("content3.signed.json", Json.Write(Publish(3)), with: stranger);
        Assert.Equal("ships of 2", Ships());
    }

    [Fact]
    public void A_damaged_set_is_never_used_and_fetched_again()
    {
        Publish(1);
        Ships();
        GameContent.Release();
        var set = Path.Combine(ContentDownloader.SetsDir, "content_ships");
        var bytes = File.ReadAllBytes(set);
        // Flips one bit in the last byte but one and keeps the length, so the size alone cannot
        // show the damage.
        File.WriteAllBytes(set, [.. bytes[..^2], (byte)(bytes[^2] ^ 1), bytes[^1]]);
        // Loads only what is on the disk. The damaged set is left out while the maps beside it
        // still load; the full start below then fetches the ships again.
        ContentDownloader.LoadCached();
        Assert.Null(GameContent.Load<TextAsset>("ships/text"));
        Assert.Equal("maps of 1", GameContent.Load<TextAsset>("maps/text")?.Text);
        Assert.Equal("ships of 1", Ships());
    }

    [Theory]
    [InlineData("content_ships")]
    [InlineData("content_ships.sha256")]
    public void A_set_that_a_scanner_holds_for_a_moment_is_there_all_the_same(string held)
    {
        Publish(1);
        Ships();
        GameContent.Release();
        // FileShare.None makes opening the file elsewhere fail until the timer lets go after 200
        // ms. Loading therefore has to try again instead of taking the set for damaged or lost.
        var scanner = new FileStream(Path.Combine(ContentDownloader.SetsDir, held), FileMode.Open, FileAccess.Read, FileShare.None);
        using var letsGo = new Timer(_ => scanner.Dispose(), null, 200, Timeout.Infinite);
        ContentDownloader.LoadCached();
        Assert.Equal("ships of 1", GameContent.Load<TextAsset>("ships/text")?.Text);
    }

    [Fact]
    public void Enciphered_sets_show_the_same_and_leave_no_plain_copy()
    {
        // Needed before Publish, as it is used both to encipher the sets and to read them. Dispose
        // sets it back to null.
        ContentCrypto.Tables = RandomNumberGenerator.GetBytes(64);
        Publish(1, isEnciphered: true);
        Assert.Equal("ships of 1", Ships());
        // Latin1 turns each byte into one character, so the plain text would be found anywhere in
        // a binary file.
        Assert.All(Directory.GetFiles(ContentDownloader.CacheDir, "*", SearchOption.AllDirectories), static file =>
            Assert.DoesNotContain("ships of 1", Encoding.Latin1.GetString(File.ReadAllBytes(file)))
        );
    }

    /// Such a host has one bundle for everything; the next one has sets again.
    [Fact]
    public void A_host_with_a_single_bundle_is_understood()
    {
        // No version is set in these lists, so the new digest is what tells bundle 7 from bundle
        // 6.
        foreach (var number in (int[])[6, 7])
        {
            var bundle = Bundled("ships/text", $"ships of {number}");
            var digest = host.PutByDigest("content/", bundle);
            host.Sign(
                "content.signed.json",
                Json.Write(
                    new BundleManifest
                    {
                        bundles =
                        [
                            new()
                            {
                                platform = ContentDownloader.PlatformName,
                                file = "content/" + digest,
                                sha256 = digest,
                                size = bundle.Length,
                            },
                        ],
                    }
                )
            );
            Assert.Equal($"ships of {number}", Ships());
        }
        Publish(8);
        Assert.Equal("ships of 8", Ships());
        // Once sets are in use, the single bundle's file is gone from the disk.
        Assert.False(File.Exists(ContentDownloader.CachePath));
    }

    [Fact]
    public void Without_a_patch_host_the_game_goes_on_at_once()
    {
        BuiltIn.Remove("Net/patch");
        var isDone = false;
        ContentDownloader.Run(() => isDone = true);
        // No frame has been turned here, so the callback must have come from within Run.
        Assert.True(isDone);
    }

    [Fact]
    public void A_phone_is_asked_before_a_large_download_over_its_carrier()
    {
        (Reach.Given, GameSettings.Phone) = (NetworkKind.Carrier, true);
        // Each of the two sets gets 31 457 281 bytes of random filling, which does not compress.
        Publish(1, size: (30 << 20) + 1);
        var isDone = false;
        ContentDownloader.Run(() => isDone = true);
        Until(() => Scenes.Find("MobileDataAsk") != null);
        // Up to the player's answer only the list may have been fetched, none of the content.
        Assert.DoesNotContain(host.Asked, static path => path.StartsWith("content/"));
        Scenes.Find("Wait for Wi-Fi")!.Get<Button>()!.Click();
        // Five seconds of game time pass, in which the download must not go on by itself.
        stage.Frames(50, 0.1);
        Assert.False(isDone);
        // The change of network is enough: no further click follows. The longer frames make the
        // game's clock run faster than in other waits.
        Reach.Given = NetworkKind.Local;
        Until(() => isDone, 0.2);
        Assert.Equal("ships of 1", GameContent.Load<TextAsset>("ships/text")?.Text);
    }

    /// <summary>
    /// Counts minutes from the start of 2026: 12:30 on the first day is 12 × 60 + 30 = 750, and
    /// 23:00 on the day before is -60. A version without a time gives 0.
    /// </summary>
    [Theory]
    [
        InlineData("0.1.0-202601010000", 0),
        InlineData("0.1.0-202601011230", 750),
        InlineData("0.1.0-202512312300", -60),
        InlineData("0.1.0-local", 0),
        InlineData("0.1.0", 0)
    ]
    public void A_build_is_numbered_by_its_minute(string version, int code) => Assert.Equal(code, AndroidUpdatePrompt.CodeOf(version));

    [Fact]
    public void A_phone_is_offered_a_newer_package_and_may_play_on()
    {
        GameSettings.Phone = true;
        var opened = "";
        // Catches the address instead of opening it.
        AndroidUpdatePrompt.Open = address => opened = address;
        host.Sign(
            "android.signed.json",
            Json.Write(
                new AndroidUpdatePrompt.Offer
                {
                    version = "0.2.0",
                    file = "app/saltgrave.apk",
                    code = AndroidUpdatePrompt.OwnCode() + 1,
                    size = 90 << 20,
                }
            )
        );
        var isDone = false;
        AndroidUpdatePrompt.Gate(() => isDone = true);
        Until(() => Scenes.Find("UpdateCanvas") != null);
        Scenes.Find("Download")!.Get<Button>()!.Click();
        // Download opens the address but does not finish the gate, so the player can still come
        // back and choose Later.
        Assert.Equal((host.Address + "app/saltgrave.apk", false), (opened, isDone));
        Scenes.Find("Later")!.Get<Button>()!.Click();
        Assert.True(isDone);

        // A spoiled offer is passed over: the gate finishes without a click.
        host.Is(Mood.ChangesAByte);
        isDone = false;
        AndroidUpdatePrompt.Gate(() => isDone = true);
        Until(() => isDone);
    }

    /// <summary>
    /// The number must be a single digit, as it is the end of the version. Digest and size are
    /// taken after enciphering, so they describe the bytes that the host sends. Each set lies at
    /// two addresses, whole and as a chunk: sets below 1000 bytes list themselves as their only
    /// chunk, larger ones list none. The list is returned so that a test can sign it again.
    /// </summary>
    SetManifest Publish(int number, bool isEnciphered = false, int size = 100)
    {
        var list = new SetManifest { version = $"0.1.0-20270101000{number}" };
        foreach (var name in new[] { "ships", "maps" })
        {
            var set = Bundled(name + "/text", $"{name} of {number}", size);
            if (isEnciphered)
                set = Encipher(set, name);
            var digest = host.PutByDigest("content/", set);
            host.Put("content/c/" + digest, set);
            list.sets.Add(
                new ContentEntry
                {
                    platform = ContentDownloader.PlatformName,
                    name = name,
                    file = "content/" + digest,
                    sha256 = digest,
                    size = set.Length,
                    chunks = set.Length < 1000 ? [new ChunkRef { sha256 = digest, size = set.Length }] : [],
                }
            );
        }
        host.Sign("content3.signed.json", Json.Write(list));
        return list;
    }

    /// <summary>
    /// With filling, the bytes are random, so two sets with the same text still have different
    /// digests.
    /// </summary>
    static byte[] Bundled(string key, string text, int filled = 0)
    {
        var path = Path.GetTempFileName();
        var writer = new BundleWriter();
        writer.Add(key, "text", Encoding.UTF8.GetBytes(text));
        writer.Add(key + " filling", "text", RandomNumberGenerator.GetBytes(filled));
        writer.Write(path);
        var bytes = File.ReadAllBytes(path);
        File.Delete(path);
        return bytes;
    }

    /// <summary>
    /// The name goes into the enciphering and must be the one under which the set is listed.
    /// </summary>
    static byte[] Encipher(byte[] plain, string name)
    {
        var path = Path.GetTempFileName();
        File.WriteAllBytes(path, plain);
        ContentCrypto.EncryptFile(path, name);
        var bytes = File.ReadAllBytes(path);
        File.Delete(path);
        return bytes;
    }

    /// What a start of the game shows.
    string? Ships()
    {
        var isDone = false;
        ContentDownloader.Run(() => isDone = true);
        Until(() => isDone);
        return GameContent.Load<TextAsset>("ships/text")?.Text;
    }

    /// <summary>
    /// Each try turns one frame of game time and sleeps for a real millisecond, in which the host
    /// and the download can work. After 10 000 tries the test fails with what the stage has said.
    /// </summary>
    void Until(Func<bool> condition, double seconds = 0.02)
    {
        for (var tries = 0; !condition(); tries++)
        {
            Assert.True(tries < 10_000, stage.Said);
            stage.Frames(1, seconds);
            Thread.Sleep(1);
        }
    }
}
