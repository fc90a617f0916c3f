/*
 * Builds the scenes of two wide pictures and has them written as WebP. All pairs each picture's
 * name with the method that sets up its Vista. Market needs just a light, an eye and an island,
 * while Drydock also models its own dock: Basin, Cradle and Quayside fill one MeshMaker, measured
 * from the same constants, and it has to be finished after the last of them. The stage for the
 * hull stands at the origin, and both eyes look roughly towards +Z, with +X to the right.
 */
using SkiaSharp;

namespace Harrowdeep.Content;

/// Our own harbour behind whole windows: the market on its quay, and the emptied dock in which the hulls turn.
static class HarbourPictures
{
    // csharpier-ignore
    public static readonly Album All = new(3840, 2160,
        ("HudV3/shop_market",      Market),
        ("HudV3/shipyard_drydock", Drydock));

    static readonly Skin stone = new(0xa89a84, Surface.Stone, 0.1f),
        slab = new(0x9c917e, Surface.Land, 0.22f);
    static readonly Skin timber = new(0x8a623c, Surface.Planks, 0.12f),
        beam = new(0x6b4a2c, Surface.Planks, 0.1f),
        iron = new(0x2c3038, Gloss: 0.5f);

    /// On the dock's floor: two talk about the work, the others carry and hammer.
    static readonly (float X, float Z, float Yaw, int Who, int Doing)[] gang =
    [
        (-12.6f, 12.6f, 128, 0, 2),
        (-11.2f, 11.8f, 232, 2, 0),
        (-9.6f, 16.4f, 150, 1, 1),
        (-7.4f, 13.6f, 205, 3, 3),
        (9.8f, 13.2f, 160, 4, 4),
    ];

    [Step("harbour pictures", Outlines.Package)]
    static void Make(Output output) => All.Make(output, SKEncodedImageFormat.Webp);

    /// <summary>
    /// The direction may have any length but zero, as it is normalised here. Both callers give
    /// negative X and Z, so the sun stands behind the viewer on the left and lights the sides that
    /// face the eye. Market's (-0.75, 0.62, -0.5) has length 1.09, which puts the sun about 35
    /// degrees high.
    /// </summary>
    static Weather Afternoon(Vector3 towardsSun) =>
        new()
        {
            TowardsSun = Vector3.Normalize(towardsSun),
            Sun = new(2.2f, 1.62f, 1.02f),
            Halo = new(0.7f, 0.42f, 0.2f),
            Haze = 0.0011f,
            Zenith = new(0.06f, 0.17f, 0.40f),
            Horizon = new(0.50f, 0.50f, 0.56f),
            Ground = new(0.06f, 0.08f, 0.10f),
            CloudLight = new(1.15f, 0.92f, 0.76f),
            CloudShade = new(0.36f, 0.36f, 0.48f),
            Cloudiness = 0.5f,
            CloudTurn = 1.3f,
            Deep = new(0.008f, 0.055f, 0.075f),
            Shallow = new(0.03f, 0.20f, 0.20f),
            Roughness = 0.07f,
            FarLand = 0.10f,
            FarLandColour = new(0.20f, 0.24f, 0.32f),
        };

    /// From the water: stalls along the quay, and the town on its hill behind them.
    static Vista Market(int width, int height)
    {
        var vista = new Vista(Afternoon(new(-0.75f, 0.62f, -0.5f)), new(-3, 7.5f, -25), new(-5, 6.3f, 3), 46, width, height)
        {
            Reach = 70,
            Middle = new(0, 0, 8),
            Exposure = 0.95f,
        };
        vista.Island(new("Harbour", 6, 92, 150, 40, 3) { Harbour = new(0, 0) }, "green");
        return vista;
    }

    /// Stone steps round an empty floor, a gate that holds back the sea, and the town beyond it. The place where hulls stand is
    /// free, a third from the left.
    static Vista Drydock(int width, int height)
    {
        // As high over the floor and as far from the middle as the hull's own camera, which looks past the middle of this picture.
        var vista = new Vista(Afternoon(new(-0.62f, 0.66f, -0.42f)), new(0, 14, -41.5f), new(7.1f, 5.2f, 0), 32, width, height)
        {
            Reach = 60,
            Middle = new(4, 0, 10),
            Exposure = 0.8f,
        };
        var made = new MeshMaker();
        Basin(made);
        Cradle(made);
        Quayside(made);
        vista.Add(made.Finish("Dock"));
        vista.Island(new("Harbour", 58, 262, 185, 46, 3) { Harbour = new(10, 130) }, "green");
        vista.Ship("elite_3", new(-21, 0, 92), 70, 0, 0);
        vista.Ship("elite_9", new(44, 0, 104), -60, 0, 0);
        return vista;
    }

