/*
 * Answers what the TLS library asks during a client's handshake: versions, suites, time limits and
 * whether the server's certificate will do. The library calls the overrides, and hands the
 * certificate through Authentication to Check, which returns to go on or throws to end the
 * handshake. Refusal keeps the reason for whoever started it.
 */
using Org.BouncyCastle.Tls;

namespace Harrowdeep.Engine;

/// The client's side of a handshake: turns away from every server but the trusted one.
sealed class HandshakeClient(HandshakeCrypto crypto, TrustedServer trusted) : DefaultTlsClient(crypto)
{
    /// Why this client or the server ended the handshake.
    public string? Refusal { get; private set; }

    protected override ProtocolVersion[] GetSupportedVersions() => Handshake.Versions;

    /// <summary>
    /// Both kinds are offered, since the server's key decides which one it can take.
    /// </summary>
    protected override int[] GetSupportedCipherSuites() => [.. Handshake.EllipticSuites, .. Handshake.RsaSuites];

    public override int GetHandshakeTimeoutMillis() => Handshake.LongestMs;

    public override int GetHandshakeResendTimeMillis() => Handshake.RepeatAfterMs;

    public override bool RequiresExtendedMasterSecret() => true;

    public override bool IgnoreCorruptDtlsRecords => true;

    public override TlsAuthentication GetAuthentication() => new Authentication(this);

    /// <summary>
    /// The first reason stays: a later alert doesn't replace an objection from Check.
    /// </summary>
    public override void NotifyAlertReceived(short level, short description) =>
        Refusal ??= $"The server refused a secure connection ({AlertDescription.GetText(description)}).";

    void Check(TlsServerCertificate shown)
    {
        // Only the chain's first certificate, the server's own, is judged, by its encoded bytes.
        var objection = shown.Certificate is { IsEmpty: false } chain
            ? trusted.Objection(chain.GetCertificateAt(0).GetEncoded())
            : "The server showed no certificate.";
        if (objection == null)
            return;
        Refusal = objection;
        throw new TlsFatalAlert(AlertDescription.bad_certificate, objection);
    }

    sealed class Authentication(HandshakeClient client) : ServerOnlyTlsAuthentication
    {
        public override void NotifyServerCertificate(TlsServerCertificate shown) => client.Check(shown);
    }
}
