/*
 * Animates the mock HUD from the unscaled clock. The InterfacePages methods fill the public lists
 * while they build the HUD, and OnUpdate then computes every value from the time and the list
 * index. Nothing is carried from frame to frame, and the order in which elements were added
 * decides their phase and place.
 */
namespace Harrowdeep.Tools;

/// Keeps the HUD page busy as a battle would.
sealed class HudMotion : Component
{
    public readonly List<(Image Fill, Label Label)> Bars = [];
    public readonly List<((Image Fill, Label Label) Bar, int Most)> Counts = [];
    public readonly List<Label> Times = [],
        Numbers = [];
    public readonly List<Image> Sweeps = [];
    public readonly List<InterfacePages.Slot> Slots = [];
    public readonly List<Rect> Plates = [],
        Blips = [];
    public Label? Speed;
    public Rect? Strip;

    static readonly Vector2[] places =
    [
        new(0.52f, 0.86f),
        new(0.70f, 0.88f),
        new(0.36f, 0.62f),
        new(0.24f, 0.70f),
        new(0.80f, 0.45f),
        new(0.66f, 0.35f),
        new(0.30f, 0.40f),
        new(0.47f, 0.52f),
    ];

    protected override void OnUpdate()
    {
        var time = (float)Clock.Unscaled;
        // Swings between 0.15 and 0.95.
        for (var i = 0; i < Bars.Count; i++)
            Bars[i].Fill.Amount = 0.55f + 0.4f * MathF.Sin(time * 0.6f + i * 1.7f);
        // Runs after the bars because it reads their new amounts: 0.5 of 4000 gives "2000 / 4000".
        foreach (var (bar, most) in Counts)
            bar.Label.Write($"{(int)(bar.Fill.Amount * most)} / {most}");
        for (var i = 0; i < Times.Count; i++)
            Times[i].Write($"{(int)(60 - (time + i * 13) % 60)}s");
        for (var i = 0; i < Sweeps.Count; i++)
            Sweeps[i].Amount = (time / 60 + i * 0.21f) % 1;
        for (var i = 0; i < Slots.Count; i++)
        {
            // One slot in three cools down over 9 seconds, the rest stay at 0. At time 0, slot 1
            // has 9 - 2.3 = 6.7 left and shows "7"; below one second it shows tenths.
            var left = i % 3 == 1 ? 9 - (time + i * 2.3f) % 9 : 0;
            Slots[i].Sweep.Amount = left / 9;
            if (left <= 0)
                continue;
            if (left >= 1)
                Slots[i].Centre.Write($"{(int)MathF.Ceiling(left)}");
            else
                Slots[i].Centre.Write($"{left:0.0}");
        }
        if (Speed)
            Speed.Write($"{9 + MathF.Sin(time):0.0}");
        MoveAll(time);
    }

    void MoveAll(float time)
    {
        var screen = Object.Rect!.Extent;
        // Each plate needs its own entry in places, so there can be eight at most.
        for (var i = 0; i < Plates.Count; i++)
            Plates[i].Position = places[i] * screen + new Vector2(MathF.Sin(time * 0.4f + i), MathF.Cos(time * 0.3f + i)) * 14;
        // Three units per degree at 4 degrees a second; after 360 degrees the strip jumps back by
        // 1080 units to an identical stretch.
        if (Strip)
            Strip.Position = new Vector2(-3 * (time * 4 % 360), 0);
        for (var i = 0; i < Blips.Count; i++)
            Blips[i].Angle = time * 8 + i * 50;
        for (var i = 0; i < Numbers.Count; i++)
        {
            // A number lives about 2.2 seconds: it shrinks from 1.5 to 1 in the first tenth and
            // fades in the last third.
            var age = (time * 0.45f + i * 0.37f) % 1;
            Numbers[i].Rect.Position = new Vector2(0.42f + i * 0.06f, 0.45f + i % 3 * 0.12f) * screen + new Vector2(0, age * 90);
            Numbers[i].Rect.Scale = new Vector2(age < 0.1f ? 1.5f - age * 5 : 1);
            Numbers[i].Alpha = Math.Clamp((1 - age) * 3, 0, 1);
        }
    }
}
