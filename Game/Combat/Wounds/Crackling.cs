using Harrowdeep.UI.Settings;

namespace Harrowdeep.Combat.Wounds;

/// What is heard of a fire, every time it is lit.
public sealed class Crackling : Component
{
    const float Loudness = 0.35f;

    /// The ear is the camera: only who looks closely hears it.
    const float Near = 40,
        Far = 110;

    AudioSource source = null!;

    protected override void OnCreate()
    {
        source = Object.Add<AudioSource>();
        (source.Clip, source.IsLooping, source.PlaysAtStart) = (GameRes.Load<AudioClip>("Audio/ShipFire"), true, false);
        (source.Spatial, source.Near, source.Far) = (1, Near, Far);
        // Fires that were lit together must not crack together.
        source.Pitch = float.Lerp(0.9f, 1.1f, Random.Shared.NextSingle());
    }

    protected override void OnUpdate()
    {
        source.Volume = Loudness * GameSettings.EffectsGain;
        // Loops keep their voices, and cannons need some.
        if (!source.IsInEarshot)
            source.Stop();
        else if (!source.IsPlaying)
            source.Play();
    }
}
