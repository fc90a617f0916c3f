/*
 * Builds and refreshes the plate of one ship, whose kind is read once in the constructor from its
 * components and object name. Update moves the bars on each call but writes texts only when
 * something they depend on has changed: ShowCaptain compares a snapshot of the profile, other
 * ships compare name, language and, for towers, the owners. Both ways end in Lay, which centres
 * the line and sets HalfWidth. ShipNameplates places and hides Root, sets IsOwn before Update and
 * reads HalfWidth after it.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.Events;
using Harrowdeep.Npc;
using Harrowdeep.UI.Login;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// One ship's plate: name, hull, shield; for captains rank, guild and decks.
sealed class Nameplate
{
    const int MostDecks = 16;

    static readonly Colour hostile = new(1, 0.55f, 0.48f),
        neutral = new(0.92f, 0.9f, 0.8f),
        friendly = new(0.62f, 0.86f, 1),
        goldDeck = new(0.96f, 0.77f, 0.3f),
        eliteDeck = new(0.35f, 0.92f, 0.86f),
        shield = Colour.Hex(0x9a66e8),
        guildInk = new(1, 0.83f, 0.28f);

    readonly ShipHullHealth ship;
    readonly SeenHull seen;
    readonly CaptainProfile? captain;
    readonly NpcIdentity? identity;
    readonly Label name,
        guild;
    readonly Image medal;
    readonly HudBar hull,
        voodoo;
    /// <summary>
    /// Stays empty for ships without a captain's profile; only ShowCaptain indexes it, and that
    /// runs for captains alone.
    /// </summary>
    readonly Image[] decks = [];
    readonly bool isTower;
    (IsleMessage? Islands, string? Guild) owners; // as they were when the plate was written
    string source = "",
        language = "";
    (int Rank, int Gold, int Elite, string Name, string Guild, bool IsOwn) shown;

    public Nameplate(ShipHullHealth ship, SceneObject layer)
    {
        this.ship = ship;
        seen = SeenHull.Of(ship);
        captain = ship.Get<CaptainProfile>();
        identity = ship.Get<NpcIdentity>();
        Root = Rect.Make("Plate_" + ship.Name, layer, new(160, 40));
        Root.Anchor = Vector2.Zero;
        // ShipNameplates.Declutter uses the same 1.5 for its distances, so the two must change
        // together.
        if (MobileControls.Active)
            Root.Scale = new(1.5f);
        isTower = ship.Name.Contains("_isle_tower_", StringComparison.Ordinal);
        var isMerchant = ship.Name.StartsWith("Npc_Merchant", StringComparison.Ordinal);
        name = Text(
            "Name",
            captain ? friendly
                : isMerchant ? neutral
                : hostile
        );
        guild = Text("Guild", guildInk);
        medal = Image.Make("Medal", Root.Object, null, Colour.White, new(30));
        (medal.KeepsAspect, medal.Enabled) = (true, false);
        hull = new HudBar("HpFill", Root.Object, HudBar.OfHull(1), new(100, 9), new(0, -6));
        voodoo = new HudBar("VpFill", Root.Object, shield, new(100, 7), new(0, -14));
        if (!captain)
            return;
        decks = new Image[MostDecks];
        for (var i = 0; i < MostDecks; i++)
        {
            // Two rows of eight, 6.5 apart: number 9 is the second of the lower row, at -16.5,
            // -29.
            decks[i] = Image.Make("Deck", Root.Object, null, goldDeck, new(5), new(i % 8 * 6.5f - 23, i < 8 ? -22 : -29));
            decks[i].Enabled = false;
        }
    }

    public Rect Root { get; }
    public bool IsOwn { get; set; }
    public float Far { get; set; }
    public double IsBackAt { get; set; }

    /// Of the hull's bar, or of a longer name.
    public float HalfWidth { get; private set; }

    /// Shown at the top of the screen instead.
    public bool IsAdmirals => identity is { Type.admiral: true };

    Label Text(string called, Colour colour)
    {
        var text = Label.Make(Root.Object, "", LoginChrome.Heading, 16, colour, TextPlace.MiddleLeft, new(220, 26), new(0, 10));
        text.Object.Name = called;
        (text.IsAsIs, text.Rect.Pivot) = (true, new(0, 0.5f));
        HudArt.Outline(text, 1.3f);
        return text;
    }

    public void Update()
    {
        var share = seen.Normalized;
        (hull.Amount, hull.Colour) = (share, HudBar.OfHull(share));
        // A ship without voodoo points has no second bar, and the same test keeps the division
        // below from a zero maximum.
        voodoo.Rect.Object.Active = ship.VpMax > 0.5f;
        if (ship.VpMax > 0.5f)
            voodoo.Amount = Math.Clamp(seen.Vp / ship.VpMax, 0, 1);
        if (captain)
            ShowCaptain(captain);
        else if (source != ship.Name || language != L10n.Code || isTower && owners != Owners)
        {
            (source, language) = (ship.Name, L10n.Code);
            // OwnerOfTower also stores the owners it has used, which ends the rewriting until they
            // change again.
            Lay(L10n.T(ShipNameplates.NpcName(source)), isTower ? OwnerOfTower() : "");
        }
    }

    /// Who holds the islands, and the captain's own guild.
    static (IsleMessage?, string?) Owners => (GuildIslands.Live, CaptainProfile.Local.OrNull()?.GuildId);

    /// Her guild's tag. Towers of the captain's own guild are friends.
    string OwnerOfTower()
    {
        // Stored before the early return, so that a tower with no island around it is not written
        // anew each frame.
        owners = Owners;
        if (GuildIslands.Around(ship.Position) is not { } island)
            return "";
        name.Colour = island.IsHeld && island.ownerGuildId == owners.Guild ? friendly : hostile;
        return island.ownerTag.Length > 0 ? $"[{island.ownerTag}]" : "";
    }

    void ShowCaptain(CaptainProfile of)
    {
        var now = (of.Rank, (int)of.GoldDecks, (int)of.EliteDecks, of.CaptainName, of.GuildTag, IsOwn);
        // A change of language must pass too, as the fallback name is translated.
        if (now == shown && language == L10n.Code)
            return;
        (shown, language) = (now, L10n.Code);
        (medal.Sprite, medal.Enabled) = (RankMedal.Get(of.Rank), true);
        name.Colour = IsOwn ? Colour.White : friendly;
        Lay(of.CaptainName.Length > 0 ? of.CaptainName : L10n.T("Captain"), of.GuildTag.Length > 0 ? $"[{of.GuildTag}]" : "");
        for (var i = 0; i < MostDecks; i++)
        {
            // Gold ones come first: 3 gold and 2 elite light numbers 0 to 2 in gold and 3 to 4 in
            // the elite colour. More than sixteen are cut off, and the own plate shows none.
            decks[i].Enabled = !IsOwn && i < now.Item2 + now.Item3;
            decks[i].Colour = i < now.Item2 ? goldDeck : eliteDeck;
        }
    }

    /// Medal, tag and name as one line round the middle.
    void Lay(string text, string tag)
    {
        (name.Text, guild.Text) = (text, tag);
        // The widths belong to the new texts, so those are set first. The 5 is the gap between tag
        // and name.
        var (tagWidth, nameWidth) = (tag.Length > 0 ? guild.PreferredWidth + 5 : 0, name.PreferredWidth);
        // The medal must already be switched on or off here. A tag of 35 and a name of 80 with a
        // medal give -60 + 12 = -48: tag at -48, name at -8, medal at -66.
        var left = -(tagWidth + nameWidth) / 2 + (medal.Enabled ? 12 : 0);
        guild.Rect.Position = new(left, 10);
        name.Rect.Position = new(left + tagWidth, 10);
        medal.Rect.Position = new(left - 18, 11);
        // With a medal this reaches its left edge: 33 + 48 = 81, for a medal 30 wide centred on
        // -66. At least 50, half the hull's bar.
        HalfWidth = Math.Max(50, medal.Enabled ? 33 - left : -left);
    }
}
