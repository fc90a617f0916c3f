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
        var t = (float)(Clock.Time % 1000) + seed;
        Object.LocalRotation = rest * Turn.Euler(1.2f * MathF.Sin(0.7f * t), 0, 2.2f * MathF.Sin(0.9f * t + 1.3f));
    }
}
