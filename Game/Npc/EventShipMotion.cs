/*
 * Swings the model about its rest turn with two sines of different speeds, starting from that turn
 * each frame so the rocking never adds up.
 */
namespace Harrowdeep.Npc;

/// Rocks the model of an event's ship.
[Order(600)]
public sealed class EventShipMotion : Component
{
    readonly float seed = Random.Shared.NextSingle() * 10;
    Quaternion rest;

    protected override void OnStart() => rest = Object.LocalRotation;

    protected override void OnLateUpdate()
    {
        var t = Clock.Time + seed;
        Object.LocalRotation = rest * Turn.Euler(1.2f * (float)Math.Sin(0.7 * t), 0, 2.2f * (float)Math.Sin(0.9 * t + 1.3));
    }
}
