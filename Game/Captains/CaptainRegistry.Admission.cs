using System.Text;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Net.Security;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// Nobody comes aboard without a captain whom the profile service knows.
public sealed partial class CaptainRegistry
{
    const string AtHarbour = "|harbour",
        SignedInElsewhere = "Signed in elsewhere.";
    const int LongestPayload = 256;
    const double VerifyWindow = 12,
        VerifyAgain = 0.5;

    static readonly SparingLog strangers = new();

    int asking; // who at the door may be somebody whom the profile service has just given to this server
    long asked; // times

    /// Cheap refusals come first: a full sea asks nobody who they are.
    void Approve(Approval request)
    {
        if (request.Client == 0)
        {
            byClient[0] = new Captain(StarterProfile.Create(HostUid, "Host"));
            request.Admit();
            return;
        }
        if (IsFull(request))
            return;
        if (request.Payload.Length > LongestPayload)
        {
            strangers.Security(
                request.Machine,
                $"Rejected client {request.Client}: oversized connection payload ({request.Payload.Length} bytes)"
            );
            request.Refuse();
            return;
        }
        if (EventManager.RestartDue)
        {
            request.Refuse(NetworkGameManager.Restarting);
            return;
        }
        var token = Encoding.UTF8.GetString(request.Payload);
        var atHarbour = token.EndsWith(AtHarbour, StringComparison.Ordinal);
        if (atHarbour)
            token = token[..^AtHarbour.Length];
        if (token.Length is > 0 and <= ProfileService.LongestToken)
        {
            Guard.Watch(Verify(request, token, atHarbour && ProfileArgs.Has("--dev-cheats")), "Verifying a captain");
            return;
        }
        Refuse(request, "Sign in first.", "no session token");
    }

    bool IsFull(Approval request)
    {
        var (aboard, cap) = (Connected(), RealmCatalog.ServerCap);
        if (aboard < cap)
            return false;
        Refuse(request, $"This sea is full ({aboard}/{cap} captains). Choose another server.", $"server full ({aboard}/{cap})");
        return true;
    }

    static void Refuse(Approval request, string reason, string cause)
    {
        strangers.Warning(request.Machine, $"Rejected client {request.Client}: {cause}");
        request.Refuse(reason);
    }

    /// A fault in here must not leave the client at the door, nor a captain without a connection in the list.
    async Task Verify(Approval request, string token, bool atHarbour)
    {
        try
        {
            await AskWhoItIs(request, token, atHarbour);
        }
        catch
        {
            request.Refuse("Sign in failed.");
            OnDisconnect(request.Client);
            throw;
        }
    }

    async Task AskWhoItIs(Approval request, string token, bool atHarbour)
    {
        var (since, map) = (Clock.Real, MapSession.CurrentMapId);
        ProfileResponse reply;
        long number;
        while (true)
        {
            // The document is read before the answer arrives. Who leaves in between has a newer one by then.
            HashSet<string> known = [.. byClient.Values.Select(captain => captain.Profile.uid), .. lingering.Keys, .. saves.Uids];
            asking++;
            number = ++asked;
            reply = await ProfileClient.Send(Ask("verify", map, number, token: token), TimeoutMs);
            asking--;
            var here = reply.ok ? Find(reply.uid) : null;
            // This server stood still while he sailed under another one. The office refuses what it knew of him, and so he leaves it.
            var isOutdated = here != null && here.Profile.lastLoginUnix < reply.boarded;
            if (isOutdated)
                Save(here!, release: false);
            // A captain whose last save is still on its way would come back without it.
            var isStale = isOutdated || reply.ok && here == null && (known.Contains(reply.uid) || saves.IsBusyWith(reply.uid));
            if (isStale)
            {
                saves.Hurry(reply.uid);
                reply = new ProfileResponse
                {
                    retry = true,
                    error = "Your last voyage is still being written down. Try again in a minute.",
                };
            }
            // A lost answer is no refusal: it would send a captain who only lost his connection back to the front end.
            var mayStillCome = reply.retry || reply.error == ProfileClient.NoAnswer;
            if (!mayStillCome || !request.IsOpen || Clock.Real - since >= VerifyWindow)
                break;
            await Task.Delay(TimeSpan.FromSeconds(VerifyAgain));
        }
        if (reply is { ok: true, profile: { } profile })
            Accept(request, token, profile, map, number, atHarbour);
        else
            Refuse(request, reply.error is { Length: > 0 } error ? error : "Sign in failed.", reply.error);
    }

