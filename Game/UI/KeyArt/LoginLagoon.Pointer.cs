using Harrowdeep.Combat.Fx;

namespace Harrowdeep.UI.KeyArt;

/// The water answers the pointer with rings, and the view leans after it.
public sealed partial class LoginLagoon
{
    const int Rings = 8;

    /// White water hardly stands out from the light ground: it takes more of it than at sea.
    const float BrightWater = 1.7f;
    const float TrailEvery = 0.18f,
        TrailStepSquared = 2.5f;

    static readonly Property ripples = "_LagoonRipples";

    readonly Vector4[] rings = new Vector4[Rings];
    int nextRing;
    double nextAmbient,
        lastTrail;
    Vector3 lastCursor,
        cursorHit;
    bool isCursorOnWater;
    Vector2 parallaxGoal;

    /// Where the pointer lies on the screen, from -1 to 1 each way, followed lazily.
    public Vector2 Parallax { get; private set; }

    public void AddRipple(Vector3 at, float strength)
    {
        rings[nextRing] = new Vector4(at.X, at.Z, ShaderTime.Now, strength);
        nextRing = (nextRing + 1) % Rings;
    }

    public void Splash(Vector3 at, float scale)
    {
        if (NavalFx.Available)
            NavalFx.Ensure().SplashAt(at, scale * BrightWater);
    }

    void FollowPointer(double now)
    {
        isCursorOnWater = false;
        var (pointer, at, isPressed) = Pointer();
        if (at.X < 0 || !camera)
            return;
        parallaxGoal = new Vector2(2 * at.X / Screen.Width - 1, 1 - 2 * at.Y / Screen.Height);
        var (from, along) = camera.Ray(at);
        if (along.Y >= -0.01f || Interface.IsOver(pointer))
            return;
        isCursorOnWater = true;
        cursorHit = from - along * (from.Y / along.Y);
        if (Vector3.DistanceSquared(cursorHit, lastCursor) > TrailStepSquared && now - lastTrail > TrailEvery)
        {
            AddRipple(cursorHit, 0.22f);
            (lastTrail, lastCursor) = (now, cursorHit);
        }
        if (!isPressed)
            return;
        AddRipple(cursorHit, 1);
        Splash(cursorHit, 0.55f);
        Scatter(cursorHit, 15, 10);
    }

    /// The finger that came first, or else the mouse.
    static (int Id, Vector2 At, bool IsPressed) Pointer() =>
        Input.Touches is [var first, ..]
            ? (first.Id, first.Position, first.WasPressed)
            : (InputEvent.Mouse, Input.MousePosition, Input.WasMousePressed(InputEvent.LeftButton));

    void Ripple(double now)
    {
        if (now < nextAmbient)
            return;
        nextAmbient = now + Dice.Shared.Range(0.8f, 2.2f);
        AddRipple(new Vector3(Dice.Shared.Range(-40f, 40), 0, Dice.Shared.Range(-15f, 90)), Dice.Shared.Range(0.15f, 0.35f));
    }
}
