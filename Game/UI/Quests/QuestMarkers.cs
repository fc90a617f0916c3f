using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Harbour;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Quests;

/// Signs over the sea: "!" where the captain's quest giver is, "?" over each place that a quest sends him to.
[Order(536)]
public sealed class QuestMarkers : Component
{
    /// A sign and the place that it stands over.
    sealed record Sign(Image Face, CanvasGroup Group, Image Pointer)
    {
        public Vector3 At;
    }

    // csharpier-ignore-start
    const int Order = Layers.QuestSigns;
    const float HighestHome = 200;
    const float GiverAbove = 16, SpotAbove = 26, TalkWithin = 60, Farthest = 900;
    const float FullSizeAt = 150, SmallestSize = 0.75f;         // metres from the camera; a share
    const float ShipBelow = 24, OverShip = 0.3f;
    const float BarsAbove = 200, BarsBelow = 380;               // units of the screen in which a sign would lie under the HUD
    const float Beside = 200;                                   // units from the screen's sides
    const float PointerAway = 95, BelowName = 135, BesideName = 36; // units from the sign's middle, and from its name
    const float ThumbsWide = 640, ThumbsHigh = 580, ChartWide = 560, ChartHigh = 480, ChatWide = 540, ChatHigh = 500, Astray = 50;
    // csharpier-ignore-end

    static readonly Colour ink = new(0.2f, 0.1f, 0.02f),
        light = new(1, 0.78f, 0.3f, 0.6f);
    static readonly Vector2 size = new(115, 138);

    readonly List<Sign> spots = []; // made as they are needed, and kept
    int spotCount;
    Canvas canvas = null!;
    SceneObject giverPlace = null!; // active whenever there is somebody to talk to, in view or not
    Sign giver = null!;
    Line giverName = null!;
    QuestCatalog.QuestGiver? from; // that of the captain's level, and where he is
    Vector3 home;
    int giverLevel;
    bool isOnGround;
    bool isNew; // has never had a quest, and looks for somebody who gives one

    /// The giver can be spoken to now.
    public static bool TalkHere { get; private set; }

    protected override void OnCreate()
    {
        canvas = HudCanvas.Make("QuestMarkers", Order, Object);
        canvas.CatchesPointer = false;
        giverPlace = Rect.Make("QuestGiver", canvas.Object).Stretch().Object;
        giver = Make(giverPlace, "quest_giver");
        var name = UiKit.Words(giver.Face.Object, "", LoginChrome.Heading, 28, QuestUi.Gold, new(700, 36), TextPlace.Middle);
        (name.Rect.Position, name.Outline) = (new(0, -88), new Outline(ink, 2.4f));
        giverName = new Line(name);
        CaptainProfile.LocalQuestChanged += FindSpots;
        FindSpots();
    }

    protected override void OnDestroy()
    {
        CaptainProfile.LocalQuestChanged -= FindSpots;
        TalkHere = false;
    }

    static Sign Make(SceneObject parent, string art)
    {
        var face = Image.Make("Sign", parent, HudArt.Legacy("Login/T_LoginGlow"), light, 2.2f * size);
        face.Rect.Anchor = Vector2.Zero;
        Image.Make("Mark", face.Object, HudArt.Get(art), Colour.White, size);
        return new(
            face,
            face.Object.Add<CanvasGroup>(),
            Image.Make("Pointer", face.Object, HudArt.Legacy("HudV2/T_MinimapArrow"), QuestUi.Gold, new(40))
        );
    }

    void FindSpots()
    {
        spotCount = 0;
        var state = CaptainProfile.Local.OrNull()?.QuestStateNow;
        isNew = state is { active.Count: 0, done.Count: 0 };
        foreach (var active in state?.active ?? [])
        {
            if (QuestCatalog.Get(active.id) is not { } quest)
                continue;
            for (var i = 0; i < quest.objectives.Length; i++)
                if (
                    quest.objectives[i] is { kind: "reach" } goal
                    && (i >= active.progress.Length || active.progress[i] < 1)
                    && SeaWorld.WorldPos(goal.map, goal.x, goal.z, out var at)
                )
                    Spot(spotCount++).At = at + new Vector3(0, SpotAbove, 0);
        }
        for (var i = spotCount; i < spots.Count; i++)
            spots[i].Face.Object.Active = false;
    }

