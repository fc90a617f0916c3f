namespace Harrowdeep.Combat.Fx;

/// Builds effects in code, one aspect a call: a layer is made, then shaped.
public static class FxBuilder
{
    const float ToRadians = 0.017453292f;

    public static ParticleSystem Make(SceneObject parent, string name, Material? material, bool inWorld, Quaternion? turn = null)
    {
        var layer = new SceneObject(name, parent)
        {
            LocalRotation = turn ?? Quaternion.Identity,
            Layer = parent.Layer,
        }.Add<ParticleSystem>();
        layer.PlaysAtStart = false;
        layer.IsInWorld = inWorld;
        layer.Most = 200;
        layer.Material = material;
        return layer;
    }

    /// All at once, then nothing more.
    public static void Burst(ParticleSystem layer, int count, Between life, Between speed, Between size, Colour colour)
    {
        layer.Life = life;
        layer.StartSpeed = speed;
        layer.StartSize = size;
        layer.StartColour = colour;
        layer.StartTurn = (0, MathF.Tau);
        layer.Duration = Math.Max(0.1f, life.Max);
        layer.Bursts = [new ParticleBurst(0, count)];
    }

    public static void Shape(ParticleSystem layer, EmitterShape shape, float angle, float radius) =>
        layer.Emitter = Emitter.Default with { Shape = shape, Angle = angle, Radius = radius };

    /// Most of the change comes early.
    public static void SizeOverLife(ParticleSystem layer, float from, float to) =>
        layer.SizeOverLife = new Curve((0, from), (0.35f, from + 0.6f * (to - from)), (1, to));

    /// Half is what is left of it at half its life: smoke that grows must thin early, or it hangs.
    public static void FadeOut(ParticleSystem layer, Colour start, Colour end, float peak, float half = 0.7f) =>
        layer.ColourOverLife = Gradient.Of([(0, start), (1, end)], [(0, 0), (peak, 1), (0.55f, half), (1, 0)]);

    /// One of four pictures each.
    public static void Sheet(ParticleSystem layer) => (layer.Sheet, layer.Tiles) = ((2, 2), ParticleTiles.Random);

    public static void Gravity(ParticleSystem layer, float share) => layer.Gravity = share;

    public static void Drag(ParticleSystem layer, float dampen) => (layer.SpeedLimit, layer.Drag) = (0.5f, dampen);

    public static void Wind(ParticleSystem layer, Vector3 force) => layer.Force = force;

    public static void Noise(ParticleSystem layer, float strength, float frequency) =>
        (layer.Turbulence, layer.TurbulenceScale) = (strength, frequency);

    public static void Spin(ParticleSystem layer, float degreesPerSecond) =>
        layer.Spin = (-degreesPerSecond * ToRadians, degreesPerSecond * ToRadians);

    public static void Stretch(ParticleSystem layer, float bySpeed, float length) =>
        (layer.Facing, layer.SpeedStretch, layer.LengthStretch) = (ParticleFacing.Stretched, bySpeed, length);

    /// Flat on the water, in front of what else floats there.
    public static void Horizontal(ParticleSystem layer) => (layer.Facing, layer.SortingOffset) = (ParticleFacing.Flat, 10);

    /// Dark until the effect's player turns it on.
    public static Light FlashLight(SceneObject parent, Colour colour, float range)
    {
        var light = new SceneObject("FlashLight", parent).Add<Light>();
        light.Colour = colour;
        light.Range = range;
        light.Intensity = 0;
        light.CastsShadows = false;
        light.Enabled = false;
        return light;
    }

    /// Goes on until stopped; the caller sets how much.
    public static ParticleSystem Looping(
        SceneObject parent,
        string name,
        Material? material,
        Between life,
        Between speed,
        Between size,
        Colour colour
    )
    {
        var layer = Make(parent, name, material, inWorld: true);
        (layer.IsLooping, layer.Duration, layer.Most) = (true, 2, 400);
        layer.Life = life;
        layer.StartSpeed = speed;
        layer.StartSize = size;
        layer.StartColour = colour;
        layer.StartTurn = (0, MathF.Tau);
        layer.Play();
        return layer;
    }
}
