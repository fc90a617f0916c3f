using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World.Birds;

/// Gulls over harbours, islands and open sea, and two that keep the player's ship company. Now and then one calls.
public sealed partial class SeaBirds : Component
{
    const float Loudness = 0.32f, LongestStep = 0.05f, HeardFrom = 260;

    readonly List<Gull> gulls = [];
    GullModel model = null!;
    AudioClip[] calls = [];
    AudioSource voice = null!;
    double nextCall, nextLook;
    SceneObject? ship;

    protected override void OnUpdate()
    {
        var isOn = GameSettings.Birds;
        voice.Volume = isOn ? Loudness * GameSettings.AmbienceGain : 0;
        var (now, delta) = (Clock.Time, MathF.Min(Clock.Delta, LongestStep));
        if (isOn && !ship && now > nextLook) LookForShip(now);
        foreach (var gull in gulls)
        {
            // One without a ship hides itself, and comes from above when there is one again.
            if (gull.FollowOffset == null || !isOn) gull.Root.Active = isOn;
            if (isOn) gull.Fly(now, delta, ship);
        }
        if (isOn && now > nextCall) Call(now);
    }

    protected override void OnDestroy()
    {
        model.Destroy();
        foreach (var call in calls) call.Destroy();
    }

    /// The search walks through the whole scene: not in every frame, and only for gulls that would follow.
    void LookForShip(double now)
    {
        nextLook = now + 0.5;
        if (gulls.Exists(static gull => gull.FollowOffset != null)) ship = MapRuntime.LocalShip();
    }

    void Call(double now)
    {
        nextCall = now + Dice.Shared.Range(5f, 13);
        if (Camera.Main.OrNull() is not { } camera) return;
        var (best, nearest) = ((Gull?)null, HeardFrom * HeardFrom);
        foreach (var gull in gulls)
        {
            if (!gull.Root.Active) continue;
            var distance = Vector3.DistanceSquared(gull.Position, camera.Position) * Dice.Shared.Range(0.6f, 1.4f);
            if (distance < nearest) (best, nearest) = (gull, distance);
        }
        if (best == null) return;
        (voice.Position, voice.Pitch) = (best.Position, Dice.Shared.Range(0.9f, 1.12f));
        voice.PlayOnce(Dice.Shared.Pick(calls));
    }
}
