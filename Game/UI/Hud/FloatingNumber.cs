/*
 * Holds one label with an optional icon and works out its size, path and fade. Begin clears the
 * last use; the caller then sets value or word, colour and jitter and calls Style, which lays out
 * text and icon. From then on Move runs once a frame until it returns false. Move only works out
 * Place, and PushTo writes the real position with the push added, so PushTo has to follow Move.
 */
namespace Harrowdeep.UI.Hud;

/// One number or word in the air; used again and again.
sealed class FloatingNumber
{
    public enum Kind
    {
        Dealt,
        Taken,
        Label,
    }

    const float Smallest = 60,
        Gap = 3,
        LabelSize = 38;
    /// <summary>
    /// Metres within which two numbers count as over the same ship when at least one of them
    /// follows none.
    /// </summary>
    const float SameShip = 25,
        Rise = 4,
        RiseMore = 3.2f; // metres
    const float SettleIn = 0.12f,
        SettleTime = 0.03f; // seconds

    public readonly Label Text;
    public readonly Image Icon;

    readonly Rect place;
    Vector3 world,
        offset;
    float life,
        size,
        scale = 1,
        width,
        pushSpeed;

    public FloatingNumber(SceneObject parent)
    {
        place = Rect.Make("Num", parent, new Vector2(400, 120));
        Text = Label.Make(place.Object, "", LoginChrome.Heading, 52, Colour.White, TextPlace.Middle, new Vector2(400, 100));
        Text.IsRich = false;
        Text.Shadow = new DropShadow(Colour.Black.Faded(0.55f), new Vector2(0, -5));
        Icon = Image.Make("Icon", place.Object, null, Colour.White, default);
        Icon.KeepsAspect = true;
    }

    public Kind What { get; private set; }
    public SceneObject? Follow { get; private set; }
    public bool IsActive { get; private set; }
    public bool IsVisible { get; private set; }

    /// It rises from a place above the picture.
    public bool IsFromBeyond { get; private set; }
    public bool IsPlated { get; set; }
    public float Value { get; set; }
    public float Age { get; set; }
    public Colour Colour { get; set; }
    public Vector2 Jitter { get; set; }

    /// Where it would stand alone, and how far it makes way for others.
    public Vector2 Place { get; private set; }
    public float Push { get; private set; }
    /// <summary>
    /// The room claimed grows with the opening swell but doesn't shrink while the scale dips below
    /// 1, so neighbours aren't drawn in and pushed out again.
    /// </summary>
    public float HalfWidth => Math.Max(1, scale) * (width / 2 + 10);
    public float HalfHeight => Math.Max(1, scale) * (size * 0.62f + 8);

    public void Begin(Kind what, Vector3 at, SceneObject? follow, float seconds)
    {
        What = what;
        Follow = follow;
        world = at;
        // Kept relative to the ship, so the number travels with her from the spot that was hit.
        offset = follow ? at - follow.Position : default;
        life = seconds;
        Age = Value = Push = pushSpeed = 0;
        IsPlated = false;
        IsActive = true;
        place.Object.Active = false; // until it has its place
        place.BringToFront();
    }

    /// Larger blows have larger numbers.
    public void Style()
    {
        // Grows with the logarithm: up to 10 gives 0, 100 gives (2 - 1) / 2.5 = 0.4, and about
        // 3160 or more gives 1. A blow of 100 is thus 52.8 high when dealt and 29.2 when taken.
        var share = Math.Clamp((MathF.Log10(Math.Max(Value, 1)) - 1) / 2.5f, 0, 1);
        size = What == Kind.Taken ? 26 + 8 * share : 40 + 32 * share;
        Text.Font = LoginChrome.Heading;
        Text.Write($"-{MathF.Round(Value):0}");
        LayOut();
    }

    public void Style(string word)
    {
        size = LabelSize;
        Text.Font = LoginChrome.Italic;
        Text.Text = word;
        LayOut();
    }

