/*
 * Lets a client join the sea server over the local network, with a Harbour answering for the
 * accounts. The constructor writes the secret, points the command line at the office, installs the
 * CaptainRegistry and only then starts the server. Server and client share the test's thread, so
 * nothing moves unless Until steps the frames and the client's traffic.
 */
using System.Text;
using Harrowdeep.Captains;
using Harrowdeep.Tests.Game.Combat;
using Harrowdeep.Tests.Game.Profiles;

namespace Harrowdeep.Tests.Game.Captains;

/// The sea server's door, with a real harbour office behind it.
[Collection("Engine")]
public sealed class AdmissionTests : IDisposable
{
    readonly string[] usualArguments = [.. CommandLine.All.Skip(1)];
    readonly ServerFolder folder = new();
    readonly Harbour harbour = new();
    /// <summary>
    /// The server is the shared current session, so Dispose has to shut it down and take its
    /// Approve away; the client belongs to this test.
    /// </summary>
    readonly NetSession server = NetSession.Current,
        client = new();
    readonly CaptainRegistry registry;
    Action<LogLevel, string>? fault;

    public AdmissionTests()
    {
        App.Install();
        folder.Write("profile.local.json", $$"""{"secret":"{{Harbour.Secret}}"}""");
        CommandLine.Replace(["--profile", $"127.0.0.1:{harbour.Office.Port}"]);
        registry = CaptainRegistry.Install();
        // Port 0 lets the system choose a free one, which Join reads from server.Port.
        Assert.True(server.StartServer(0, "127.0.0.1"));
    }

    void Until(Func<bool> condition) =>
        Harbour.Eventually(
            () =>
            {
                Loop.Frame();
                client.Receive();
                client.SendOut();
                return condition();
            },
            "it did not come true"
        );

    void Join(string token)
    {
        // A session that was just turned away may still be closing, and the second try uses the
        // same client.
        Until(() => !client.IsListening);
        Assert.True(client.StartClient("127.0.0.1", server.Port, Encoding.UTF8.GetBytes(token)));
    }

    [Fact]
    public void A_fault_while_a_captain_is_let_in_is_told_to_her_and_costs_only_this_one_try()
    {
        var token = harbour.Register("Anne").token;
        // The exception comes from a listener to the log, so it strikes in the middle of letting
        // the captain in, where the line is written.
        fault = static (_, line) =>
        {
            if (line.Contains("Approved client"))
                throw new InvalidOperationException("on purpose");
        };
        Log.Written += fault;
        Join(token);
        Until(() => client.DisconnectReason.Length > 0);
        Assert.Equal("Sign in failed.", client.DisconnectReason);
        Assert.Empty(CaptainRegistry.All);

        Log.Written -= fault;
        Join(token);
        Until(() => client.IsConnected);
        Assert.Equal("Anne", Assert.Single(CaptainRegistry.All).Profile.name);

        client.Shutdown();
        // Another server may have her only after this one has let her go, which takes a while
        // after the client leaves; hence the question is repeated.
        Until(() => harbour.AskAsSeaServer(new() { op = "verify", token = token }, "coral").ok);
    }

    public void Dispose()
    {
        Log.Written -= fault;
        client.Shutdown();
        server.Shutdown();
        // Both sessions need further frames to close, so the registry is destroyed only after
        // that.
        Until(() => !server.IsListening && !client.IsListening);
        registry.Object.Destroy();
        Loop.Frame();
        server.Approve = null;
        CommandLine.Replace(usualArguments);
        harbour.Dispose();
        folder.Dispose();
    }
}
