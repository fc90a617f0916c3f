/*
 * Sets up four scenes at sea and has them written as PNG. Each name in All goes with a method that
 * builds a fresh Vista in two stages: first weather, eye and settings, then the ships, land and
 * effects that are added before it is returned. The methods share no state, so one picture can
 * change without the rest. The eyes stand at negative Z and look towards +Z, so a greater Z is
 * farther off and a greater X further right.
 */
using SkiaSharp;

namespace Harrowdeep.Content;

/// The four pictures of the opening: night, dawn, battle, and the horizon behind the title.
static class IntroPictures
{
    // csharpier-ignore
    public static readonly Album All = new(1920, 1080,
        ("Intro/T_Intro_01_night",   Night),
        ("Intro/T_Intro_02_dawn",    Dawn),
        ("Intro/T_Intro_03_battle",  Battle),
        ("Intro/T_Intro_04_horizon", Horizon));

    [Step("intro pictures")]
    static void Make(Output output) => All.Make(output, SKEncodedImageFormat.Png);

    /// A harbour asleep. One ship lies ready under the moon, her lanterns lit.
    static Vista Night(int width, int height)
    {
        // The moon takes the sun's place and gives its light through the same TowardsSun and Sun,
        // with IsMoon set. It is weak and blue, 0.30 red to 0.56 blue, where Dawn's sun has 2.6 to
        // 0.52.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Weather.Toward(9, 15),
                Sun = new(0.30f, 0.39f, 0.56f),
                IsMoon = true,
                DiscSize = 0.052f,
                Stars = 0.9f,
                Zenith = new(0.006f, 0.016f, 0.048f),
                Horizon = new(0.035f, 0.085f, 0.150f),
                Ground = new(0.004f, 0.010f, 0.018f),
                Halo = new(0.10f, 0.15f, 0.22f),
                HaloWidth = 6,
                Haze = 0.0011f,
                CloudLight = new(0.20f, 0.27f, 0.38f),
                CloudShade = new(0.020f, 0.034f, 0.062f),
                Cloudiness = 0.42f,
                CloudTurn = 2.2f,
                Deep = new(0.001f, 0.006f, 0.013f),
                Shallow = new(0.002f, 0.018f, 0.030f),
                Roughness = 0.07f,
            },
            new(0, 4.2f, -46),
            new(1, 9.5f, 20),
            42,
            width,
            height
        )
        {
            Lamps = (new(1.15f, 0.56f, 0.19f), 15),
            LampStrength = 3.4f,
            Exposure = 1.25f,
            Reach = 260,
            Middle = new(60, 0, 120),
        };
        vista.Ship("elite_19", new(-7, 0, 0), 58, 0, 0);
        vista.Ship("elite_3", new(46, 0, 70), -70, 0, 0);
        // Harbour lies 48 and 132 short of the island's first two numbers, the same as in Drydock.
        // Whoever moves the island has to shift both pairs by the same amount, or the harbour
        // changes its place on the land.
        vista.Island(new("Harbour", 190, 330, 185, 46, 3) { Harbour = new(142, 198) }, "palms");
        return vista;
    }

    /// The free fleets set sail into the morning.
    static Vista Dawn(int width, int height)
    {
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Weather.Toward(16, 6),
                Sun = new(2.6f, 1.30f, 0.52f),
                DiscSize = 0.022f,
                Zenith = new(0.10f, 0.20f, 0.42f),
                Horizon = new(0.86f, 0.52f, 0.36f),
                Ground = new(0.05f, 0.06f, 0.09f),
                Halo = new(1.5f, 0.72f, 0.24f),
                HaloWidth = 3,
                Haze = 0.0013f,
                CloudLight = new(1.35f, 0.78f, 0.48f),
                CloudShade = new(0.28f, 0.24f, 0.34f),
                Cloudiness = 0.55f,
                CloudTurn = 0.7f,
                Deep = new(0.010f, 0.040f, 0.070f),
                Shallow = new(0.05f, 0.12f, 0.13f),
                Roughness = 0.10f,
                FarLand = 0.14f,
                FarLandColour = new(0.20f, 0.17f, 0.24f),
            },
            new(0, 7, -52),
            new(2, 8, 30),
            40,
            width,
            height
        )
        {
            // A circle of 170 round Middle takes in the whole fleet: its farthest ship, elite_7,
            // lies 114 from there.
            Reach = 170,
            Middle = new(0, 0, 60),
        };
        // The ships stand from 46 to 222 before the eye, so the last is seen at about a fifth of
        // the first one's scale. Their headings keep within 18 to 24, which lets them sail as one
        // fleet.
        vista.Ship("elite_24", new(-15, 0, -6), 24, 4);
        vista.Ship("elite_14", new(18, 0, 22), 20, 3);
        vista.Ship("elite_9", new(-34, 0, 46), 22, 4);
        vista.Ship("elite_17", new(52, 0, 74), 18, 3);
        vista.Ship("elite_5", new(4, 0, 92), 20, 5);
        vista.Ship("elite_12", new(-62, 0, 128), 21, 3);
        vista.Ship("elite_7", new(30, 0, 170), 20, 3);
        return vista;
    }

    /// Raiders pour fire into a captain, and something older has smelled the blood.
    static Vista Battle(int width, int height)
    {
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Weather.Toward(-42, 10),
                Sun = new(1.9f, 0.80f, 0.36f),
                DiscSize = 0.02f,
                Zenith = new(0.030f, 0.050f, 0.085f),
                Horizon = new(0.17f, 0.125f, 0.125f),
                Ground = new(0.02f, 0.03f, 0.04f),
                Halo = new(0.9f, 0.36f, 0.13f),
                HaloWidth = 4,
                Haze = 0.0012f,
                CloudLight = new(0.30f, 0.20f, 0.18f),
                CloudShade = new(0.030f, 0.038f, 0.060f),
                Cloudiness = 1.2f,
                CloudTurn = 1.9f,
                Deep = new(0.005f, 0.026f, 0.036f),
                Shallow = new(0.02f, 0.085f, 0.085f),
                Roughness = 0.15f,
                Horses = 0.6f,
            },
            new(0, 7.5f, -46),
            new(1, 8.5f, 20),
            42,
            width,
            height
        )
        {
            Reach = 130,
            Middle = new(0, 0, 20),
            LampStrength = 2.5f,
            Exposure = 1.1f,
        };
        // Blows from the raider towards the captain, a little up and towards the viewer. Gunfire
        // and burning ship get the same wind, so that their smoke agrees.
        var wind = new Vector3(2.2f, 0.9f, -0.4f);
        var raider = vista.Ship("elite_blacksails", new(-19, 0, 10), 80, 5);
        // Ship returns the guns it has placed, so the raider has to be added first. Only guns that
        // point towards -Z fire, the side on which the eye stands.
        vista.Fire([.. raider.Where(static gun => gun.Along.Z < 0)], wind);
        vista.Ship("elite_18", new(16, 0.2f, 2), -66, 9, 0.5f, -4);
        // The fire's place is given in the world, 1 to the right of the ship's and 4 above it, so
        // it has to be moved along with her.
        vista.Burn(new(17, 4.2f, 2), 1.5f, wind);
        // The arms rise 12 to 17 away from the captain at (16, 2), on several sides of her. The
        // cast gives the list a type, which foreach needs.
        foreach (
            var (x, z, heading, length, lean, curl, seed) in ((float, float, float, float, float, float, int)[])
                [
                    (6.5f, -5, 62, 21, -0.25f, 3.4f, 1),
                    (27, -3, -58, 23, -0.20f, 3.1f, 2),
                    (14, -9.5f, 20, 14, -0.35f, 3.8f, 3),
                    (30, 12, -80, 26, -0.15f, 2.7f, 4),
                    (0.5f, 9, 100, 17, -0.3f, 4.2f, 5),
                ]
        )
        {
            vista.Add(SeaBeast.Arm(new(x, 0, z), heading, length, lean, curl, seed));
            vista.Splash(new(x, -0.3f, z), 2.6f);
        }
        vista.Splash(new(-2, 0, -4), 6.5f);
        vista.Splash(new(3.5f, 0, 14), 8);
        return vista;
    }

    /// Evening over open water: room for the title, and a sail that follows the sun.
    static Vista Horizon(int width, int height)
    {
        // Eye and target share x = 0, which keeps that line in the middle column. The look rises 7
        // over 100, so the horizon falls nearly 100 pixels below the middle of a picture 1080 high
        // and leaves more room to the sky.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Weather.Toward(0, 4.5f),
                Sun = new(2.7f, 1.15f, 0.42f),
                DiscSize = 0.030f,
                Zenith = new(0.018f, 0.045f, 0.15f),
                Horizon = new(0.42f, 0.19f, 0.17f),
                Ground = new(0.05f, 0.05f, 0.08f),
                Halo = new(1.5f, 0.52f, 0.13f),
                HaloWidth = 5,
                Haze = 0.0014f,
                CloudLight = new(0.80f, 0.34f, 0.24f),
                CloudShade = new(0.085f, 0.070f, 0.15f),
                Cloudiness = 0.50f,
                CloudTurn = 3.4f,
                Deep = new(0.008f, 0.026f, 0.055f),
                Shallow = new(0.05f, 0.08f, 0.10f),
                Roughness = 0.08f,
                FarLand = 0.20f,
                FarLandColour = new(0.13f, 0.09f, 0.16f),
            },
            new(0, 5, -60),
            new(0, 12, 40),
            42,
            width,
            height
        )
        {
            Reach = 150,
            Middle = new(0, 0, 60),
            Exposure = 0.70f,
        };
        // Seen from the eye the two ships lie -33 / 94 and 48 / 140 across, each about halfway
        // from the middle to its edge, so the space between them stays open.
        vista.Ship("elite_26", new(-33, 0, 34), 28, 3);
        vista.Ship("elite_15", new(48, 0, 80), -24, -3);
        return vista;
    }
}
