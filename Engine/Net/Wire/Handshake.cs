using Org.BouncyCastle.Security;
using Org.BouncyCastle.Tls;
using Org.BouncyCastle.Tls.Crypto;
using Org.BouncyCastle.Tls.Crypto.Impl.BC;

namespace Harrowdeep.Engine;

/// What both sides of a DTLS handshake agree on.
static class Handshake
{
    public const int LongestMs = 10_000;
    public const int RepeatAfterMs = 150;

    public static readonly int[] EllipticSuites = [CipherSuite.TLS_ECDHE_ECDSA_WITH_AES_128_GCM_SHA256];
    public static readonly int[] RsaSuites = [CipherSuite.TLS_ECDHE_RSA_WITH_AES_128_GCM_SHA256];

    public static ProtocolVersion[] Versions => ProtocolVersion.DTLSv12.Only();
}

/// Keeps the record cipher that a handshake agreed on, so that records can be handled without the library's own loop.
sealed class HandshakeCrypto(SecureRandom random) : BcTlsCrypto(random)
{
    public TlsCipher? Cipher { get; private set; }

    public override TlsCipher CreateCipher(TlsCryptoParameters parameters, int encryptionAlgorithm, int macAlgorithm) =>
        Cipher = base.CreateCipher(parameters, encryptionAlgorithm, macAlgorithm);
}
