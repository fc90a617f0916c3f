using Harrowdeep.Catalogs;
using Harrowdeep.Events;
using Harrowdeep.Events.Crusade;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Net;

/// What a client does when its sea sends it away or goes silent.
public sealed partial class NetworkGameManager
{
    /// Who reads this comes back by himself.
    public const string Restarting = "The sea server is restarting.";

    const string Logout = "logout";

    static bool hasJoined,
        isListening;

    static void HearDisconnects()
    {
        if (isListening)
            return;
        isListening = true;
        Session.Connected += static client => hasJoined |= !Session.IsServer && client == Session.LocalClient;
        Session.Disconnected += OnClientDisconnected;
    }

    static void OnClientDisconnected(ulong client)
    {
        var reason = Session.DisconnectReason;
        Log.Warning($"Client disconnected id={client} reason='{reason}' local={client == Session.LocalClient}");
        if (Session.IsServer)
            return;
        var wasAtSea = hasJoined;
        hasJoined = false;
        if (reason == Logout)
            ReturnToLogin(null);
        // Whoever was refused before joining reads why, except that a sea which restarts is worth waiting for.
        else if (IsRefusal(reason, wasAtSea, SeaReconnect.InProgress))
        {
            // Who looks for the way back to sea brings him home himself: coming twice, he would find the reason gone.
            if (SeaReconnect.InProgress)
                RealmCatalog.LastRejection = reason;
            else
                ReturnToLogin(reason);
        }
        else if ((wasAtSea || reason == Restarting) && !App.IsQuitting)
            SeaReconnect.Begin(reason == Restarting || SeaReconnect.RestartAnnounced);
    }

    /// Whoever rejoins a sea that restarts, perhaps together with the harbour office, may come before they are open: the next try will tell.
    internal static bool IsRefusal(string reason, bool wasAtSea, bool isRejoining)
    {
        if (reason.Length == 0 || reason == Restarting)
            return false;
        if (IsFinal(reason))
            return true;
        var isNotOpenYet = reason == NetSession.NoAnswer || reason.StartsWith(ProfileClient.Closed, StringComparison.Ordinal);
        return !wasAtSea && !(isRejoining && isNotOpenYet);
    }

    /// Trying again would only be refused again.
    static bool IsFinal(string reason) =>
        reason.StartsWith("This sea is full", StringComparison.Ordinal)
        || reason.StartsWith("Signed in elsewhere", StringComparison.Ordinal)
        || reason.StartsWith("Removed from the sea by an admin", StringComparison.Ordinal)
        || reason.StartsWith("Sign in first", StringComparison.Ordinal)
        || reason.StartsWith("Disconnected: too m", StringComparison.Ordinal);

    internal static void ReturnToLogin(string? reason)
    {
        if (reason != null)
            RealmCatalog.LastRejection = reason;
        if (Instance)
            Instance.StartRoutine(ToFrontEnd());
    }

    static IEnumerator<Wait> ToFrontEnd()
    {
        yield return Wait.NextFrame;
        if (Session.IsListening)
            Session.Shutdown();
        if (Session.IsServer)
            CloseOwnSea();
        yield return Wait.NextFrame;
        Scenes.Load(GameScenes.FrontEnd);
    }

    /// What it keeps is saved now and not when the game ends: another server may have it by then. The next sea begins with that.
    static void CloseOwnSea()
    {
        foreach (var part in (Component?[])[EventManager.Instance, GuildIslands.Instance, CrimsonCrusade.Instance, JollyRogerDay.Instance])
            part.OrNull()?.Object.Destroy();
    }
}
