/*
 * Shows damage numbers and short words over ships, on a canvas that Ensure makes when there is
 * none. ShowDamage and ShowLabel get a FloatingNumber through Take, which uses an idle one from
 * the pool or makes another, and appends it to `shown`, so that list runs from oldest to newest.
 * Each late update moves them, drops those that have ended, hides surplus ones from ships beyond
 * the upper edge, and then pushes newer ones clear of older ones.
 */
using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Hud;

/// Numbers and short words that rise from ships and fade, or go with the sea. None covers an older one.
[Order(720)]
public sealed class FloatingCombatText : Component
{
    const float NumberLife = 1.25f,
        LabelLife = 1.6f,
        MergeWithin = 0.5f,
        MergedAge = 0.02f;
    /// <summary>
    /// Canvas units kept free under the upper edge. With an extent 1080 high, no number's own place
    /// is higher than 540 - 250 = 290 above the middle.
    /// </summary>
    const float TopCap = 250;
    const int Passes = 8;

    static readonly Colour dealtColour = new(1, 0.55f, 0.12f),
        takenColour = new(0.95f, 0.14f, 0.1f),
        platedColour = new(0.1f, 0.2f, 0.55f);
    static readonly Colour darkRim = new(0.1f, 0.06f, 0.02f, 0.95f),
        lightRim = new(0.86f, 0.92f, 1, 0.95f);

    static FloatingCombatText? instance;

    /// <summary>
    /// The pool keeps each number ever made, while `shown` holds those in the air. The order of
    /// `shown` is a rule: HasNewer and Pushed take a higher index for a newer number.
    /// </summary>
    readonly List<FloatingNumber> pool = [],
        shown = [];
    Canvas canvas = null!;

    // What was shown since the start, for whoever checks the game from outside.
    public static int DebugDealt { get; private set; }
    public static int DebugRed { get; private set; }
    public static int DebugPlated { get; private set; }
    /// <summary>
    /// Counts blows taken whose picture was found, whereas DebugPlated counts those that named one;
    /// the two part when a picture can't be loaded.
    /// </summary>
    public static int DebugPlateIcon { get; private set; }
    public static int DebugAttackIcon { get; private set; }
    public static float DebugTakenSum { get; private set; }
    public static List<float> DebugTakenValues { get; } = [];

    public static FloatingCombatText Ensure()
    {
        if (instance)
            return instance;
        var canvas = Canvas.Make("FloatingCombatText", Layers.DamageNumbers);
        canvas.CatchesPointer = false;
        instance = canvas.Object.Add<FloatingCombatText>();
        // Handed over here because nothing else sets the field, and Take and OnLateUpdate both
        // need it.
        instance.canvas = canvas;
        return instance;
    }

    /// Hits on the same ship within half a second add up.
    public void ShowDamage(SeenBlow blow)
    {
        if (!GameSettings.ShowDamageNumbers)
            return;
        var (at, value, follow, takenByLocal, icon, _) = blow;
        // Only blows on the captain's own ship can be plated; an icon on a blow dealt is shown but
        // leaves the colour as it is.
        var plated = takenByLocal && icon != null;
        var picture = icon == null ? null : HudArt.Load("HudV2/Bar/" + icon);
        // Counted before merging, so two blows that share one number still count as two.
        Count(value, takenByLocal, plated, picture != null);
        var kind = takenByLocal ? FloatingNumber.Kind.Taken : FloatingNumber.Kind.Dealt;
        if (Mergeable(kind, follow, plated) is { } older)
        {
            older.Value += value;
            // Going back to 0.02 s replays the swell, starts the life again and reopens the half
            // second for merging. Blows that follow closely enough can thus feed one number for as
            // long as they last.
            older.Age = MergedAge;
            if (picture != null)
                older.Icon.Sprite = picture;
            older.Style();
            return;
        }
        var number = Take(kind, at, follow, NumberLife);
        number.Value = value;
        number.IsPlated = plated;
        number.Icon.Sprite = picture;
        number.Colour =
            plated ? platedColour
            : takenByLocal ? takenColour
            : dealtColour;
        number.Text.Outline = new Outline(plated ? lightRim : darkRim, 2.5f);
        number.Jitter = takenByLocal
            ? new(Dice.Shared.Range(-120f, -80f), Dice.Shared.Range(45f, 75f))
            : new(Dice.Shared.Range(-60f, 60f), Dice.Shared.Range(-10f, 20f));
        number.Style();
    }

