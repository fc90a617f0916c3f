/*
 * Scatters small treasures over the regions, pays the captains who reach them and brings new ones
 * after a while. On the server OnUpdate drives it all: one scattering, then regular scans, full
 * states and due returns. The server's truth is spots; Live is what this process has been told,
 * and is filled by ApplyLocal. News travels as JSON with the op state, add or take. A headless
 * process registers no handler for the channel and therefore applies its own news directly.
 */
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// Small treasures afloat in every region. The sea server scatters them and pays who sails over one; clients show what it tells.
public sealed partial class SeaGlitters : Component
{
    const string Channel = "qvdr.glitter";
    const double ScanEvery = 0.2,
        StateEvery = 10;
    const int PlacesTried = 30,
        ToldAFrame = 32;
    const int Spread = 540;
    const float Apart = 35;

    /// In a hundred: gold, experience, ammunition, hull; the rest are pearls.
    static readonly (int Below, GlitterKind Kind)[] shares =
    [
        (30, GlitterKind.Gold),
        (60, GlitterKind.Xp),
        (80, GlitterKind.Ammo),
        (92, GlitterKind.Hull),
        (100, GlitterKind.Pearls),
    ];

    readonly List<(GlitterSpot Spot, SeaWorld.Region Region)> spots = [];
    /// <summary>
    /// A null kind is rolled anew when the time comes; a set kind comes back as it was.
    /// </summary>
    readonly List<(SeaWorld.Region Region, double At, GlitterKind? Kind)> respawns = [];
    readonly Queue<ulong> untold = []; // clients who wait for all places: it is a long text for many
    bool isScattered;
    /// <summary>
    /// Only counts up, so a late "take" can't hit a newer treasure that got the same number.
    /// </summary>
    int nextId = 1;
    double nextScan,
        nextState;

    /// Those that this process knows of, by their id.
    public static Dictionary<int, GlitterSpot> Live { get; } = [];
    public static SeaGlitters? Instance { get; private set; }

    static GameBalanceSettings B => GameBalanceManager.Settings;
    static NetSession Session => NetSession.Current;

    public static SeaGlitters Create()
    {
        // OnCreate sets Instance, so a later call gets the living component and no second one
        // subscribes.
        if (Instance)
            return Instance;
        return Scenes.Keep<SeaGlitters>();
    }

    protected override void OnCreate()
    {
        Instance = this;
        // Live is static and outlasts the component: without this, places from an earlier session
        // would linger.
        Live.Clear();
        Session.Connected += SendStateTo;
        if (!App.Headless)
            Session.Messages.HandleOnClient(Channel, Hear);
    }

    protected override void OnDestroy()
    {
        Session.Connected -= SendStateTo;
        // A newer component may have taken the place already and must keep it.
        if (Instance == this)
            Instance = null;
        Live.Clear();
    }

    protected override void OnUpdate()
    {
        if (!Session.IsListening)
            return;
        if (Session.IsServer)
            ServerUpdate();
        if (!App.Headless)
            Show();
    }

    void ServerUpdate()
    {
        // A host's sea is open before its map stands, and nothing may float on land.
        if (!SeaWorld.Active || !MapRuntime.Current)
            return;
        if (!isScattered)
        {
            // No news for single spots here: nextState still stands at 0, so the full state is
            // queued further down in this same update.
            isScattered = true;
            foreach (var region in SeaWorld.Regions)
                for (var i = 0; i < B.glittersPerZone; i++)
                    Spawn(region, isNews: false);
            Log.Info($"Sea glitters: {spots.Count} spots over {SeaWorld.Regions.Count} maps");
        }
        if (Clock.Time >= nextScan)
        {
            // Counted from now and not from the planned time, so a long frame leads to one scan
            // and not to several in a row.
            nextScan = Clock.Time + ScanEvery;
            Scan();
        }
        if (Clock.Time >= nextState)
        {
            nextState = Clock.Time + StateEvery;
            TellState();
        }
        TellNext();
        // Backwards, since RemoveAt shifts only entries that have been looked at already.
        for (var i = respawns.Count - 1; i >= 0; i--)
        {
            if (respawns[i].At > Clock.Time)
                continue;
            var (region, _, kind) = respawns[i];
            // The entry goes before Spawn tries. If none of the 30 places is free, this return is
            // not booked again.
            respawns.RemoveAt(i);
            Spawn(region, isNews: true, kind);
        }
    }

