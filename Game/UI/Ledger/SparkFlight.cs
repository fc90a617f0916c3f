/*
 * Flies on unscaled time until its age reaches its life, then destroys its object. Start must come
 * before the first update, as a life of 0 ends it at once.
 */
namespace Harrowdeep.UI.Ledger;

/// A spark that flies off, slows, falls and goes out.
sealed class SparkFlight : Component
{
    Vector2 speed;
    float age,
        life;
    Graphic face = null!;

    public void Start(Vector2 speed, float life) => (this.speed, this.life, face) = (speed, life, Get<Graphic>()!);

    protected override void OnUpdate()
    {
        var dt = Clock.UnscaledDelta;
        age += dt;
        if (age >= life)
        {
            Object.Destroy();
            return;
        }
        var rect = Object.Rect!;
        rect.Position += speed * dt;
        // The floor at 0 keeps a frame longer than 1/3 s from reversing the flight.
        speed *= Math.Max(0, 1 - 3 * dt);
        speed.Y -= 300 * dt;
        rect.Angle = 360 * age;
        face.Alpha = 1 - age / life;
    }
}
