namespace Harrowdeep.Combat.Fx;

/// How long an effect of one moment lasts, and the flash that goes with it: its colour, reach, strength, seconds, and the share that
/// goes round corners.
readonly record struct FxMoment(
    string Effect,
    float Seconds,
    Colour Light = default,
    float Range = 0,
    float Peak = 0,
    float Fade = 0,
    float Spill = 0.35f
);

/// Plays effects of one moment by their name. Each is built once and used again when it is over; whatever belongs to a ship is hidden with her.
sealed class FxRigs(SceneObject home, string prefix, FxMoment[] moments, Func<string, SceneObject, IEnumerable<ParticleSystem>> build)
{
    sealed class Rig(SceneObject root, ParticleSystem[] layers, Light? light, in FxMoment moment)
    {
        public readonly SceneObject Root = root;
        public readonly ParticleSystem[] Layers = layers;
        public readonly Light? Light = light;
        public readonly FxMoment Moment = moment;
        public double Since;
    }

    readonly Dictionary<string, Queue<Rig>> idle = [];
    readonly List<Rig> playing = [];

    /// Nothing is shown for a name without a row.
    public void Play(string effect, Vector3 at, Quaternion turn, float scale, SceneObject? owner = null)
    {
        if (!idle.TryGetValue(effect, out var waiting))
            idle[effect] = waiting = new();
        if (!waiting.TryDequeue(out var rig) && (rig = Build(effect)) == null)
            return;
        rig.Root.BelongsTo = owner;
        rig.Root.Position = at;
        rig.Root.Rotation = turn;
        rig.Root.LocalScale = new Vector3(scale);
        rig.Root.Active = true;
        foreach (var layer in rig.Layers)
        {
            layer.Clear();
            layer.Play();
        }
        if (rig.Light)
        {
            rig.Light.Enabled = true;
            rig.Light.Intensity = rig.Moment.Peak;
        }
        rig.Since = Clock.Time;
        playing.Add(rig);
    }

    Rig? Build(string effect)
    {
        var row = Array.Find(moments, row => row.Effect == effect);
        if (row.Effect == null)
            return null;
        var root = new SceneObject(prefix + effect, home);
        var light = row.Peak > 0 ? FxBuilder.FlashLight(root, row.Light, row.Range) : null;
        if (light)
            light.Spill = row.Spill;
        return new Rig(root, [.. build(effect, root)], light, row);
    }

    /// Every frame.
    public void Update()
    {
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var rig = playing[i];
            var age = (float)(Clock.Time - rig.Since);
            if (rig.Light)
            {
                var left = Math.Clamp(1 - age / rig.Moment.Fade, 0, 1);
                rig.Light.Intensity = rig.Moment.Peak * left * left;
                rig.Light.Enabled = left > 0;
            }
            if (age < rig.Moment.Seconds)
                continue;
            rig.Root.Active = false;
            rig.Root.BelongsTo = null;
            playing.RemoveAt(i);
            idle[rig.Moment.Effect].Enqueue(rig);
        }
    }
}