    /// <summary>
    /// Floor, steps, gate and quays share these measures. Half is half the floor's width; each
    /// course lies Step further out and Rise higher than the one below; Near and Gate are the ends
    /// along Z, 66 apart, which makes eleven blocks of 6.
    /// </summary>
    const float Half = 16,
        Step = 1.25f,
        Rise = 1.2f,
        Gate = 36,
        Near = -30;
    const int Steps = 5;
    /// <summary>
    /// Top comes to 0.2 + 5 * 1.2 = 6.2, the height at which lamps, goods and cranes stand.
    /// </summary>
    const float Floor = 0.2f,
        Top = Floor + Steps * Rise;

    static void Basin(MeshMaker made)
    {
        // Box takes a middle and half sizes. This dark bed ends at 0.15 and the slabs over it at
        // 0.22, so it shows as their joints: slabs 3.94 wide, laid every 4, leave 0.06 between
        // them.
        made.Box(new(0, 0.05f, (Near + Gate) / 2), new(Half, 0.1f, (Gate - Near) / 2), slab.Tinted(0.45f));
        for (var x = -Half; x < Half; x += 4)
        for (var z = Near; z < Gate; z += 4)
            made.Box(new(x + 2, Floor - 0.1f, z + 2), new(1.97f, 0.12f, 1.97f), slab.Tinted(0.72f + 0.22f * Noise.Chance((int)x, (int)z)));
        foreach (var side in new[] { -1, 1 })
            for (var i = 0; i < Steps; i++)
            for (var z = Near; z < Gate; z += 6)
            {
                // The block's middle lies 8 beyond its face, so it is 16 deep and runs on under
                // the next course: no gap opens behind the steps. For i = 2 the face stands at
                // 18.5 and the block reaches from 2.6 to 3.8 high.
                var inner = Half + i * Step;
                made.Box(
                    new(side * (inner + 8), Floor + (i + 0.5f) * Rise, z + 3),
                    new(8, Rise / 2, 2.96f),
                    stone.Tinted(0.66f + 0.07f * i + 0.12f * Noise.Chance(i, (int)z, side))
                );
            }
        // The gate: heavy timbers between stone piers, wet at their feet.
        for (var i = 0; i < 6; i++)
            made.Box(new(0, Floor + (i + 0.5f) * 1.02f, Gate + 0.6f), new(Half + 5, 0.48f, 0.6f), timber.Tinted(0.55f + 0.09f * i));
        // Seven uprights, the last at 15.98. A step of 5.34 would overshoot Half and lose that
        // one.
        for (var x = -Half; x <= Half; x += 5.33f)
            made.Box(new(x, Floor + 3.1f, Gate - 0.3f), new(0.42f, 3.3f, 0.4f), beam.Tinted(0.9f));
        made.Box(new(0, Top + 0.5f, Gate + 0.6f), new(Half + 5, 0.16f, 1.3f), timber);
        for (var x = -Half - 3; x <= Half + 3; x += 3.8f)
            made.Bar(new(x, Top + 0.5f, Gate - 0.5f), new(x, Top + 1.6f, Gate - 0.5f), 0.08f, 0.08f, 5, iron, false);
        made.Rope(new(-Half - 3, Top + 1.5f, Gate - 0.5f), new(Half + 3, Top + 1.5f, Gate - 0.5f), 0.05f);
    }

    /// A round stage of planks with blocks on it: however she turns, she stands on them.
    static void Cradle(MeshMaker made)
    {
        made.Bar(new(0, Floor, 0), new(0, Floor + 0.35f, 0), 8.4f, 8.4f, 48, stone.Tinted(0.8f));
        made.Bar(new(0, Floor + 0.3f, 0), new(0, Floor + 0.62f, 0), 7.7f, 7.7f, 48, timber.Tinted(0.8f));
        for (var i = 0; i < 24; i++)
        {
            // Each block is turned by the angle at which it stands, in radians, so its long side
            // points away from the middle. It reaches from 5.2 - 2.4 = 2.8 out to 7.6 and stays
            // within the planks' 7.7.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 24);
            var wood = beam.Tinted(0.9f + 0.2f * (i % 2));
            made.Box(new(sin * 5.2f, Floor + 0.66f, cos * 5.2f), new(0.26f, 0.08f, 2.4f), wood, i * MathF.Tau / 24);
        }
        for (var i = -2; i <= 2; i++)
            made.Box(new(i * 1.3f, Floor + 0.95f, 0), new(0.42f, 0.4f, 1), beam.Tinted(1.1f));
    }

