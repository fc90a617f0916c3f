/*
 * Checks that the server ends or refuses a connection when it should. Play listens for the
 * disconnect and then picks one of two courses by the command line: BeRefused expects that no ship
 * ever arrives, Overdo joins and sends a flood of requests. Hear stores the disconnect and its
 * reason in the fields that both judge by.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Security;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Joins over an encrypted line and asks for too much, which must end the connection. With `--expect-fail` the server
/// must not even let it in.
public sealed class SecurityProbe : Probe
{
    const int Flood = 150;
    const double KickedWithin = 15;

    string reason = "";
    bool isGone;

    protected override IEnumerator<Wait> Play()
    {
        // Play itself has no yield, so it listens from the moment it is called, before the chosen
        // course takes its first step.
        NetSession.Current.Disconnected += Hear;
        return CommandLine.Has("--expect-fail") ? BeRefused() : Overdo();
    }

    protected override void OnDestroy() => NetSession.Current.Disconnected -= Hear;

    /// Silence is no refusal: the server may simply not be there.
    IEnumerator<Wait> BeRefused()
    {
        yield return MapTravel.Patiently(FindShip, 25);
        // A refusal needs a disconnect, a stated reason, and one other than that of a server which
        // did not answer.
        var isRefused = isGone && reason.Length > 0 && reason != NetSession.NoAnswer;
        if (FindShip())
            Finish(false, "a ship arrived: the connection was NOT refused");
        else if (isRefused)
            Finish(true, $"no ship within 25 s: the server turned the connection away, as it should ({reason})");
        else
            Finish(false, $"no ship within 25 s, but no refusal either ({reason})");
    }

    IEnumerator<Wait> Overdo()
    {
        yield return MapTravel.Patiently(FindShip, 90);
        if (!FindShip())
        {
            Finish(false, "no ship within 90 s");
            yield break;
        }
        var isEncrypted = NetSecurity.Encrypted;
        yield return Wait.ForReal(3);
        // Only a disconnect from here on may count as the answer to the flood.
        isGone = false;
        // No wait between the requests, so they all go out in one frame.
        for (var i = 0; i < Flood; i++)
            Captain.LogbookServerRpc("", 1);
        // The wait also ends when the connection is down without Hear having been called, but the
        // result asks for isGone.
        yield return MapTravel.Patiently(() => isGone || !NetSession.Current.IsConnected, KickedWithin);
        Finish(
            isGone && isEncrypted,
            $"connected and encrypted {isEncrypted}; flood of {Flood} requests -> disconnected {isGone} (reason: {reason})"
        );
    }

    void Hear(ulong client) => (isGone, reason) = (true, NetSession.Current.DisconnectReason);
}
