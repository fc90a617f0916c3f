/*
 * Answers what the TLS library asks during a server's handshake, out of one ServerIdentity. The
 * kind of its key narrows the suites, the agreed suite decides which credentials the library asks
 * for, and both getters end in Signer.
 */
using Org.BouncyCastle.Tls;
using Org.BouncyCastle.Tls.Crypto;
using Org.BouncyCastle.Tls.Crypto.Impl.BC;

namespace Harrowdeep.Engine;

/// The server's side of a handshake: shows the certificate and proves its key.
sealed class HandshakeServer(HandshakeCrypto crypto, ServerIdentity identity) : DefaultTlsServer(crypto)
{
    protected override ProtocolVersion[] GetSupportedVersions() => Handshake.Versions;

    /// <summary>
    /// A suite of the other kind would ask for a signature that this key cannot make.
    /// </summary>
    protected override int[] GetSupportedCipherSuites() => identity.IsElliptic ? Handshake.EllipticSuites : Handshake.RsaSuites;

    public override int GetHandshakeTimeoutMillis() => Handshake.LongestMs;

    public override int GetHandshakeResendTimeMillis() => Handshake.RepeatAfterMs;

    public override bool RequiresExtendedMasterSecret() => true;

    // True means: skip them. With false one forged datagram would end the connection.
    public override bool IgnoreCorruptDtlsRecords => true;

    protected override TlsCredentialedSigner GetECDsaSignerCredentials() => Signer(SignatureAlgorithm.ecdsa);

    protected override TlsCredentialedSigner GetRsaSignerCredentials() => Signer(SignatureAlgorithm.rsa);

    /// <summary>
    /// Needs the context that the library sets when a handshake begins, so it works only during
    /// one. The algorithm must fit identity.Key; the chain holds just the one certificate.
    /// </summary>
    TlsCredentialedSigner Signer(short algorithm)
    {
        var chain = new Certificate([new BcTlsCertificate(crypto, identity.Certificate)]);
        var signature = SignatureAndHashAlgorithm.GetInstance(HashAlgorithm.sha256, algorithm);
        return new BcDefaultTlsCredentialedSigner(new TlsCryptoParameters(m_context), crypto, identity.Key, chain, signature);
    }
}
