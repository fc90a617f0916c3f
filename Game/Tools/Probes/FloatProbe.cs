using Harrowdeep.World;

namespace Harrowdeep.Tools.Probes;

/// Whether the ship floats on the water that is drawn here, at rest and under way, far from any shore.
public sealed class FloatProbe : Probe
{
    const float HalfLength = 8,
        MostApart = 0.05f;
    const double Rest = 6,
        Voyage = 8,
        Patience = 60;
    const int LeastFrames = 40;

    static readonly Vector3 openWater = new(380, 0.3f, 120);

    readonly List<float> apart = [];

    protected override IEnumerator<Wait> Play()
    {
        Motor.DevTeleport(openWater, Turn.Along(Vector3.UnitX));
        yield return Wait.ForReal(4);
        yield return Wait.For(Watch("at rest", Rest));
        Motor.SailTo(openWater + new Vector3(-150, 0, 60));
        yield return Wait.ForReal(1);
        yield return Wait.For(Watch("under way", Voyage));
        yield return Wait.For(Snap("float"));
        Finish();
    }

    IEnumerator<Wait> Watch(string how, double seconds)
    {
        apart.Clear();
        var since = Clock.Unscaled;
        // Few frames tell nothing: a machine that stands still for a moment shows late poses.
        while (Clock.Unscaled < since + (apart.Count < LeastFrames ? Patience : seconds))
        {
            yield return Wait.EndOfFrame;
            apart.Add(MathF.Abs(Ship.Position.Y - Carrying(Ship)));
        }
        apart.Sort();
        // One frame in twenty may be late.
        var most = apart[apart.Count * 95 / 100];
        Note($"{how}: {most * 100:0.0} cm apart, {apart[^1] * 100:0.0} at worst, in {apart.Count} frames");
        Require(most < MostApart);
    }

    /// The height at which the drawn water holds a ship.
    static float Carrying(SceneObject ship)
    {
        var ahead = Vector3.Normalize(Flat(ship.Forward)) * HalfLength;
        return 0.25f * (Drawn(ship.Position + ahead) + Drawn(ship.Position - ahead)) + 0.5f * Drawn(ship.Position);
    }

    /// From the numbers that the water's shader has just used.
    static float Drawn(Vector3 at)
    {
        var (look, phases, sum) = (Globals.Vector("_QV_OceanWave"), Globals.Vector("_OceanPhases"), 0f);
        for (var i = 0; i < OceanWaves.Components.Length; i++)
        {
            var (way, frequency, _, weight) = OceanWaves.Components[i];
            var phase = i < 4 ? phases[i] : Globals.Float("_OceanPhase5");
            sum += weight * MathF.Sin(Vector2.Dot(way, new(at.X, at.Z)) * frequency * look.Y + phase);
        }
        return sum * look.X * ShoreCalm.At(at.X, at.Z);
    }
}
