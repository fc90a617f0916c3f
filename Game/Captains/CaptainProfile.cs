using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;

namespace Harrowdeep.Captains;

/// The captain of a ship, as everybody at sea may know him; his purse only he himself. The sea server writes it from his profile.
public sealed partial class CaptainProfile : NetComponent
{
    const int ShortText = 29,
        LongText = 61; // bytes
    const int LongestName = 60,
        LongestDesign = 30;
    const float HarbourReach = 170;

    [NetValue(MaxBytes = ShortText)]
    public partial string Uid { get; private set; } = "";

    [NetValue(MaxBytes = LongText)]
    public partial string CaptainName { get; private set; } = "";

    [NetValue(MaxBytes = ShortText)]
    public partial string Design { get; private set; } = "";

    /// Its tag, a bar and its id.
    [NetValue(MaxBytes = LongText)]
    public partial string Guild { get; private set; } = "";

    [NetValue]
    public partial int Level { get; private set; }

    [NetValue]
    public partial int EliteLevel { get; private set; }

    [NetValue]
    public partial long Renown { get; private set; }

    [NetValue]
    public partial int PirateRank { get; private set; } = 1;

    [NetValue]
    public partial byte GoldDecks { get; private set; }

    [NetValue]
    public partial byte EliteDecks { get; private set; }

    [NetValue(Owner)]
    public partial long Xp { get; private set; }

    [NetValue(Owner)]
    public partial long ElitePoints { get; private set; }

    [NetValue(Owner)]
    public partial long Gold { get; private set; }

    [NetValue(Owner)]
    public partial long Pearls { get; private set; }

    [NetValue(Owner)]
    public partial long Crystals { get; private set; }

    [NetValue(Owner)]
    public partial long Mojo { get; private set; }

    [NetValue]
    public partial Vector3 Harbor { get; private set; } = new(0, 0, -300);

    /// Server time at which the ship leaves the sea; 0 while it stays.
    [NetValue]
    public partial double LeaveAt { get; private set; }

    /// The captain's own, on his client.
    public static CaptainProfile? Local { get; private set; }

    /// Where ships of this map begin, for those that are bound from now on.
    public static Vector3 HarborCentre { get; set; } = new(0, 0, -330);

    public static event Action? LocalChanged;
    public static event Action<CaptainProfile>? GuildChanged;
    public static event Action<int>? RankUp;

    /// On the server, once bound.
    public Captain? Captain { get; private set; }

    /// On the server, and on the owner's client as of its last snapshot.
    public CrewStats Crew
    {
        get => IsServer || !IsOwner ? field : LocalCrew;
        private set;
    } = CrewStats.None;
    public bool GuildKnown { get; private set; }

    public string GuildTag => GuildParts.Tag;
    public string GuildId => GuildParts.Id;
    public int Rank => Math.Clamp(PirateRank, 1, RankCatalog.MaxRank);
    public int RenownGrade => RankCatalog.RenownGrade(Renown);
    public bool InHarbor => new Vector2(Position.X - Harbor.X, Position.Z - Harbor.Z).LengthSquared() < HarbourReach * HarbourReach;

    protected override void OnSpawn()
    {
        if (IsServer)
            ShipHullHealth.ServerSunk += OnAnySunk;
        if (!IsOwner)
        {
            ShipFade.Appear(Object);
            return;
        }
        Local = this;
        sentOrders = AnsweredOrders; // he may come back to a ship that stayed at sea
        Guard.Raise(LocalQuestChanged); // he may come with quests
    }

    protected override void OnDespawn()
    {
        ShipHullHealth.ServerSunk -= OnAnySunk;
        if (Local == this)
            Local = null;
        else if (Get<ShipHullHealth>() is { IsSunk: false })
            ShipFade.Vanish(Object);
    }

    protected override void OnUpdate()
    {
        if (Captain == null || !IsServer)
            return;
        WatchLeave();
        WatchGates();
        WatchCrew();
        WatchQuests();
        ServeOrders();
    }

    /// Puts the captain aboard. Before the tick ends, so that nobody ever sees the ship without him.
    public void ServerBind(Captain captain)
    {
        if (!IsServer)
            return;
        (Captain, captain.Ship, Harbor) = (captain, this, HarborCentre);
        Get<ShipLoadout>()?.ServerLoadFrom(captain.Profile);
        ServerApplyShip();
        Get<ShipHullHealth>()?.ServerRestoreVoodoo(captain.Profile.voodoo);
        WriteQuests();
        ServerRefresh();
        CaptainRegistry.SendOrders(captain);
    }

    /// What of the profile others may see, and what its owner.
    public void ServerRefresh()
    {
        if (!IsServer || Captain?.Profile is not { } p)
            return;
        (Uid, CaptainName, Design) = (p.uid, Clip(p.name, LongestName), Clip(p.activeDesign, LongestDesign));
        (Level, EliteLevel, Renown, PirateRank) = (p.level, p.eliteLevel, p.renown, RankCatalog.RankOf(p));
        (GoldDecks, EliteDecks) = ((byte)Math.Clamp(p.goldDecks, 0, 255), (byte)Math.Clamp(p.eliteDecks, 0, 255));
        Xp = p.xp;
        ElitePoints = p.elitePoints;
        Gold = p.gold;
        Pearls = p.pearls;
        Crystals = p.crystals;
        Mojo = p.mojoFlasks;
        IsDonating = p.guildOrders.Exists(static order => order.op == GuildOrder.Deposit);
    }

