using System.Security.Cryptography;
using System.Text;

namespace Harrowdeep.Engine;

/// A document from the patch host as it travels: its bytes and an RSA signature over exactly these, both in Base64.
public sealed class Envelope
{
    public string manifest = "";
    public string sig = "";

    static readonly RSASignaturePadding padding = RSASignaturePadding.Pkcs1;

    /// The document, or null when that key didn't sign it. Throws when the text is no envelope.
    public static string? Open(string text, string publicKey)
    {
        var envelope = Json.Read<Envelope>(text) ?? throw new FormatException("the envelope is empty");
        var document = Convert.FromBase64String(envelope.manifest);
        using var rsa = RSA.Create();
        rsa.FromXmlString(publicKey);
        return rsa.VerifyData(document, Convert.FromBase64String(envelope.sig), HashAlgorithmName.SHA256, padding)
            ? Encoding.UTF8.GetString(document)
            : null;
    }

    public static string Seal(string document, RSA key)
    {
        var bytes = Encoding.UTF8.GetBytes(document);
        return Json.Write(
            new Envelope
            {
                manifest = Convert.ToBase64String(bytes),
                sig = Convert.ToBase64String(key.SignData(bytes, HashAlgorithmName.SHA256, padding)),
            }
        );
    }

    /// What opening an envelope or reading its document may throw when the host sent something else.
    public static bool IsMalformed(Exception e) =>
        e
            is System.Text.Json.JsonException
                or FormatException
                or CryptographicException
                or InvalidOperationException
                or ArgumentException
                or System.Xml.XmlException;
}

/// Where signed lists and files come from.
public sealed class PatchConfig
{
    public string url = "";

    /// The address with "/" at its end, or null when there is none.
    public static string? Address(string? url) => string.IsNullOrWhiteSpace(url) ? null : url.Trim().TrimEnd('/') + '/';
}