    /// Somewhere in the region's open water, away from all others. Where there is no such place nothing comes.
    bool Spawn(SeaWorld.Region region, bool isNews, GlitterKind? kind = null)
    {
        ShipNavGrid.EnsureBuilt(720);
        for (var i = 0; i < PlacesTried; i++)
        {
            // Whole metres: everybody is told of all places every few seconds.
            var place = region.offset + new Vector3(Dice.Shared.Range(-Spread, Spread + 1), 0, Dice.Shared.Range(-Spread, Spread + 1));
            if (ShipNavGrid.Blocked(place) || IsTaken(place))
                continue;
            var spot = new GlitterSpot
            {
                id = nextId++,
                x = place.X,
                z = place.Z,
                kind = kind ?? RollKind(),
            };
            spots.Add((spot, region));
            if (isNews)
                Broadcast(new GlitterMsg { op = "add", spots = [spot] });
            return true;
        }
        return false;
    }

    bool IsTaken(Vector3 place)
    {
        // Looks at the spots of all regions, not just the one being filled. Squares are compared
        // to save the root: below 35 * 35 = 1225 is too near, exactly 1225 is allowed.
        foreach (var (spot, _) in spots)
            if (spot.FarSquared(place) < Apart * Apart)
                return true;
        return false;
    }

    public static GlitterKind RollKind()
    {
        // Each bound in shares is the end of a band, so they must rise and the first match wins. A
        // roll of 85 fails 30, 60 and 80, passes 92 and gives hull. The bands are 30, 30, 20, 12
        // and 8 wide.
        var roll = Dice.Shared.Range(0f, 100f);
        return Array.Find(shares, share => roll < share.Below).Kind;
    }

    void Scan()
    {
        var reach = B.glitterRadius * B.glitterRadius;
        foreach (var ship in Engine.Live.All<CaptainProfile>())
        {
            // Passes over ships without a captain, with a LingerUntil other than 0, without a hull
            // or with a sunk one.
            if (ship.Captain is not { LingerUntil: 0 } || ship.Get<ShipHullHealth>() is not { IsSunk: false } hull)
                continue;
            var place = ship.Position;
            // Backwards, because Take and TryChest may remove entry i. One ship can gather several
            // in a scan, and what it takes is gone before the next ship is looked at.
            for (var i = spots.Count - 1; i >= 0; i--)
                if (spots[i].Spot.FarSquared(place) > reach)
                    continue;
                else if (spots[i].Spot.kind == GlitterKind.LionChest)
                    TryChest(i, ship);
                else
                    Take(i, ship, hull);
        }
    }

    /// The finder hears of it first, with the text; the news to everyone then finds nothing left to remove.
    void Take(int index, CaptainProfile finder, ShipHullHealth hull)
    {
        // Read before the removal: afterwards the index belongs to another spot.
        var (spot, region) = spots[index];
        spots.RemoveAt(index);
        // It comes back in the same region, but at a new place and with a newly rolled kind.
        respawns.Add((region, Clock.Time + Dice.Shared.Range(B.glitterRespawnMin, B.glitterRespawnMax), null));
        var label = Grant(finder, hull, spot.kind) + MojoFor(finder);
        // What goes to hull or hold is no pickup for the Hall, but it was fished out all the same.
        if (spot.kind is GlitterKind.Hull or GlitterKind.Ammo)
            finder.ServerQuestEvent("glitter", "", 1);
        TellTaken(spot.id, finder, label);
    }

    void TellTaken(int id, CaptainProfile finder, string label)
    {
        // Only the finder's message has a label; Take and TryChest both end here.
        var found = new GlitterMsg
        {
            op = "take",
            id = id,
            label = label,
        };
        Session.Messages.ToClient(finder.OwnerId, Channel, Json.Write(found));
        Broadcast(new GlitterMsg { op = "take", id = id });
    }

