namespace Harrowdeep.Ships;

/// Fills a ship's sails as it gathers speed. The cloth is bent by its shader; this tells it how full it is, and each ship its own time.
[Order(100)]
public sealed class SailWind : Component
{
    const float SpeedEase = 2,
        FillEase = 1.5f; // a second
    const float Becalmed = 0.55f,
        FromSpeed = 0.6f;

    static readonly Property fill = "_Fill",
        phase = "_Phase";

    public float fullSpeed = 9;

    Renderer[] cloth = [];
    Vector3 lastPlace;
    float speed;

    /// How full the sails are: 0.55 becalmed, 1.15 at full speed.
    public float Fill { get; private set; } = 0.7f;

    protected override void OnStart()
    {
        if (!App.Headless)
            cloth =
            [
                .. Object.AllBelow<Renderer>(withInactive: true).Where(static part => part.Materials.Any(static m => m && m.Has(fill))),
            ];
        Enabled = cloth.Length > 0;
        lastPlace = Position;
        var own = Random.Shared.NextSingle() * MathF.Tau;
        foreach (var part in cloth)
            part.OwnBlock.Set(phase, own);
    }

    protected override void OnLateUpdate()
    {
        var time = Math.Max(Clock.Delta, 1e-4f);
        var measured = Vector3.Distance(Position, lastPlace) / time;
        lastPlace = Position;
        speed += (measured - speed) * (1 - MathF.Exp(-SpeedEase * time));
        var wanted = Becalmed + FromSpeed * Math.Clamp(speed / fullSpeed, 0, 1);
        Fill += (wanted - Fill) * (1 - MathF.Exp(-FillEase * time));
        foreach (var part in cloth)
            part.OwnBlock.Set(fill, Fill);
    }
}
