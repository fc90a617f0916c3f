/*
 * Pins down how release files are cut into pieces, enciphered, sealed and named, using published
 * vectors, round trips and input that must be refused. Tests that need a file write it with Put
 * into a temporary folder; xUnit makes a new instance for each case, so each case has its own
 * folder, which Dispose deletes. ContentCrypto.Tables is static and outlives a test, so Dispose
 * clears it as well. The Engine collection keeps its classes from running side by side, which such
 * shared state needs.
 */
using System.Security.Cryptography;

namespace Harrowdeep.Tests.Engine;

/// What packer and players must do alike, byte for byte.
[Collection("Engine")]
public sealed class ReleaseFormatTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("formats").FullName;

    public void Dispose()
    {
        ContentCrypto.Tables = null;
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_cutting_table_is_the_one_that_is_published()
    {
        Assert.Equal(
            (0x6E789E6AA1B965F4ul, 0x06C45D188009454Ful, 0xCBDC6D34B7C7534Dul),
            (Chunker.Gear[0], Chunker.Gear[1], Chunker.Gear[255])
        );
    }

    /// <summary>
    /// Equal bytes offer no place to cut, so only the upper limit of 4 MiB does: 10 MiB become 4 +
    /// 4 + 2. An empty file has no piece at all, not one piece of size 0.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(100, 100)]
    [InlineData(262_144, 262_144)]
    [InlineData(10 << 20, 4 << 20, 4 << 20, 2 << 20)]
    public void Files_of_one_byte_value_are_cut_at_the_longest_piece(int length, params int[] sizes)
    {
        var chunks = Chunker.Of(Put("zeroes", new byte[length]));
        Assert.Equal(sizes, chunks.Select(c => c.Size));
        Assert.All(chunks, c => Assert.Equal(Digest.Of(new byte[c.Size]), c.Sha256));
    }

    [Fact]
    public void After_bytes_were_inserted_the_later_pieces_are_the_same()
    {
        // The fixed seed gives the same bytes, and so the same cuts, on each run.
        var old = new byte[12 << 20];
        new Random(7).NextBytes(old);
        var before = Chunker.Of(Put("old", old));
        var after = Chunker.Of(Put("new", [.. old[..1000], 1, 2, 3, .. old[1000..]]));
        // Without enough pieces the next check would prove little: with three, a single match
        // would satisfy it. Two may be lost, since the inserted bytes can change the piece they
        // fall in and the cut after it.
        Assert.True(before.Count > 6);
        Assert.True(after.Count(c => before.Exists(b => b.Sha256 == c.Sha256)) >= before.Count - 2);
    }

    // NIST SP 800-38A, F.5.5.
    [Fact]
    public void The_cipher_gives_the_published_vectors_from_any_place()
    {
        var key = Convert.FromHexString("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
        var iv = Convert.FromHexString("f0f1f2f3f4f5f6f7f8f9fafbfcfdfeff");
        var plain = Convert.FromHexString(
            "6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e5130c81c46a35ce411e5fbc1191a0a52eff69f2445df4f9b17ad2b417be66c3710"
        );
        var secret = Convert.FromHexString(
            "601ec313775789a5b7a7f504bbf3d228f443e3ca4d62b59aca84e990cacaf5c52b0930daa23de94ce87017ba2d84988ddfc9c58db67aada613c2dd08457941a6"
        );
        // Steps of 7 reach the 16-byte blocks at differing offsets. From 21, for example, the
        // transform has to begin in block 1 and skip 5 bytes of its keystream.
        for (var from = 0; from < plain.Length; from += 7)
        {
            // The range copies the array, so the transform in place leaves plain whole for the
            // next round.
            var part = plain[from..];
            ContentCrypto.CtrTransform(part, from, key, iv);
            Assert.Equal(secret[from..], part);
        }
        // Adding 1 to sixteen 0xFF bytes carries through all of them and wraps to zero instead of
        // failing.
        var counter = new byte[16];
        ContentCrypto.MakeCounter([.. Enumerable.Repeat((byte)0xFF, 16)], 1, counter);
        Assert.Equal(new byte[16], counter);
    }

    [Fact]
    public void An_enciphered_file_reads_like_the_plain_one()
    {
        ContentCrypto.Tables = RandomNumberGenerator.GetBytes(64);
        var plain = RandomNumberGenerator.GetBytes(200_000);
        var path = Put("set", plain);
        Assert.False(ContentCrypto.IsEncrypted(path));
        Assert.Null(ContentCrypto.OpenDecrypted(path));

        ContentCrypto.EncryptFile(path, "ships");
        var once = File.ReadAllBytes(path);
        // Enciphering again must change nothing; a second pass over the same keystream would
        // otherwise bring the plain bytes back.
        ContentCrypto.EncryptFile(path, "ships");
        Assert.Equal(once, File.ReadAllBytes(path));
        // The file grows by 24 bytes, which the stream below hides from its length and positions.
        Assert.Equal(plain.Length + 24, once.Length);

        using var stream = ContentCrypto.OpenDecrypted(path)!;
        Assert.Equal(plain.Length, stream.Seek(0, SeekOrigin.End));
        // A seek to before the start is held at 0 and does not throw.
        Assert.Equal(0, stream.Seek(-10, SeekOrigin.Begin));
        // 70,003 is 3 bytes past a multiple of 16, so the read begins and ends inside a cipher
        // block.
        stream.Position = 70_003;
        var read = new byte[100_000];
        stream.ReadExactly(read);
        Assert.Equal(plain[70_003..170_003], read);
        Assert.Throws<NotSupportedException>(() => stream.SetLength(1));
    }

    /// One keystream for two texts tells whoever has both where they differ.
    [Fact]
    public void Two_releases_of_a_set_share_no_keystream() =>
        Assert.NotEqual(ContentCrypto.Salt("ships", Digest.Of([1])), ContentCrypto.Salt("ships", Digest.Of([2])));

    [Fact]
    public void An_envelope_opens_only_for_its_own_key_and_untouched()
    {
        using RSA own = RSA.Create(2048),
            other = RSA.Create(2048);
        // The letter Å takes two bytes in UTF-8, so a mismatch of encodings between Seal and Open
        // would show.
        var sealedText = Envelope.Seal("{\"version\":\"Åland\"}", own);
        Assert.Equal("{\"version\":\"Åland\"}", Envelope.Open(sealedText, own.ToXmlString(false)));
        Assert.Null(Envelope.Open(sealedText, other.ToXmlString(false)));
        var envelope = Json.Read<Envelope>(sealedText)!;
        // One added space leaves the JSON's meaning alone but not its bytes, and the old signature
        // no longer fits.
        envelope.manifest = Convert.ToBase64String("{ \"version\":\"Åland\"}"u8);
        Assert.Null(Envelope.Open(Json.Write(envelope), own.ToXmlString(false)));
        // A wrong signature gives null, but text that can't be read as an envelope throws, and
        // IsMalformed has to recognise whatever exception comes of it.
        foreach (var junk in new[] { "", "<html>", "{\"manifest\":\"%\",\"sig\":\"\"}" })
            Assert.True(Envelope.IsMalformed(Assert.ThrowsAny<Exception>(() => Envelope.Open(junk, own.ToXmlString(false)))));
        Assert.True(Envelope.IsMalformed(Assert.ThrowsAny<Exception>(() => Envelope.Open(sealedText, "no key"))));
    }

    /// <summary>
    /// Only the topmost folder counts as the operator's, so Data/Server/x passes. It is refused in
    /// any of the spellings here: in lower case, and with a trailing dot, which Windows drops from
    /// a name.
    /// </summary>
    [Theory]
    [InlineData("Harrowdeep", true)]
    [InlineData("Data/hot/res", true)]
    [InlineData("Data/Server/x", true)]
    [InlineData("", false)]
    [InlineData("../x", false)]
    [InlineData("Data/../../x", false)]
    [InlineData("/etc/x", false)]
    [InlineData("C:/x", false)]
    [InlineData("Data\\x", false)]
    [InlineData("server/config/profile.local.json", false)]
    [InlineData("Server./x", false)]
    [InlineData("Data//x", false)]
    public void Listed_paths_stay_in_the_game_and_out_of_the_operators_folder(string path, bool isFit) =>
        Assert.Equal(isFit, Outside.IsGamePath(path));

    string Put(string name, byte[] bytes)
    {
        var path = Path.Combine(folder, name);
        File.WriteAllBytes(path, bytes);
        return path;
    }
}
