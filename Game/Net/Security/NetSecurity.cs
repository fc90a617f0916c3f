using System.Net;
using System.Security.Cryptography;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Net.Security;

/// Encrypts the sea connection: a server by its certificate and key, a client by the one certificate it trusts.
public static class NetSecurity
{
    const string UsualName = "harrowdeep-sea";
    const string Begin = "-----BEGIN CERTIFICATE-----",
        End = "-----END CERTIFICATE-----";

    /// This process's game traffic is encrypted.
    public static bool Encrypted { get; private set; }

    /// False when a certificate or key was given that can't be used: such a server must not start.
    public static bool ApplyServer(NetSession session)
    {
        (Encrypted, session.Identity) = (false, null);
        var (certificate, key) = (ProfileArgs.Get("--dtls-cert"), ProfileArgs.Get("--dtls-key"));
        if (string.IsNullOrEmpty(certificate) && string.IsNullOrEmpty(key))
        {
            if (App.Headless)
                Log.Warning("Security: game traffic NOT encrypted (no --dtls-cert / --dtls-key): local / test server only");
            return true;
        }
        try
        {
            var (certificatePem, keyPem) = (HeldFile.ReadText(certificate ?? ""), HeldFile.ReadText(key ?? ""));
            if (!certificatePem.Contains("BEGIN CERTIFICATE") || !keyPem.Contains("PRIVATE KEY"))
                throw new InvalidDataException("not PEM");
            session.Identity = new ServerIdentity(certificatePem, keyPem);
            Encrypted = true;
            Log.Info($"Security: game traffic encrypted (DTLS), certificate sha256={PemSha256(certificatePem)}");
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Security: DTLS certificate or key unreadable ({e.Message}): the server will not start unencrypted");
            return false;
        }
    }

    /// Null when all is well, else why the player can't join: a certificate that was asked for but can't be used.
    public static string? ApplyClient(NetSession session, string address)
    {
        (Encrypted, session.Trusted, session.Avoid) = (false, null, null);
        var (pem, name) = ("", UsualName);
        try
        {
            if (ProfileArgs.Get("--sea-cert") is { Length: > 0 } file)
                pem = HeldFile.ReadText(file);
            else if (
                RealmCatalog.Selected is { seaCertPem.Length: > 0 } realm
                && string.Equals(realm.host, address, StringComparison.OrdinalIgnoreCase)
            )
                (pem, name) = (realm.seaCertPem, realm.seaCommonName.Length > 0 ? realm.seaCommonName : UsualName);
            if (pem.Length == 0)
            {
                session.Avoid = BareFromAfar;
                if (address is not ("127.0.0.1" or "localhost"))
                    Log.Security($"joining the sea at {address} without encryption");
                return null;
            }
            pem = Lines(pem);
            session.Trusted = new TrustedServer(pem, name);
            Encrypted = true;
            Log.Info($"Security: connecting over DTLS to {address} (pinned certificate sha256={PemSha256(pem)})");
            return null;
        }
        catch (Exception e)
        {
            Log.Error($"Security: the sea's certificate can't be used: {e.Message}");
            return $"The sea server's certificate can't be used: {e.Message}";
        }
    }

    /// Whoever reads a captain's token on its way is that captain for days.
    static string? BareFromAfar(IPAddress sea) =>
        PrivateNetwork.Holds(sea)
            ? null
            : "The way to this sea is not encrypted: this realm's entry needs the sea server's certificate (seaCertPem).";

    public static void ApplyHost(NetSession session) => (Encrypted, session.Identity) = (false, null);

    /// Of the first certificate in the text, or "?".
    public static string PemSha256(string pem)
    {
        pem = Lines(pem);
        var (from, to) = (pem.IndexOf(Begin, StringComparison.Ordinal), pem.IndexOf(End, StringComparison.Ordinal));
        if (from < 0 || to < from)
            return "?";
        try
        {
            return Convert.ToHexStringLower(SHA256.HashData(Convert.FromBase64String(pem[(from + Begin.Length)..to])));
        }
        catch (FormatException)
        {
            return "?";
        }
    }

    /// Realm lists may hold the certificate on one line.
    static string Lines(string pem) => pem.Replace("\\n", "\n");
}
