using System.Security.Cryptography.X509Certificates;

namespace Harrowdeep.Engine;

/// The one server that a client accepts: this certificate, issued for this name.
public sealed class TrustedServer
{
    const string CommonName = "2.5.4.3";

    readonly byte[] certificate;
    readonly string name;

    /// Throws when the PEM text holds no certificate.
    public TrustedServer(string certificatePem, string name)
    {
        using var parsed = X509Certificate2.CreateFromPem(certificatePem);
        certificate = parsed.RawData;
        this.name = name;
    }

    /// Null when the certificate that a server shows is the right one, else the reason to turn away.
    internal string? Objection(byte[] shown)
    {
        using var parsed = X509CertificateLoader.LoadCertificate(shown);
        var shownName = NameOf(parsed);
        if (!shown.AsSpan().SequenceEqual(certificate))
            return $"The server's certificate \"{shownName}\" is not the trusted one.";
        if (shownName != name)
            return $"The server's certificate is named \"{shownName}\", expected \"{name}\".";
        return null;
    }

    static string NameOf(X509Certificate2 certificate)
    {
        foreach (var part in certificate.SubjectName.EnumerateRelativeDistinguishedNames())
            if (!part.HasMultipleElements && part.GetSingleElementType().Value == CommonName)
                return part.GetSingleElementValue() ?? "";
        return "";
    }
}