    static void Quayside(MeshMaker made)
    {
        foreach (var side in new[] { -1, 1 })
        {
            // One Step behind the face of the topmost course: 16 + 5 * 1.25 = 22.25, where that
            // face is at 21.
            var edge = Half + Steps * Step;
            for (var z = Near; z < Gate + 4; z += 5)
            for (var x = 0; x < 8; x++)
                made.Box(
                    new(side * (edge + 2.5f + x * 5), Top - 0.1f, z + 2.5f),
                    new(2.47f, 0.16f, 2.47f),
                    stone.Tinted(0.92f + 0.14f * Noise.Chance(x, (int)z, side + 2))
                );
            for (var z = -20f; z < Gate; z += 11)
                Lamp(made, new(side * (edge + 0.8f), Top, z));
            for (var i = 0; i < 9; i++)
            {
                // Nine heaps on each side, 5.4 apart, with the three kinds taking turns. The
                // worker beside each stands 2.2 nearer to the dock, and his numbers are shifted by
                // the side, so the two quays don't show the same row of people.
                var at = new Vector3(side * (edge + 3 + 9 * Noise.Chance(i, 41, side)), Top, -14 + i * 5.4f);
                Goods(made, at, i % 3);
                Shipwrights.Stand(
                    made,
                    at + new Vector3(-side * 2.2f, 0, 1.7f),
                    180 + 95 * (Noise.Chance(i, 43, side) - 0.5f),
                    i + side + 1,
                    i * 2
                );
            }
            Crane(made, new(side * (edge + 3.5f), Top, side < 0 ? 24 : 16), -side);
        }
        foreach (var (x, z, yaw, who, doing) in gang)
            Shipwrights.Stand(made, new(x, Floor, z), yaw, who, doing);
        for (var i = 0; i < 3; i++)
            Cask(made, new(12.4f + i * 1.1f, Floor, 12));
    }

    /// Planks, casks or crates.
    static void Goods(MeshMaker made, Vector3 at, int kind)
    {
        // The kind is part of each loop's condition, so one loop runs at the most. Whole-number
        // division makes the layers: plank 4 lies in column 1 of the second layer, and crate 2
        // sits 1.1 up, just one crate's height above crate 0.
        for (var i = 0; i < 6 && kind == 0; i++)
            made.Box(at + new Vector3(i % 3 * 0.6f, 0.2f + i / 3 * 0.4f, 0), new(0.26f, 0.18f, 3), timber.Tinted(1.1f + 0.1f * (i % 2)));
        for (var i = 0; i < 4 && kind == 1; i++)
            Cask(made, at + new Vector3(i * 1.05f, 0, i % 2 * 0.8f));
        for (var i = 0; i < 3 && kind == 2; i++)
            made.Box(at + new Vector3(i % 2 * 1.3f, 0.55f + i / 2 * 1.1f, 0), new(0.55f), timber.Tinted(1.2f - 0.15f * i), 0.2f * i);
    }

    static void Cask(MeshMaker made, Vector3 foot) => made.Bar(foot, foot + new Vector3(0, 1.2f, 0), 0.48f, 0.48f, 9, timber.Tinted(0.78f));

    static void Lamp(MeshMaker made, Vector3 foot)
    {
        made.Bar(foot, foot + new Vector3(0, 3, 0), 0.1f, 0.1f, 6, iron, false);
        made.Box(foot + new Vector3(0, 3.3f, 0), new(0.26f, 0.36f, 0.26f), new Skin(0xffd890, Surface.Glass, 0.4f, 1));
    }

    /// A mast with a boom over the dock, and a hook on its rope.
    static void Crane(MeshMaker made, Vector3 foot, float way)
    {
        made.Box(foot + new Vector3(0, 0.6f, 0), new(1.5f, 0.6f, 1.5f), beam);
        made.Bar(foot, foot + new Vector3(0, 10, 0), 0.42f, 0.32f, 8, beam);
        // The way is 1 or -1, against the side of the quay: from x = -25.75 on the left the tip
        // comes to -17.75. The load is 1.2 high with its middle 5.6 below the tip, so its top
        // meets the rope's end at 5.
        var tip = foot + new Vector3(way * 8, 11.5f, -1);
        made.Bar(foot + new Vector3(0, 4, 0), tip, 0.3f, 0.2f, 7, beam);
        made.Rope(foot + new Vector3(0, 10, 0), tip, 0.06f);
        made.Rope(tip, tip - new Vector3(0, 5, 0), 0.06f);
        made.Box(tip - new Vector3(0, 5.6f, 0), new(0.9f, 0.6f, 0.9f), timber.Tinted(1.15f));
    }
}