    static string Grant(CaptainProfile finder, ShipHullHealth hull, GlitterKind kind)
    {
        var loadout = finder.Get<ShipLoadout>();
        switch (kind)
        {
            case GlitterKind.Gold:
                // A level below 1 pays like level 1. If the base were 20 and each level gave 5,
                // level 4 would make 40 before the variation.
                return Pay("gold", Varied(B.glitterGoldBase + Math.Max(1, finder.Level) * B.glitterGoldPerLevel), static (ship, text, n) =>
                    ship.ServerGrantPickup(text, 0, n, 0)
                );
            case GlitterKind.Xp:
                // The reward is a share of the step from this level to the next, so it keeps pace
                // with the captain. If the step were 1000 and the share 0.02, the middle would be
                // 20, varied to 15 to 25 and then lifted to glitterXpMin if below it.
                var (from, to) = (EconomyCatalog.XpFor(Math.Max(1, finder.Level)), EconomyCatalog.XpFor(Math.Max(1, finder.Level) + 1));
                return Pay("XP", Math.Max(B.glitterXpMin, Varied(B.glitterXpShare * (to - from))), static (ship, text, n) =>
                    ship.ServerGrantPickup(text, n, 0, 0)
                );
            case GlitterKind.Pearls:
                return Pay("pearls", Dice.Shared.Range(B.glitterPearlsMin, B.glitterPearlsMax + 1), static (ship, text, n) =>
                    ship.ServerGrantPickup(text, 0, 0, n)
                );
            case GlitterKind.Hull:
                // Heal has done its work by the time Pay is called, and what it returns is the
                // number shown. The callback therefore only gives notice and ignores the amount.
                return Pay("hull", (long)MathF.Round(hull.Heal(hull.MaxHp * B.glitterHullShare)), static (ship, text, _) =>
                    ship.Get<ShipLoadout>()?.ServerNotice(text, true)
                );
            default:
                // Chain shot comes twice as often as the others.
                var (item, count) = (Math.Max(0, Dice.Shared.Range(-1, 4)), Dice.Shared.Range(B.glitterAmmoMin, B.glitterAmmoMax + 1));
                var found = $"+{count} {LoadoutCatalog.All[item].Name}";
                loadout?.ServerFind(item, count);
                loadout?.ServerNotice("Glitter: " + found, true);
                return found;
        }

        string Pay(string what, long amount, Action<CaptainProfile, string, long> pay)
        {
            // One text serves twice: the ship gets "Glitter: +40 gold", the caller gets "+40 gold"
            // back as the label.
            var text = $"+{amount:N0} {what}";
            pay(finder, "Glitter: " + text, amount);
            return text;
        }
    }

    /// <summary>
    /// From three quarters to five quarters of the amount, in whole numbers: 40 gives 30 to 50.
    /// </summary>
    static long Varied(float amount) => (long)MathF.Round(Dice.Shared.Range(0.75f, 1.25f) * amount);

    /// Now and then a flask or more floats beside it.
    static string MojoFor(CaptainProfile finder)
    {
        // One roll decides both cases, and the handful is asked first. With chances of 0.02 and
        // 0.10, a roll of 0.05 gives a single flask, so that case has 8 in a hundred and not 10.
        var luck = Dice.Shared.Unit();
        var flasks =
            luck < CauldronCatalog.GlitterHandfulChance
                ? Dice.Shared.Range(CauldronCatalog.GlitterHandfulMin, CauldronCatalog.GlitterHandfulMax + 1)
            : luck < CauldronCatalog.GlitterFlaskChance ? 1
            : 0;
        if (flasks == 0)
            return "";
        finder.ServerGrantMojo(flasks, "glitter");
        return $"  +{flasks} Mojo Flask{(flasks == 1 ? "" : "s")}";
    }

    /// All places to everybody, a few clients a frame.
    void TellState()
    {
        if (App.Headless)
            ApplyLocal(State());
        // Whoever still waits from the last round is queued again below; clients who have left
        // drop out.
        untold.Clear();
        foreach (var client in Session.Clients)
            untold.Enqueue(client);
    }

    void TellNext()
    {
        if (untold.Count == 0)
            return;
        // The state is written once for the whole batch and at the time of sending, so a client
        // who waited some frames still gets the present places. Eighty clients take three frames:
        // 32, 32 and 16.
        var next = new List<ulong>();
        while (next.Count < ToldAFrame && untold.TryDequeue(out var client))
            next.Add(client);
        Session.Messages.ToClients(next, Channel, Json.Write(State()));
    }

    GlitterMsg State() => new() { op = "state", spots = [.. spots.Select(static entry => entry.Spot)] };

    void SendStateTo(ulong client)
    {
        // A newcomer needn't wait for the next regular round. On a client this does nothing.
        if (Session.IsServer && client != 0)
            Session.Messages.ToClient(client, Channel, Json.Write(State()));
    }

    void Broadcast(GlitterMsg news)
    {
        if (App.Headless)
            ApplyLocal(news);
        if (Session.Clients.Count > 0)
            Session.Messages.ToAll(Channel, Json.Write(news));
    }

    static void Hear(NetMessage message)
    {
        // Without a component, or with text that can't be read or holds null, the message is
        // dropped.
        if (Instance && Json.TryRead<GlitterMsg>(message.Text, out var news) && news != null)
            Instance.ApplyLocal(news);
    }

    void ApplyLocal(GlitterMsg news)
    {
        switch (news.op)
        {
            case "state":
                // A full state replaces everything, so a missed "add" or "take" is mended by the
                // next one.
                Live.Clear();
                goto case "add";
            case "add":
                foreach (var spot in news.spots)
                    Live[spot.id] = spot;
                break;
            case "take":
                if (Live.Remove(news.id, out var taken) && !App.Headless)
                    PickupFx(taken, news.label);
                break;
        }
    }
}
