using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Harbour;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Quests;

/// Signs over the sea: "!" where the captain's quest giver is, "?" over each place that a quest sends him to.
[Order(536)]
public sealed class QuestMarkers : Component
{
    const int Order = 4;
    const float GiverAbove = 16, SpotAbove = 26, TalkWithin = 60, Farthest = 900;

    static readonly Colour ink = new(0.25f, 0.14f, 0.02f);

    readonly List<(Label Sign, Vector3 At)> spots = [];
    Canvas canvas = null!;
    SceneObject giverPlace = null!;                     // active whenever there is somebody to talk to, in view or not
    Label giver = null!;
    Line giverName = null!;

    /// The giver can be spoken to now.
    public static bool TalkHere { get; private set; }

    protected override void OnCreate()
    {
        canvas = HudCanvas.Make("QuestMarkers", Order, Object);
        canvas.CatchesPointer = false;
        giverPlace = Rect.Make("QuestGiver", canvas.Object).Stretch().Object;
        giver = Sign("!");
        giver.Object.SetParent(giverPlace);
        giverName = new Line(Label.Make(giver.Object, "", LoginChrome.Heading, 22, QuestUi.Gold, TextPlace.Middle, new(600, 30), new(0, -52)));
        giverName.Label.Outline = new Outline(ink, 2);
        CaptainProfile.LocalQuestChanged += FindSpots;
        FindSpots();
    }

    protected override void OnDestroy()
    {
        CaptainProfile.LocalQuestChanged -= FindSpots;
        TalkHere = false;
    }

    Label Sign(string text)
    {
        var sign = Label.Make(canvas.Object, text, LoginChrome.Heading, 84, QuestUi.Gold, TextPlace.Middle, new(100));
        (sign.IsAsIs, sign.Rect.Anchor, sign.Outline) = (true, Vector2.Zero, new Outline(ink, 4));
        return sign;
    }

    void FindSpots()
    {
        foreach (var (sign, _) in spots) sign.Object.Destroy();
        spots.Clear();
        foreach (var active in CaptainProfile.Local.OrNull()?.QuestStateNow.active ?? [])
        {
            if (QuestCatalog.Get(active.id) is not { } quest) continue;
            for (var i = 0; i < quest.objectives.Length; i++)
                if (quest.objectives[i] is { kind: "reach" } goal && (i >= active.progress.Length || active.progress[i] < 1) && QuestCatalog.WorldPos(goal.map, goal.x, goal.z, out var at))
                    spots.Add((Sign("?"), at + new Vector3(0, SpotAbove, 0)));
        }
    }

    protected override void OnLateUpdate()
    {
        var (camera, ship) = (Camera.Main.OrNull(), MapRuntime.LocalShip().OrNull());
        foreach (var (sign, at) in spots) Place(sign, at, camera, ship);
        var captain = CaptainProfile.Local.OrNull();
        var from = captain == null || captain.Level >= QuestCatalog.MaxLevel ? null : QuestCatalog.GiverFor(captain.Level);
        if (from == null || ship == null || !QuestCatalog.WorldPos(from.map, from.x, from.z, out var spot))
        {
            giverPlace.Active = TalkHere = false;
            return;
        }
        giverPlace.Active = true;
        Place(giver, spot + new Vector3(0, GiverAbove + 0.8f * (float)Math.Sin(2.2 * Clock.Unscaled), 0), camera, ship);
        TalkHere = !QuestUi.DialogOpen && !TavernUi.TalkHere && new Vector2(ship.Position.X - spot.X, ship.Position.Z - spot.Z).Length() <= TalkWithin;
        if (TalkHere) giverName.Write(MobileControls.Active ? "{0}  ·  tap Talk" : "{0}  ·  press T", L10n.T(from.name));
        else giverName.Write(from.name);
        if (TalkHere && !KeyBindings.Typing && KeyBindings.Pressed(Bind.Talk)) QuestUi.Instance.OrNull()?.Open();
    }

    /// Smaller from afar, but never too small to be found.
    void Place(Label sign, Vector3 at, Camera? camera, SceneObject? ship)
    {
        var seen = camera.OrNull()?.ToScreen(at) ?? default;
        sign.Object.Active = seen.Z > 0 && ship != null && Vector3.Distance(ship.Position, at) < Farthest;
        if (!sign.Object.Active) return;
        sign.Rect.Position = canvas.FromScreen(new(seen.X, seen.Y));
        sign.Rect.Scale = new(Math.Clamp(115 / seen.Z, 0.5f, 1));
    }
}
