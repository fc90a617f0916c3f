namespace Harrowdeep.Ships;

/// A ship that the sea sends out or calls home comes into sight and goes out of it within a second, not from one frame to the next.
[Order(900)] // after her model and her foam
public sealed class ShipFade : Component
{
    const float Seconds = 1;
    const int FoamWithin = 4; // frames after the ship herself

    static readonly Property gone = "_Gone";

    readonly List<MeshRenderer> parts = [];
    int frames;
    Vector3 drift; // metres a second
    bool isLeaving;
    float since;

    /// She has just come, or come back.
    public static void Appear(SceneObject ship)
    {
        if (App.Headless)
            return;
        var fade = ship.GetOrAdd<ShipFade>();
        (fade.since, fade.frames, fade.Enabled) = (0, 0, true);
        fade.Show();
    }

    /// She is about to be taken away. Her likeness sails on for a moment.
    public static void Vanish(SceneObject ship)
    {
        if (App.Headless || ship.IsHidden)
            return;
        var likeness = new SceneObject("Leaving_" + ship.Name) { Position = ship.Position };
        foreach (var part in PartsOf(ship))
            if (part is { Enabled: true, IsForcedOff: false })
                part.CopyTo(likeness);
        var fade = likeness.Add<ShipFade>();
        fade.isLeaving = true;
        fade.drift = ship.Forward * (ship.GetBelow<ShipLifeMotion>()?.Speed ?? 0);
    }

    protected override void OnLateUpdate()
    {
        since = Math.Min(Seconds, since + Clock.Delta);
        if (isLeaving)
            Position += drift * Clock.Delta;
        Show();
        if (since < Seconds)
            return;
        Enabled = false;
        if (isLeaving)
            Object.Destroy();
    }

    void Show()
    {
        if (frames++ < FoamWithin)
        {
            parts.Clear();
            parts.AddRange(PartsOf(Object));
        }
        foreach (var part in parts)
            if (part)
                part.OwnBlock.Set(gone, isLeaving ? since / Seconds : 1 - since / Seconds);
    }

    /// Also what is hidden just now: it may show again before she has come.
    static IEnumerable<MeshRenderer> PartsOf(SceneObject ship) =>
        ship.AllBelow<MeshRenderer>().Where(static part => part.Mesh && part.Materials.Any(static m => m && m.Has(gone)));
}
