/*
 * Holds the RSA key that seals lists and the random tables for enciphering content, both kept as
 * files in one folder. Open is the way to an instance: it makes the files if there are neither
 * files nor published lists, loads them, and then checks every published list against the public
 * key.
 */
using System.Security.Cryptography;

namespace Harrowdeep.Packing;

/// The key that signs every list, and the tables that encipher content. Made by the first packing, kept by all others.
sealed class Signing
{
    const string PrivateFile = "private_key.pem",
        TablesFile = "content_tables";

    readonly RSA key;

    /// <summary>
    /// The public half is exported as XML without private parameters, because this text is packed
    /// into the games.
    /// </summary>
    Signing(RSA key, byte[] tables) => (this.key, Tables, PublicKey) = (key, tables, key.ToXmlString(includePrivateParameters: false));

    public string PublicKey { get; }
    public byte[] Tables { get; }

    public string Seal(string document) => Envelope.Seal(document, key);

    /// The public lists tell whether installed games wait for a key.
    public static Signing Open(string folder, IEnumerable<string> publicLists)
    {
        var lists = publicLists.ToList();
        var (privateFile, tablesFile) = (Path.Combine(folder, PrivateFile), Path.Combine(folder, TablesFile));
        // True when just one of the two exists. Making the other anew would not give back what
        // installed games carry.
        if (File.Exists(privateFile) != File.Exists(tablesFile))
            throw new PackingException($"{folder} is incomplete: bring back {PrivateFile} and {TablesFile}.");
        if (!File.Exists(privateFile))
        {
            if (lists.Count > 0)
                throw new PackingException(
                    $"{lists[0]} was signed with a key that isn't in {folder}. Bring that back: installed games believe no other."
                );
            // The new files are read back below, so a fresh key takes the same path as a kept one.
            Make(folder, privateFile, tablesFile);
        }
        var key = RSA.Create();
        key.ImportFromPem(File.ReadAllText(privateFile));
        var signing = new Signing(key, File.ReadAllBytes(tablesFile));
        // Finds the first list that fails; with no lists the key is accepted.
        if (lists.Find(list => !signing.HasSigned(list)) is { } other)
            throw new PackingException(
                $"{other} was signed with another key than the one in {folder}. Bring that back: installed games believe no other."
            );
        return signing;
    }

    static void Make(string folder, string privateFile, string tablesFile)
    {
        // The overload with a file mode isn't supported on Windows. Elsewhere only the owner gets
        // into the folder.
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(folder);
        else
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        using var made = RSA.Create(3072);
        AtomicFile.Write(tablesFile, RandomNumberGenerator.GetBytes(64), ownerOnly: true);
        AtomicFile.Write(privateFile, made.ExportPkcs8PrivateKeyPem(), ownerOnly: true);
        Console.WriteLine(
            $"""
            A key was made that signs all releases of this game: {folder}
            Keep a copy in a safe place and show it to nobody. Who loses it can't update installed games any more;
            who finds it can put any program on the players' machines.
            """
        );
    }

    /// <summary>
    /// A malformed list counts as not signed, just like a null from Envelope.Open. Exceptions that
    /// IsMalformed doesn't recognise go on to the caller.
    /// </summary>
    bool HasSigned(string list)
    {
        try
        {
            return Envelope.Open(File.ReadAllText(list), PublicKey) != null;
        }
        catch (Exception e) when (Envelope.IsMalformed(e))
        {
            return false;
        }
    }
}