    Sign Spot(int number)
    {
        if (number == spots.Count)
            spots.Add(Make(canvas.Object, "quest_spot"));
        return spots[number];
    }

    protected override void OnLateUpdate()
    {
        var (camera, ship) = (Camera.Main.OrNull(), MapRuntime.LocalShip().OrNull());
        for (var i = 0; i < spotCount; i++)
            Place(spots[i], camera, ship);
        FindGiver(CaptainProfile.Local.OrNull() is { } captain ? captain.Level : 0);
        giverPlace.Active = from != null && ship != null;
        if (from == null || ship == null)
        {
            TalkHere = false;
            return;
        }
        if (!isOnGround)
            isOnGround = FindGround();
        giver.At = home + new Vector3(0, GiverAbove + 0.8f * (float)Math.Sin(2.2 * Clock.Unscaled), 0);
        Place(giver, camera, ship);
        TalkHere =
            !QuestUi.DialogOpen
            && !TavernUi.TalkHere
            && new Vector2(ship.Position.X - home.X, ship.Position.Z - home.Z).Length() <= TalkWithin;
        if (!TalkHere)
            giverName.Write(from.name);
        else if (MobileControls.Active)
            giverName.Write("{0}  ·  tap Talk", L10n.T(from.name));
        else
            giverName.Write("{0}  ·  press {1}", L10n.T(from.name), KeyBindings.Label(Bind.Talk));
        if (TalkHere && !KeyBindings.Typing && KeyBindings.Pressed(Bind.Talk))
            QuestUi.Instance.OrNull()?.Open();
    }

    void FindGiver(int level)
    {
        if (level == giverLevel)
            return;
        (giverLevel, isOnGround) = (level, false);
        from = level is 0 or >= QuestCatalog.MaxLevel ? null : QuestCatalog.GiverFor(level);
        if (from != null && !SeaWorld.WorldPos(from.map, from.x, from.z, out home))
            from = null;
    }

    /// Some live on hills, or high in a tower.
    bool FindGround()
    {
        if (!Physics.Raycast(home with { Y = HighestHome }, -Vector3.UnitY, HighestHome, out var ground))
            return false;
        home = ground.Point;
        return true;
    }

    void Place(Sign sign, Camera? camera, SceneObject? ship)
    {
        var seen = camera.OrNull()?.ToScreen(sign.At) ?? default;
        var isNear = ship != null && Vector3.DistanceSquared(ship.Position, sign.At) < Farthest * Farthest;
        var isInView = seen.Z > 0 && seen.X > 0 && seen.X < Screen.Width && seen.Y > 0 && seen.Y < Screen.Height;
        var isAhead = !isInView && isNew && sign == giver && camera;
        sign.Face.Object.Active = isNear && (isInView || isAhead);
        if (!sign.Face.Object.Active)
            return;
        if (isAhead)
            PointBeyond(sign, camera!, ship!);
        else
            PlaceOver(sign, camera!, seen);
    }

    /// Smaller from afar, but never too small to be found; nothing but a breath over a ship.
    void PlaceOver(Sign sign, Camera camera, Vector3 seen)
    {
        var meant = canvas.FromScreen(new(seen.X, seen.Y));
        var room = sign == giver ? HalfName + 2 * BesideName : size.X / 2;
        var place = meant with { X = Math.Clamp(meant.X, room, canvas.Extent.X - room) };
        place.Y = Math.Max(Math.Min(place.Y, canvas.Extent.Y - BarsAbove), LowestAt(place.X));
        if (place.Y > canvas.Extent.Y - ChartHigh)
            place.X = Math.Min(place.X, canvas.Extent.X - ChartWide);
        sign.Face.Rect.Position = place;
        Point(sign, meant - place);
        sign.Face.Rect.Scale = new(Math.Clamp(FullSizeAt / seen.Z, SmallestSize, 1));
        var moved = (place - meant) * canvas.ScaleFactor;
        sign.Group.Alpha = HidesShip(camera, new(seen.X + moved.X, seen.Y - moved.Y)) ? OverShip : 1;
    }

