/*
 * Installs a small release 1 in a temporary folder and checks which release ReleaseFinder picks as
 * the host offers others. Publish puts a numbered release on the host, and Plays finds one as a
 * start would and compares its files with what FileOf makes for that number. The shared folders
 * point into the temporary one during a test, and Dispose points them back before deleting it.
 */
using System.Security.Cryptography;
using System.Text;
using Harrowdeep.Starter;

namespace Harrowdeep.Tests.Game.Updates;

/// Which release an installed game plays, whatever its patch host does.
[Collection("Engine")]
public sealed class ReleaseFinderTests : IDisposable
{
    static readonly string[] names = [HotManifest.Module, HotManifest.Resources, HotManifest.FirstScene];

    readonly string usualData = Folders.Data,
        usualPersistent = Folders.Persistent,
        folder = Directory.CreateTempSubdirectory("releases").FullName;
    readonly TimeSpan usualSilence = Download.Silence;
    readonly TestHost host = new();
    readonly HotManifest baseline;

    public ReleaseFinderTests()
    {
        (Folders.Data, Folders.Persistent) = (Path.Combine(folder, "Data"), Path.Combine(folder, "player"));
        Download.Silence = TimeSpan.FromSeconds(0.3);
        var hot = Directory.CreateDirectory(Path.Combine(Folders.Data, "hot")).FullName;
        // Release 1 is the shipped one, which remains when nothing newer can be used.
        baseline = List(1);
        foreach (var name in names)
            File.WriteAllBytes(Path.Combine(hot, name), FileOf(name, 1));
        File.WriteAllText(Path.Combine(hot, "patch_key.xml"), host.PublicKey);
        File.WriteAllText(Path.Combine(hot, "patch.json"), Json.Write(new PatchConfig { url = host.Address.TrimEnd('/') }));
    }

    public void Dispose()
    {
        (Folders.Data, Folders.Persistent, Download.Silence) = (usualData, usualPersistent, usualSilence);
        host.Dispose();
        Directory.Delete(folder, true);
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
    public void With_a_bad_host_the_older_release_plays_and_with_a_good_one_the_newer(Mood mood)
    {
        foreach (var bad in new[] { "hot.signed.json", "hot/" })
        {
            Publish(2);
            Assert.Equal(2, Plays());
            Publish(3);
            host.Is(mood, bad);
            Assert.Equal(2, Plays());
            // Blobs are named by their digest, so a half-fetched or altered file would not match
            // its name.
            Assert.All(Directory.GetFiles(Blobs), static file => Assert.Equal(Path.GetFileName(file), Digest.OfFile(file)));
            host.Is(Mood.Good);
            Assert.Equal(3, Plays());
            // Forgets the fetched releases, so that the second round can start from 2 again.
            Directory.Delete(Folders.Persistent, true);
        }
    }

    [Fact]
    public void Only_a_newer_list_of_the_right_kind_and_key_counts()
    {
        Publish(3);
        Assert.Equal(3, Plays());
        Publish(2);
        Assert.Equal(3, Plays());
        using var stranger = RSA.Create(2048);
        host.Sign("hot.signed.json", Json.Write(Publish(4)), with: stranger);
        Assert.Equal(3, Plays());
        // Rightly signed and newer, but a list of another kind.
        host.Sign("hot.signed.json", Json.Write(new DesktopManifest { version = VersionOf(5), files = [new DesktopFile { path = "x" }] }));
        Assert.Equal(3, Plays());
        var newEngine = Publish(6);
        // Asks for a higher starter number than this program has, so it is refused although newer
        // and rightly signed.
        newEngine.starter = HotManifest.Starter + 1;
        host.Sign("hot.signed.json", Json.Write(newEngine));
        Assert.Equal(3, Plays());
        var slip = Publish(7);
        // The name leads out of the release's folder. The whole list is refused for it, not just
        // this file.
        slip.files.Add(new HotFile { name = "../../x", sha256 = new string('0', 64) });
        host.Sign("hot.signed.json", Json.Write(slip));
        Assert.Equal(3, Plays());
    }

    [Fact]
    public void A_changed_byte_is_never_played()
    {
        Publish(2);
        Assert.Equal(2, Plays());
        // Goes through the blobs and the two files that record the current release, one at a time.
        foreach (
            var file in Directory
                .GetFiles(Blobs)
                .Append(Path.Combine(Folders.Persistent, "hot/current.json"))
                .Append(Path.Combine(Folders.Persistent, "hot/current.signed.json"))
        )
        {
            var bytes = File.ReadAllBytes(file);
            File.WriteAllBytes(file, [(byte)(bytes[0] ^ 1), .. bytes[1..]]);
            // The host has nothing to repair the damage with, so release 1 plays. Once it is good
            // again, release 2 is fetched anew, which also mends the file before the next one is
            // damaged.
            host.Is(Mood.Lacks);
            Assert.Equal(1, Plays());
            host.Is(Mood.Good);
            Assert.Equal(2, Plays());
        }
    }

    [Fact]
    public void Trouble_with_the_disk_leaves_the_shipped_release()
    {
        Publish(2);
        // No folder can be made where a file has that name, so nothing fetched can be stored.
        File.WriteAllText(Folders.Persistent, "a file where the folder should be");
        Assert.Equal(1, Plays());
    }

    /// As client, sea server and profile service do.
    [Fact]
    public void Three_that_start_together_fetch_a_release_once()
    {
        Publish(2);
        var played = Enumerable.Range(0, 3).Select(_ => Task.Run(Plays)).ToArray();
        Assert.Equal([2, 2, 2], played.Select(static p => p.GetAwaiter().GetResult()));
        // Three files were asked for in all, not nine: two of the three finders used what the
        // other one fetched.
        Assert.Equal(names.Length, host.Asked.Count(static path => path.StartsWith("hot/")));
    }

    static string Blobs => Path.Combine(Folders.Persistent, "hot/blobs");

    static string VersionOf(int number) => $"0.1.0-20270101000{number}";

    static byte[] FileOf(string name, int number) => Encoding.UTF8.GetBytes($"{name} of release {number}");

    /// <summary>
    /// Made from the number alone, so the same number gives the same names, digests and sizes each
    /// time.
    /// </summary>
    static HotManifest List(int number) =>
        new()
        {
            version = VersionOf(number),
            starter = HotManifest.Starter,
            files =
            [
                .. names.Select(name => new HotFile
                {
                    name = name,
                    sha256 = Digest.Of(FileOf(name, number)),
                    size = FileOf(name, number).Length,
                }),
            ],
        };

    /// <summary>
    /// Returns a fresh list equal to the signed one, which tests alter and sign again.
    /// </summary>
    HotManifest Publish(int number)
    {
        foreach (var name in names)
            host.PutByDigest("hot/", FileOf(name, number));
        host.Sign("hot.signed.json", Json.Write(List(number)));
        return List(number);
    }

    /// The number of the release that a start would play, every file of it read.
    int Plays()
    {
        // Find gives null when there is nothing better than the shipped release, which is then
        // read in its place.
        using var release = ReleaseFinder.For(baseline)!.Find() ?? new ReleaseInUse(baseline, null);
        // The last character of the version is the release's number, so numbers must stay below
        // ten.
        var number = release.List.version[^1] - '0';
        // Comparing each file also shows a mixture of two releases, which the version alone would
        // hide.
        foreach (var name in names)
            Assert.Equal(FileOf(name, number), release.Bytes(name));
        return number;
    }
}
