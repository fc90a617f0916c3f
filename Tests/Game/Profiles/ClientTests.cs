/*
 * Checks the client's side of the profile service: how options become an endpoint, how a failed
 * connection differs from a refusal, when secrets may travel without a certificate, and how long a
 * call blocks. Requests go to a Harbour or to a bare TcpListener that plays a server which hangs
 * up or dawdles. The command line and App.Headless belong to the whole process, so they are
 * remembered before each test and put back by Dispose.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

[Collection("Engine")]
public sealed class ClientTests : IDisposable
{
    /// <summary>
    /// Without the first entry, because Replace is given options alone.
    /// </summary>
    readonly string[] usualArguments = [.. CommandLine.All.Skip(1)];
    readonly bool wasHeadless = App.Headless;

    public ClientTests() => App.Headless = true;

    /// <summary>
    /// The port comes from the address, else from --profile-port, else it is 7800. ":7900" has no
    /// host before the colon, so the whole of it is taken as the host, and an option without its
    /// value changes nothing.
    /// </summary>
    [Theory]
    [InlineData("10.1.2.3", 7900, "--profile", "10.1.2.3:7900")]
    [InlineData("10.1.2.3", 7800, "--PROFILE", "10.1.2.3")]
    [InlineData(":7900", 7801, "--profile", ":7900", "--profile-port", "7801")]
    [InlineData("127.0.0.1", 7800, "--profile-port")]
    public void Options_name_the_service(string host, int port, params string[] arguments)
    {
        CommandLine.Replace(arguments);
        Assert.Equal(new ProfileClient.Endpoint(host, null, port), ProfileClient.Resolve());
    }

    [Fact]
    public async Task What_the_client_makes_up_is_told_from_the_services_answers()
    {
        using var harbour = new Harbour();
        // A real answer from the office: it is an error, but not IsUnanswered.
        var refused = Ask(
            harbour.Office.Port,
            new()
            {
                op = "login",
                user = "Anne",
                pass = "black pearl",
            }
        );
        Assert.Equal(("No captain by that name.", false), (refused.error, refused.IsUnanswered));

        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var port = ((IPEndPoint)silent.LocalEndpoint).Port;
        // Has to be under way before Ask, which blocks this thread until the listener has taken
        // the call and hung up.
        var hangingUp = HangUp(silent);
        var nothing = Ask(port, new() { op = "ping" });
        Assert.Equal(("No answer from the harbour office.", true), (nothing.error, nothing.IsUnanswered));
        await hangingUp;
        silent.Stop();
        // Nobody listens at this port any more, so the connection itself is refused. The text
        // differs from that of a hang-up, but both count as unanswered.
        var closed = Ask(port, new() { op = "ping" });
        Assert.Equal(("The harbour office is closed (ConnectionRefused).", true), (closed.error, closed.IsUnanswered));
    }

    [Fact]
    public void Secrets_do_not_travel_openly_to_a_public_address()
    {
        // The address is from a range reserved for documentation, and null means that no
        // certificate is pinned. Both requests fail, but only the login is stopped for want of a
        // certificate; the list of realms holds no secret.
        var reply = ProfileClient.SendTo(new("203.0.113.7", null, 7800), new() { op = "login", pass = "black pearl" }, 200);
        Assert.Contains("needs a certificate", reply.error);
        Assert.DoesNotContain("certificate", ProfileClient.SendTo(new("203.0.113.7", null, 7800), new() { op = "realms" }, 200).error);
    }

    [Theory]
    [InlineData("10.1.2.3", true)]
    [InlineData("172.32.0.1", false)]
    [InlineData("::ffff:192.168.1.20", true)]
    [InlineData("203.0.113.7", false, "203.0.113.8")]
    [InlineData("25.1.2.3", false, "26.9.9.9", "fe80::1")]
    [InlineData("25.1.2.3", true, "192.168.1.20", "25.200.0.1")]
    [InlineData("26.1.2.3", true, "26.0.0.1")]
    public void A_network_is_private_by_its_address_or_because_this_machine_is_in_the_vpn(
        string address,
        bool isPrivate,
        params string[] own
    ) => Assert.Equal(isPrivate, PrivateNetwork.Holds(IPAddress.Parse(address), () => own.Select(IPAddress.Parse)));

    [Fact]
    public void Only_the_pinned_certificate_opens_the_secure_line()
    {
        var folder = Directory.CreateTempSubdirectory("harrowdeep").FullName;
        try
        {
            using var key = RSA.Create(2048);
            using var certificate = new CertificateRequest(
                "CN=somebody",
                key,
                HashAlgorithmName.SHA256,
                RSASignaturePadding.Pkcs1
            ).CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddYears(1));
            File.WriteAllBytes(Path.Combine(folder, "office.pfx"), certificate.Export(X509ContentType.Pfx, "seal"));
            File.WriteAllText(Path.Combine(folder, "tls.json"), "{\"pfx\":\"office.pfx\",\"password\":\"seal\"}");
            // Has to be set before the Harbour is made, as the office opens its secure port when
            // it starts.
            CommandLine.Replace("--profile-tls-file", Path.Combine(folder, "tls.json"));

            using var harbour = OpenSecure();
            Assert.Equal(harbour.Office.Port + 1, harbour.Office.TlsPort);
            var pin = ProfileService.CertSha256(certificate);
            ProfileResponse Ping(string pin) =>
                ProfileClient.SendTo(new("127.0.0.1", pin, harbour.Office.TlsPort), new() { op = "ping" }, 5000);
            Assert.True(Ping(pin).ok);
            // Replacing the first digit wherever it occurs gives a pin of the same length that
            // fits no longer.
            Assert.Equal("The harbour office is closed (bad certificate).", Ping(pin.Replace(pin[0], pin[0] == '0' ? '1' : '0')).error);
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    /// The port after the plain one may be in use by somebody's connection: then another pair is tried.
    static Harbour OpenSecure()
    {
        // At most 21 tries. The last Harbour is returned even without a secure port, so the test
        // fails at its check of the ports instead of looping forever.
        for (var left = 20; ; left--)
        {
            var harbour = new Harbour();
            if (harbour.Office.TlsPort != 0 || left == 0)
                return harbour;
            harbour.Dispose();
        }
    }

    [Fact]
    public void A_guest_is_signed_in_once()
    {
        using var harbour = new Harbour();
        CommandLine.Replace("--profile", "127.0.0.1:" + harbour.Office.Port, "--guest", "tests", "--guest-name", "Anne");
        // The session is shared by the process, so it is cleared before and after.
        ClientSession.Clear();
        Assert.True(ClientSession.EnsureGuest());
        var token = ClientSession.Token;
        Assert.Equal("Anne-0001", ClientSession.Name);
        // An error reply must leave the session alone. Had EnsureGuest signed in a second time,
        // the token would be another one.
        ClientSession.Set(new ProfileResponse { error = "no" });
        Assert.True(ClientSession.EnsureGuest());
        Assert.Equal(token, ClientSession.Token);
        ClientSession.Clear();
    }

    [Fact]
    public async Task Whoever_must_wait_waits_no_longer_than_he_said()
    {
        using var slow = new TcpListener(IPAddress.Loopback, 0);
        slow.Start();
        CommandLine.Replace("--profile", $"{slow.LocalEndpoint}");
        var answering = Trickle(slow);
        var waiting = Stopwatch.StartNew();
        // A blank arrives every 100 ms for about 2.5 seconds, so no single read ever waits 400 ms;
        // the limit has to hold for the call as a whole. The range leaves room for a slow machine.
        var reply = ProfileClient.SendBlocking(new() { op = "ping" }, 400);
        Assert.InRange(waiting.ElapsedMilliseconds, 300, 2000);
        Assert.True(reply.IsUnanswered);
        await answering;
    }

    /// Each byte comes in time, the whole answer doesn't.
    static async Task Trickle(TcpListener on)
    {
        using var call = await on.AcceptTcpClientAsync();
        for (var i = 0; i < 25; i++)
        {
            call.GetStream().WriteByte((byte)' ');
            await Task.Delay(100);
        }
    }

    static async Task HangUp(TcpListener on)
    {
        using var call = await on.AcceptTcpClientAsync();
        // Reads the whole request first: closing a socket with unread bytes would reset the
        // connection instead of ending it.
        await call.GetStream().ReadExactlyAsync(new byte[ProfileLine.Of(new ProfileRequest { op = "ping" }).Length]);
    }

    static ProfileResponse Ask(int port, ProfileRequest request) => ProfileClient.SendTo(new("127.0.0.1", null, port), request, 3000);

    public void Dispose()
    {
        CommandLine.Replace(usualArguments);
        App.Headless = wasHeadless;
    }
}
