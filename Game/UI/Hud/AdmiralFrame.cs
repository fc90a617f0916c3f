/*
 * Shows the name and hull of the nearest unsunk admiral on a frame that follows the ship across
 * the screen. Scan picks the target twice a second, while OnLateUpdate places and fades the frame
 * and passes the target to ShowHull for the bars and figures. The fields target, trailAt and
 * sunkSince belong together: a new target resets the other two to -1, which means not yet set. A
 * sunk target is held for up to three seconds before another is taken.
 */
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.Npc;
using Harrowdeep.UI.Login;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// An admiral's hull in a frame of its own, under the nearest one that is about.
[Order(535)]
public sealed class AdmiralFrame : Component
{
    const int Order = Layers.AdmiralPlate;
    const float Scale = 250 / 232f; // of the art's pixels
    const float Below = 1.5f,
        DropBy = 22,
        FadesBy = 4,
        TrailFalls = 0.25f;
    const double ScanEvery = 0.5,
        SunkShown = 3,
        SunkFades = 1.5;

    static readonly Vector2 art = new(232, 86);
    static readonly (float X, float Y, float Width, float Height) channel = (38, 67, 152, 10); // from the art's upper left corner

    static readonly Colour blood = new(0.8f, 0.1f, 0.08f),
        pale = new(1, 0.86f, 0.55f, 0.85f),
        numbers = new(1, 0.97f, 0.9f),
        title = new(1, 0.62f, 0.5f);

    Canvas canvas = null!;
    Rect frame = null!;
    CanvasGroup group = null!;
    Image fill = null!,
        trail = null!;
    Line name = null!,
        hull = null!;
    ShipHullHealth? target;
    double nextScan,
        sunkSince = -1;
    float trailAt = -1;

    public static AdmiralFrame? Create() => App.Headless ? null : HudCanvas.Make("AdmiralFrame", Order).Object.Add<AdmiralFrame>();

    protected override void OnCreate()
    {
        canvas = Get<Canvas>()!;
        canvas.CatchesPointer = false;
        frame = Rect.Make("Frame", Object, Scale * art);
        (frame.Anchor, frame.Pivot) = (Vector2.Zero, new(0.5f, 1));
        group = frame.Object.Add<CanvasGroup>();
        group.Alpha = 0;
        Image.Make("Art", frame.Object, HudArt.Get("admiral_frame"), Colour.White, Scale * art);
        // The channel is measured from the art's upper left corner with y downwards, but the bars
        // are placed from the middle with y upwards. Here x is 38 + 76 - 116 = -2 and y is 43 - 67
        // - 5 = -29, in art pixels before scaling.
        var middle = Scale * new Vector2(channel.X + channel.Width / 2 - art.X / 2, art.Y / 2 - channel.Y - channel.Height / 2);
        trail = Bar("Trail", pale, middle);
        fill = Bar("Fill", blood, middle);
        hull = Text(11, numbers, new(fill.Rect.Size.X, 14), middle + new Vector2(0, 0.5f), 1.1f);
        name = Text(17, title, new(250, 22), middle + new Vector2(0, Scale * channel.Height / 2 + 19), 1.6f);
    }

    Image Bar(string part, Colour colour, Vector2 middle)
    {
        var bar = Image.Make(part, frame.Object, null, colour, Scale * new Vector2(channel.Width - 8, channel.Height - 3), middle);
        (bar.Fill, bar.Radius) = (ImageFill.FromLeft, RoundedBar.Pill);
        return bar;
    }

    Line Text(float size, Colour colour, Vector2 box, Vector2 at, float outline)
    {
        var label = UiKit.Text(frame.Object, "", LoginChrome.Heading, size, colour, box, TextPlace.Middle);
        label.Rect.Position = at;
        HudArt.Outline(label, outline);
        return new Line(label);
    }

    /// After the camera, as all that is drawn over the sea.
    protected override void OnLateUpdate()
    {
        if (Clock.Unscaled >= nextScan)
        {
            nextScan = Clock.Unscaled + ScanEvery;
            Scan();
        }
        if (target is { IsSunk: true } && sunkSince < 0)
            sunkSince = Clock.Unscaled;
        var sunkFor = sunkSince < 0 ? 0 : Clock.Unscaled - sunkSince;
        // With no target the alpha drops to 0 at once; only a target that is still held fades
        // gradually.
        if (!target || sunkFor > SunkShown)
        {
            (target, sunkSince, group.Alpha) = (null, -1, 0);
            return;
        }
        // Without a camera the default place has Z 0, which counts as not seen.
        var place = ShipNameplates.ScreenCamera().OrNull()?.ToScreen(target.Position - new Vector3(0, Below, 0)) ?? default;
        var isSeen = place.Z > 0 && !FogOfWar.Suspended && (target.IsSunk || FogOfWar.CanSee(target));
        // A sunk admiral keeps full strength for 1.5 s and then fades over the next 1.5 s: at 2.25
        // s the value is 0.5, at 3 s it is 0.
        var wanted = isSeen ? 1 - (float)Math.Clamp((sunkFor - SunkFades) / SunkFades, 0, 1) : 0;
        group.Alpha += Math.Clamp(wanted - group.Alpha, -FadesBy * Clock.UnscaledDelta, FadesBy * Clock.UnscaledDelta);
        if (!isSeen)
            return;
        frame.Position = canvas.FromScreen(new Vector2(place.X, place.Y)) - new Vector2(0, DropBy);
        ShowHull(target);
    }

    void ShowHull(ShipHullHealth admiral)
    {
        var seen = SeenHull.Of(admiral);
        var share = seen.Normalized;
        // The trail jumps up with the hull, also from the -1 of a new target, but sinks by at most
        // a quarter of the bar per second, so a fresh loss stays visible as a pale stretch.
        trailAt = trailAt < share ? share : Math.Max(share, trailAt - TrailFalls * Clock.UnscaledDelta);
        (fill.Amount, trail.Amount) = (share, trailAt);
        if (admiral.IsSunk)
            hull.Write("Sunk!");
        else
            hull.Write("{0:N0} / {1:N0}", (int)MathF.Ceiling(seen.Hp), (int)MathF.Ceiling(admiral.MaxHp));
    }

    /// A sunk admiral stays until his frame has faded.
    void Scan()
    {
        if (target is { IsSunk: true })
            return;
        var own = MapRuntime.LocalShip().OrNull();
        var (best, least) = ((ShipHullHealth?)null, float.MaxValue);
        NpcIdentity? who = null;
        foreach (var npc in Live.All<NpcIdentity>())
        {
            if (npc.Type is not { admiral: true } || npc.Get<ShipHullHealth>() is not { IsSunk: false } ship)
                continue;
            // Without an own ship each distance is 0, and as the comparison is strict the first
            // admiral found wins.
            var far = own ? Vector3.DistanceSquared(ship.Position, own.Position) : 0;
            if (far < least)
                (best, least, who) = (ship, far, npc);
        }
        // An unchanged target keeps its trail; a reset here would snap it to the hull at each
        // scan.
        if (best == target)
            return;
        (target, trailAt, sunkSince) = (best, -1, -1);
        if (who)
            name.Write(who.Type!.name);
    }
}