    public void ShowLabel(Vector3 at, string text, Colour colour, SceneObject? follow)
    {
        var label = Take(FloatingNumber.Kind.Label, at, follow, LabelLife);
        // A number from the pool may still carry the picture of its last use.
        label.Icon.Sprite = null;
        label.Colour = colour;
        label.Text.Outline = new Outline(darkRim, 2.5f);
        label.Jitter = new(Dice.Shared.Range(-10f, 10f), 30);
        label.Style(text);
    }

    static void Count(float value, bool taken, bool plated, bool hasIcon)
    {
        if (!taken)
        {
            DebugDealt++;
            if (hasIcon)
                DebugAttackIcon++;
            return;
        }
        if (plated)
            DebugPlated++;
        else
            DebugRed++;
        if (hasIcon)
            DebugPlateIcon++;
        DebugTakenSum += value;
        DebugTakenValues.Add(value);
    }

    /// <summary>
    /// Without a ship to follow nothing merges, as there is no telling whether two blows hit the
    /// same one. Plated and unplated stay apart because they differ in colour and rim.
    /// </summary>
    FloatingNumber? Mergeable(FloatingNumber.Kind kind, SceneObject? follow, bool plated) =>
        !follow ? null : shown.Find(one => one.What == kind && one.Follow == follow && one.Age <= MergeWithin && one.IsPlated == plated);

    FloatingNumber Take(FloatingNumber.Kind kind, Vector3 at, SceneObject? follow, float life)
    {
        var taken = pool.Find(static one => !one.IsActive);
        if (taken == null)
            pool.Add(taken = new FloatingNumber(canvas.Object));
        // Begin clears value and plating, so callers set theirs only after Take has returned.
        taken.Begin(kind, at, follow, life);
        shown.Add(taken);
        return taken;
    }

    protected override void OnLateUpdate()
    {
        if (shown.Count == 0 || !Camera.Main)
            return;
        // The index steps back after a removal, or the number that slides into the gap would miss
        // its move this frame.
        for (var i = 0; i < shown.Count; i++)
            if (!shown[i].Move(Camera.Main, canvas, canvas.Extent.Y / 2 - TopCap))
                shown.RemoveAt(i--);
        // Has to come after Move, which makes numbers visible again each frame, and before
        // Declutter, so that hidden ones take up no room.
        HideOlderFromBeyond();
        // Oldest first: each number reads the push of those before it, which must already be
        // settled for this frame.
        for (var i = 0; i < shown.Count; i++)
            Declutter(i);
    }

    /// Of a ship beyond the picture's upper edge the newest number and the newest word are enough: more would pile up
    /// on the captain's own masts.
    void HideOlderFromBeyond()
    {
        for (var i = 0; i < shown.Count; i++)
            if (shown[i] is { IsVisible: true, IsFromBeyond: true } && HasNewer(i))
                shown[i].Hide();
    }

    /// <summary>
    /// Of three numbers over one ship the first two find a newer one and hide; the third finds none
    /// and stays.
    /// </summary>
    bool HasNewer(int i)
    {
        for (var k = i + 1; k < shown.Count; k++)
            if (shown[k].IsVisible && shown[k].IsOverSameShip(shown[i]))
                return true;
        return false;
    }

    /// Up past the older ones, or down when there is no more room above.
    void Declutter(int i)
    {
        var one = shown[i];
        if (!one.IsVisible)
            return;
        var y = Pushed(i, 1);
        // Upward is tried first. If the upper half would then pass the cap by more than 4 units,
        // the search starts over from its own place, downwards.
        if (y + one.HalfHeight > canvas.Extent.Y / 2 - TopCap + 4)
            y = Pushed(i, -1);
        one.PushTo(y - one.Place.Y);
    }

    /// <summary>
    /// Finds a free height for one number; `way` is 1 for up and -1 for down. If an older one sits
    /// at 0, both are 30 in half height and this one is at 20, it goes to 60 or to -60. Such a step
    /// can land it on another older number, hence the repeated passes, ended by one without a move
    /// or after eight.
    /// </summary>
    float Pushed(int i, int way)
    {
        var one = shown[i];
        var y = one.Place.Y;
        for (var pass = 0; pass < Passes; pass++)
        {
            var hasMoved = false;
            for (var k = 0; k < i; k++)
            {
                var older = shown[k];
                if (!older.IsVisible || MathF.Abs(one.Place.X - older.Place.X) >= one.HalfWidth + older.HalfWidth)
                    continue;
                var (at, room) = (older.Place.Y + older.Push, one.HalfHeight + older.HalfHeight);
                // The small slack keeps rounding from finding an overlap with a number it was just
                // set exactly clear of.
                if (MathF.Abs(y - at) >= room - 0.01f)
                    continue;
                y = at + way * room;
                hasMoved = true;
            }
            if (!hasMoved)
                break;
        }
        return y;
    }
}
