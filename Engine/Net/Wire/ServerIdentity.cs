using System.Security.Cryptography.X509Certificates;
using Org.BouncyCastle.Crypto;
using Org.BouncyCastle.Security;

namespace Harrowdeep.Engine;

/// The certificate that a server shows and the private key that proves it.
public sealed class ServerIdentity
{
    const string EllipticKey = "1.2.840.10045.2.1";

    internal readonly byte[] Certificate;
    internal readonly AsymmetricKeyParameter Key;
    internal readonly bool IsElliptic;

    /// Both as PEM texts. Throws when either is malformed or the key belongs to another certificate.
    public ServerIdentity(string certificatePem, string keyPem)
    {
        using var certificate = X509Certificate2.CreateFromPem(certificatePem, keyPem);
        Certificate = certificate.RawData;
        IsElliptic = certificate.PublicKey.Oid.Value == EllipticKey;
        Key = PrivateKeyFactory.CreateKey(PrivateKey(certificate));
    }

    byte[] PrivateKey(X509Certificate2 certificate)
    {
        using var elliptic = certificate.GetECDsaPrivateKey();
        using var rsa = certificate.GetRSAPrivateKey();
        return elliptic?.ExportPkcs8PrivateKey()
            ?? rsa?.ExportPkcs8PrivateKey()
            ?? throw new ArgumentException("The certificate's key is neither an elliptic nor an RSA one.");
    }
}