    /// Crew, sails, shield and hull after every change of them.
    public void ServerApplyShip()
    {
        if (!IsServer || Captain?.Profile is not { } p)
            return;
        Crew = CrewEffects.Compute(p, CrewEffects.NowUnix);
        Get<ShipLoadout>()?.ServerSetSailBonus(EconomyCatalog.SailSpeedPerPoint * EconomyCatalog.SailPoints(p));
        Get<ShipCannonBattery>()?.ServerApplyLoadout(p);
        if (Get<ShipHullHealth>() is not { } hull)
            return;
        var hasShield = Crew.VoodooPoints > 0 || Crew.VoodooRepair > 0;
        var shield = hasShield ? EconomyCatalog.VoodooBase + Crew.VoodooPoints * EconomyCatalog.VoodooScale : 0;
        hull.ServerSetVoodoo(shield, Crew.VoodooRepair * EconomyCatalog.VoodooScale);
        var most = EconomyCatalog.MaxHp(p);
        if (MathF.Abs(hull.MaxHp - most) <= 0.5f)
            return;
        var share = hull.Normalized;
        hull.ConfigureMaxHp(most);
        if (share < 0.999f)
            hull.ServerSetHp(most * share);
    }

    public void ServerPullInto(ProfileData profile) => Get<ShipLoadout>()?.ServerSaveInto(profile);

    public void ServerLog(string category, string text)
    {
        if (IsServer)
            Captain?.Log(category, text);
    }

    public void ServerSetGuild(string id, string tag)
    {
        if (!IsServer)
            return;
        var (old, oldTag, was, isNews) = (Guild, GuildTag, GuildId, GuildKnown);
        GuildKnown = true;
        Guild = id.Length == 0 ? "" : $"{tag}|{id}";
        // The first word of it only says what has long been so.
        if (!isNews || Guild == old || id == was)
            return;
        ServerLog("guild", id.Length > 0 ? $"You joined the guild [{AsIs.Wrap(tag)}]." : $"You left the guild [{AsIs.Wrap(oldTag)}].");
    }

    /// The place that the latest ranking gave.
    public void ServerSetPirateRank(int rank)
    {
        if (!IsServer || rank < 1 || Captain is not { Profile: { } p } captain || rank == p.pirateRank)
            return;
        var old = p.pirateRank;
        p.pirateRank = rank;
        if (rank > p.highestRank)
        {
            (p.highestRank, p.highestRankUnix) = (rank, Clock.SettledUnix);
            p.rankHistory.Add(new RankStep { rank = rank, atUnix = Clock.SettledUnix });
        }
        captain.Ledger("pirate_rank", $"rank:{old}->{rank}");
        captain.Log("rank", $"Your pirate rank is now {RankCatalog.Name(rank)}.");
        if (old > 0 && rank > old)
            RankUpClientRpc(rank);
        else if (rank < old)
            Notice($"Today's ranking: {RankCatalog.Name(rank)} (other captains moved ahead)", false);
        ServerRefresh();
        ServerSendSnapshot();
    }

    void Notice(string text, bool good) => Get<ShipLoadout>()?.ServerNotice(text, good);

    [ClientCall(Owner)]
    public partial void RankUpClientRpc(int rank);

    void OnRankUpClientRpc(int rank)
    {
        Guard.Raise(RankUp, rank);
        Log.Info($"Rank up: {rank} {RankCatalog.Name(rank)}");
    }

    void OnGoldChanged(long old, long now) => Changed();

    void OnPearlsChanged(long old, long now) => Changed();

    void OnMojoChanged(long old, long now) => Changed();

    void OnXpChanged(long old, long now) => Changed();

    void OnElitePointsChanged(long old, long now) => Changed();

    void OnLevelChanged(int old, int now) => Changed();

    void OnEliteLevelChanged(int old, int now) => Changed();

    void OnDesignChanged(string old, string now) => Changed();

    /// Towers and plates ask all the time: taken apart once for each word that the server gives.
    (string Whole, string Tag, string Id) GuildParts
    {
        get
        {
            if (ReferenceEquals(field.Whole, Guild))
                return field;
            var bar = Guild.IndexOf('|');
            return field = (Guild, Guild[..Math.Max(0, bar)], bar < 0 ? "" : Guild[(bar + 1)..]);
        }
    } = ("", "", "");

    void OnGuildChanged(string old, string now) => Guard.Raise(GuildChanged, this);

    void Changed()
    {
        if (IsOwner)
            Guard.Raise(LocalChanged);
    }

    static string Clip(string text, int most) => text.Length <= most ? text : text[..most];
}