    void LayOut()
    {
        Text.FontSize = MathF.Round(size);
        var hasIcon = Icon.Sprite != null;
        Icon.Object.Active = hasIcon;
        var side = hasIcon ? Math.Max(1.1f * size, 30) : 0;
        Icon.Rect.Size = new Vector2(side, side);
        // Icon and text are centred as a pair. With text 80 wide and a side of 40, the icon spans
        // -63 to -23 and the text -17 to 63, which makes a width of 126 with 6 between them.
        Icon.Rect.Position = new Vector2(-Text.PreferredWidth / 2 - Gap, 0);
        Text.Rect.Position = new Vector2(hasIcon ? side / 2 + Gap : 0, 0);
        width = Math.Max(Smallest, Text.PreferredWidth + (hasIcon ? side + 2 * Gap : 0));
    }

    /// False at its end.
    public bool Move(Camera camera, Canvas canvas, float highest)
    {
        Age += Clock.UnscaledDelta;
        var t = Age / life;
        if (t >= 1)
        {
            IsActive = place.Object.Active = false;
            return false;
        }
        // Once the ship is gone `world` keeps its last value, and the number goes on rising where
        // she was.
        if (Follow)
            world = Follow.Position + offset;
        // The root makes it rise fast and then slow down: a quarter of its life covers half of the
        // 3.2 metres.
        var seen = camera.ToScreen(world + new Vector3(0, Rise + RiseMore * MathF.Sqrt(t), 0));
        IsVisible = place.Object.Active = seen.Z > 0;
        // Behind the camera it stays hidden but keeps ageing, and may come into view later.
        if (!IsVisible)
            return true;
        // Screen Y runs downwards, so below zero is above the picture. The point without the rise
        // is tested, or a number that merely climbs past the edge would count.
        IsFromBeyond = camera.ToScreen(world).Y < 0;
        // The jitter is reached in full after a third of the life, while a sideways drift adds
        // another 35 percent by the end: 60 units become 81.
        var at = canvas.Rect.FromScreen(new Vector2(seen.X, seen.Y)) + Jitter * Math.Min(3 * t, 1) + new Vector2(0.35f * t * Jitter.X, 0);
        Place = at with { Y = Math.Min(at.Y, highest) };
        // Drops from 1.9 to 0.92 in 0.16 s, then settles at 1 by 0.28 s.
        scale =
            Age < 0.16f ? 1.9f - 0.98f * (Age / 0.16f)
            : Age < 0.28f ? 0.92f + 0.08f * ((Age - 0.16f) / 0.12f)
            : 1;
        place.Scale = new Vector2(scale);
        var alpha = 1 - Math.Clamp((t - 0.62f) / 0.38f, 0, 1);
        Text.Colour = Colour.Lerp(Colour.White, Colour, Math.Min(1, Age / 0.18f)).Faded(alpha);
        Icon.Colour = Colour.White.Faded(alpha);
        return true;
    }

    /// Both are numbers, or both words, over the same ship.
    public bool IsOverSameShip(FloatingNumber other) =>
        (What == Kind.Label) == (other.What == Kind.Label)
        && (Follow && other.Follow ? Follow == other.Follow : Vector3.DistanceSquared(world, other.world) < SameShip * SameShip);

    /// <summary>
    /// Lasts until the next Move, which decides anew.
    /// </summary>
    public void Hide() => IsVisible = place.Object.Active = false;

    /// At once while it is new, then smoothly.
    public void PushTo(float wanted)
    {
        if (Age < SettleIn)
            (Push, pushSpeed) = (wanted, 0);
        else
        {
            var (omega, step) = (2 / SettleTime, Clock.UnscaledDelta);
            // An exact step of a critically damped spring, so long frames can't make it swing
            // wildly. At 60 frames a second, a number at rest 10 units off still has about 7 to go
            // after one frame.
            var decay = MathF.Exp(-omega * step);
            var (off, gain) = (Push - wanted, (pushSpeed + omega * (Push - wanted)) * step);
            Push = wanted + (off + gain) * decay;
            pushSpeed = (pushSpeed - omega * gain) * decay;
        }
        place.Position = Place + new Vector2(0, Push);
    }
}