    /// On the way from the middle of the picture to a place outside, as far out as the HUD leaves room.
    void PointBeyond(Sign sign, Camera camera, SceneObject ship)
    {
        const float Ahead = 30; // metres: surely in front of the camera
        const float OffShip = 270,
            Rather = 0.2f;
        var middle = canvas.Extent / 2;
        var here = OnSea(camera, new Vector2(Screen.Width, Screen.Height) / 2) ?? camera.Position;
        var ahead = camera.ToScreen(here + Ahead * Vector3.Normalize((sign.At - here) with { Y = 0 }));
        var way = Vector2.Normalize(canvas.FromScreen(new(ahead.X, ahead.Y)) - middle);
        var (free, taken) = (0f, canvas.Extent.Length());
        while (taken - free > 1)
        {
            var half = (free + taken) / 2;
            if (IsFree(middle + way * half))
                free = half;
            else
                taken = half;
        }
        var place = way * free;
        // Below the middle there is so little room that it would lie on the captain's own ship: there it steps aside.
        if (free < OffShip)
            place.X = MathF.CopySign(MathF.Sqrt(OffShip * OffShip - place.Y * place.Y), way.X + Rather);
        sign.Face.Rect.Position = middle + place;
        Point(sign, way * 2 * Astray);
        sign.Face.Rect.Scale = new(SmallestSize);
        var pixel = new Vector2(Screen.Width, Screen.Height) / 2 + new Vector2(place.X, -place.Y) * canvas.ScaleFactor;
        sign.Group.Alpha = HidesShip(camera, pixel, except: ship) ? OverShip : 1;
    }

    bool IsFree(Vector2 at)
    {
        var whole = canvas.Extent;
        return at.X > Beside
            && at.X < whole.X - Beside
            && at.Y > LowestAt(at.X)
            && at.Y < whole.Y - BarsAbove
            && (at.X < whole.X - ChartWide || at.Y < whole.Y - ChartHigh);
    }

    /// With the name below it, above bars, chat and thumbs.
    float LowestAt(float x)
    {
        if (MobileControls.Active)
            return Math.Min(x, canvas.Extent.X - x) < ThumbsWide ? ThumbsHigh : BarsBelow;
        return x < ChatWide ? ChatHigh : BarsBelow;
    }

    float HalfName => giverName.Label.PreferredWidth / 2;

    /// A sign that had to give way to the HUD points to where it belongs, from beside or below the name that stands under the giver's.
    void Point(Sign sign, Vector2 way)
    {
        var pointer = sign.Pointer;
        pointer.Object.Active = way.Length() > Astray;
        if (!pointer.Object.Active)
            return;
        way = Vector2.Normalize(way);
        var away = PointerAway;
        if (sign == giver && way.Y < 0)
            away = Math.Min(Math.Max(PointerAway, HalfName + BesideName) / Math.Max(MathF.Abs(way.X), 0.01f), BelowName / -way.Y);
        pointer.Rect.Position = way * away;
        pointer.Rect.Angle = MathF.Atan2(-way.X, way.Y) * 180 / MathF.PI;
    }

    static Vector3? OnSea(Camera camera, Vector2 pixel)
    {
        var (from, along) = camera.Ray(pixel);
        return along.Y > -0.01f ? null : from - along * (from.Y / along.Y);
    }

    static bool HidesShip(Camera camera, Vector2 pixel, SceneObject? except = null)
    {
        if (OnSea(camera, pixel) is not { } below)
            return false;
        foreach (var hull in Live.All<ShipHullHealth>())
            if (
                hull.Object != except
                && !hull.IsSunk
                && !hull.Object.IsHidden
                && Vector3.DistanceSquared(hull.Position, below) < ShipBelow * ShipBelow
            )
                return true;
        return false;
    }
}