    ProfileRequest Ask(string op, string map, long number, string token = "", string uid = "") =>
        new()
        {
            op = op,
            secret = secret,
            server = map,
            instance = Captain.ServerRunId,
            number = number,
            token = token,
            uid = uid,
        };

    void Accept(Approval request, string token, ProfileData verified, string map, long number, bool atHarbour)
    {
        var isKnown = Find(verified.uid) != null;
        if (!request.IsOpen || PacketGuard.Barred(verified.uid) || !isKnown && IsFull(request))
        {
            if (request.IsOpen)
            {
                strangers.Security(request.Machine, $"Rejected client {request.Client} = {verified.uid}: barred after a flood");
                request.Refuse("Too many requests: wait a few minutes before you sail again.");
            }
            if (!isKnown)
                GiveBack(verified.uid, map, number);
            return;
        }
        var captain = TakeBack(verified, request.Client) ?? new Captain(Migrated(verified));
        (captain.Token, captain.ClientId) = (token, request.Client);
        captain.Profile.lastMap = map;
        if (atHarbour)
            (captain.Profile.seaAt, captain.CarryHp) = ("", -1);
        byClient[request.Client] = captain;
        var now = captain.Profile;
        Log.Info($"Approved client {request.Client} = {now.name} ({now.uid}) gold={now.gold} lvl={now.level} elite={now.eliteLevel}");
        if (AdminCatalog.ServerIsAdmin(now))
            Log.Security($"{now.name} ({now.uid}) has an admin's rights");
        if (!request.Admit())
        {
            // Gone at the last moment: as if the connection had just dropped.
            OnDisconnect(request.Client);
            return;
        }
        Guard.Raise(CaptainJoined, captain);
    }

    static ProfileData Migrated(ProfileData profile)
    {
        ProfileMigrations.Apply(profile);
        return profile;
    }

    /// Whoever has come aboard by a later question stays.
    void GiveBack(string uid, string map, long number) =>
        Guard.Watch(ProfileClient.Send(Ask("release", map, number, uid: uid), TimeoutMs), "Giving a captain back");

    Captain? Find(string uid)
    {
        if (lingering.TryGetValue(uid, out var waiting))
            return waiting;
        foreach (var captain in byClient.Values)
            if (captain.Profile.uid == uid)
                return captain;
        return null;
    }

    /// The record of a captain who is still here, with the ship as it is; whoever held it before is sent away.
    Captain? TakeBack(ProfileData verified, ulong newClient)
    {
        lingering.Remove(verified.uid, out var captain);
        foreach (var (client, held) in byClient.Where(entry => entry.Value.Profile.uid == verified.uid).ToArray())
        {
            Log.Info($"{verified.name} reconnected; dropping old client {client}");
            // Marked first: the news of the disconnection may come before the call returns.
            held.TakenOver = true;
            byClient.Remove(client);
            Session.Disconnect(client, SignedInElsewhere);
            captain ??= held;
        }
        if (captain == null)
            return null;
        SettleSinkings(captain);
        captain.LeaveShip();
        DespawnShip(captain);
        ShipHullHealth.Recognise(captain.ClientId, newClient);
        var (kept, login) = (captain.Profile, verified);
        // The office may know less: his last saves can still be on their way.
        kept.lastLoginUnix = Math.Max(kept.lastLoginUnix, login.lastLoginUnix);
        (kept.lastLoginDay, kept.loginStreak) = (login.lastLoginDay, login.loginStreak);
        var hull = captain.CarryHp < 0 ? "full" : $"{captain.CarryHp:F0}";
        Log.Info($"{kept.name} is back: takes the ship over at {kept.seaX:F0},{kept.seaZ:F0} hull {hull}");
        return captain;
    }
}
