/*
 * Composes eight wide pictures and adds them as WebP to a step's output. All pairs each key with a
 * method; the album calls it with a width and height, paints the Vista it returns and encodes the
 * pixels. The methods share one course: build a Vista from weather and view, set its light, place
 * islands, ships and effects, and return it unpainted. Ships go in through Sail, Tower or
 * vista.Ship, and the guns that Sail and vista.Ship give back matter only where a scene fires
 * them. Left is negative x, and larger z lies farther off.
 */
using SkiaSharp;

namespace Harrowdeep.Content;

/// The wide pictures on the posters of sea-wide events: who comes, off which landmark, in which light.
static class EventPictures
{
    // csharpier-ignore
    public static readonly Album All = new(1440, 600,
        ("HudV3/event_raider_armada_wide",   RaiderArmada),
        ("HudV3/event_wasp_swarm_wide",      WaspSwarm),
        ("HudV3/event_gilded_convoy_wide",   GildedConvoy),
        ("HudV3/event_drowned_vigil_wide",   DrownedVigil),
        ("HudV3/event_rimewing_hunt_wide",   RimewingHunt),
        ("HudV3/event_crimson_crusade_wide", CrimsonCrusade),
        ("HudV3/event_jolly_roger_day_wide", JollyRogerDay),
        ("HudV3/event_guild_islands_wide",   GuildIslands));

    /// <summary>
    /// The pictures are added under the keys exactly as All spells them, so changing a key there
    /// changes the name to ask for. Encode in Album uses quality 92 and declares the pixels opaque.
    /// </summary>
    [Step("event pictures", Maps.Folder, Outlines.Package)]
    static void Make(Output output) => All.Make(output, SKEncodedImageFormat.Webp);

    /// The Commodore leads her raiders away from what they have set on fire.
    static Vista RaiderArmada(int width, int height)
    {
        // The eye is 4.5 above the sea and aims at 9.5, 70 further in, so it looks up by about 4
        // degrees: the horizon drops below the middle and the masts stand against the sky. Sun,
        // halo, horizon, lit clouds and lamps all hold more red than green and more green than
        // blue, which ties sky and fire together.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Weather.Toward(-3, 3.2f),
                Sun = new(3.0f, 1.00f, 0.30f),
                DiscSize = 0.034f,
                Zenith = new(0.016f, 0.008f, 0.020f),
                Horizon = new(0.42f, 0.085f, 0.025f),
                Ground = new(0.06f, 0.03f, 0.03f),
                Halo = new(2.0f, 0.62f, 0.11f),
                HaloWidth = 6,
                Haze = 0.0006f,
                CloudLight = new(0.85f, 0.17f, 0.05f),
                CloudShade = new(0.030f, 0.010f, 0.018f),
                CloudAir = new(0.16f, 0.035f, 0.018f),
                Cloudiness = 0.95f,
                CloudTurn = 1.5f,
                Deep = new(0.006f, 0.012f, 0.022f),
                Shallow = new(0.05f, 0.03f, 0.03f),
                Roughness = 0.12f,
                Horses = 0.3f,
            },
            new(0, 4.5f, -50),
            new(0, 9.5f, 20),
            25,
            width,
            height
        )
        {
            Reach = 170,
            Middle = new(0, 0, 60),
            LampStrength = 3,
            Exposure = 0.90f,
            Lamps = (new(0.7f, 0.28f, 0.08f), 7),
        };
        // Both fires take this one wind and so drift the same way. The island's gets it three
        // times as strong, (15, 3, 0), to suit a fire of 13 against the trader's 2.4.
        var wind = new Vector3(5, 1, 0);
        vista.Island("corsair", "Cinder", new(-190, 0, 400), 0);
        vista.Burn(new(-190, 44, 400), 13, wind * 3);
        var flagship = Sail(vista, "raider_commodore", 12, 4, 210, 5);
        // Placed at z = -24, between the eye at -50 and the flagship at 4, so that it falls on the
        // side she shows to the viewer.
        vista.Light(new(-6, 9, -24), new(1.3f, 0.62f, 0.34f), 46);
        // Only guns that point towards negative x fire, which is the broadside facing the trader:
        // she lies at x = -22, the flagship at 12. Without the filter the guns of the other side
        // would go off too.
        vista.Fire([.. flagship.Where(static gun => gun.Along.X < 0)], new(0.6f, 0.5f, -0.5f));
        Sail(vista, "salt_trader", -22, 34, 250, 9);
        vista.Burn(new(-22, 3.5f, 34), 2.4f, wind);
        // The rest of the fleet recedes from z = 36 to 150 on courses between 200 and 212, near
        // the flagship's 210, so that it reads as one body moving off together. The trader alone
        // lies across it, at 250.
        Sail(vista, "crimson_frigate", 36, 36, 212, 5);
        Sail(vista, "reef_raider", -40, 74, 200, 4);
        Sail(vista, "reef_raider", 14, 84, 206, 3);
        Sail(vista, "reef_raider", 66, 92, 210, 3);
        Sail(vista, "crimson_frigate", -12, 128, 204, 3);
        Sail(vista, "reef_raider", 36, 150, 206, 3);
        return vista;
    }

    /// A swarm in yellow and black falls upon a trader under the lighthouse.
    static Vista WaspSwarm(int width, int height)
    {
        // The direction to the sun has a negative z, so light comes from behind the eye, from the
        // left and above, onto the sides the ships show. As written the vector is about 0.976
        // long; Normalize makes it 1.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Vector3.Normalize(new(-0.75f, 0.48f, -0.40f)),
                Sun = new(2.6f, 2.05f, 1.40f),
                Zenith = new(0.022f, 0.13f, 0.48f),
                Horizon = new(0.30f, 0.52f, 0.76f),
                Ground = new(0.04f, 0.10f, 0.14f),
                Haze = 0.0004f,
                CloudLight = new(1.30f, 1.18f, 1.02f),
                CloudShade = new(0.36f, 0.45f, 0.64f),
                Cloudiness = 0.45f,
                CloudTurn = 1.9f,
                Deep = new(0.003f, 0.050f, 0.115f),
                Shallow = new(0.01f, 0.15f, 0.21f),
                Shoal = new(0.06f, 0.50f, 0.46f),
                Roughness = 0.13f,
                Horses = 0.5f,
            },
            new(0, 5, -50),
            new(0, 9, 20),
            25,
            width,
            height
        )
        {
            Reach = 170,
            Middle = new(0, 0, 60),
            Exposure = 0.86f,
        };
        vista.Island("emerald", "Lighthouse", new(-66, 0, 190), 262);
        Sail(vista, "salt_trader", -19, 24, 218, -6);
        var first = Sail(vista, "wasp_fluyt", 7, 2, 218, 9);
        // The leading fluyt at x = 7 has her prey to the left, at -19, so again the guns towards
        // negative x are the ones to keep. If either ship changes sides, the comparison has to
        // turn round.
        vista.Fire([.. first.Where(static gun => gun.Along.X < 0)], new(0.6f, 0.5f, 0.5f));
        // Both columns of water rise nearer to the eye than the trader, at z = 12 and 11 against
        // her 24, so her hull cannot hide them. They stand to either side of her, at x = -11 and
        // -23.
        vista.Splash(new(-11, 0, 12), 5);
        vista.Splash(new(-23, 0, 11), 4);
        Sail(vista, "wasp_fluyt", 31, 22, 220, 8);
        Sail(vista, "wasp_fluyt", 10, 46, 218, 8);
        Sail(vista, "wasp_fluyt", 57, 60, 222, 7);
        Sail(vista, "wasp_fluyt", 30, 84, 220, 7);
        Sail(vista, "wasp_fluyt", 92, 112, 222, 6);
        Sail(vista, "wasp_fluyt", 62, 134, 222, 6);
        return vista;
    }

    /// More gold than one ship can carry, between palms and white sand.
    static Vista GildedConvoy(int width, int height)
    {
        // The eye is 24 up and aims at a point 5 high and 86 further in, so it looks down by about
        // 12 degrees. Water therefore fills much more of this picture than of those with a low
        // eye, and the colours of the sea weigh more. Cloudiness is negative only here; the other
        // scenes use 0.05 to 1.4.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Weather.Toward(-124, 30),
                Sun = new(3.1f, 2.15f, 1.15f),
                Halo = new(0.9f, 0.5f, 0.16f),
                HaloWidth = 2.5f,
                Zenith = new(0.008f, 0.13f, 0.36f),
                Horizon = new(0.10f, 0.42f, 0.56f),
                Ground = new(0.05f, 0.12f, 0.12f),
                Haze = 0.0005f,
                CloudLight = new(1.45f, 1.02f, 0.62f),
                CloudShade = new(0.26f, 0.33f, 0.45f),
                Cloudiness = -1,
                CloudTurn = 2.6f,
                Deep = new(0.001f, 0.085f, 0.125f),
                Shallow = new(0.01f, 0.30f, 0.29f),
                Shoal = new(0.10f, 0.80f, 0.64f),
                Roughness = 0.09f,
            },
            new(0, 24, -66),
            new(0, 5, 20),
            25,
            width,
            height
        )
        {
            Reach = 170,
            Middle = new(0, 0, 60),
            Exposure = 0.82f,
        };
        vista.Island("palmshade", "Coral", new(70, 0, 170), 0);
        // The largest name goes nearest, at z = 8, and the others fill both sides behind it out to
        // 84. All steer between 142 and 148, so the convoy heads another way than the raiders, who
        // keep to 200 and above.
        Sail(vista, "gilded_behemoth", -11, 8, 146, 3);
        Sail(vista, "gilded_galleon", 22, 34, 146, 3);
        Sail(vista, "gilded_privateer", -38, 26, 142, 5);
        Sail(vista, "gilded_galleon", 50, 60, 148, 3);
        Sail(vista, "gilded_privateer", 6, 84, 146, 4);
        Sail(vista, "gilded_galleon", -52, 84, 142, 3);
        return vista;
    }

    /// They come with the mist, and their lights are green.
    static Vista DrownedVigil(int width, int height)
    {
        // Night is made by small numbers throughout: the moon's strongest channel is 0.75, where
        // the sun of the raiders' scene has 3. Green leads in its light, the halo and the lit
        // clouds, so a change to one of them shows against the others.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Weather.Toward(-6.5f, 9),
                Sun = new(0.42f, 0.75f, 0.62f),
                IsMoon = true,
                DiscSize = 0.056f,
                Stars = 0.8f,
                Zenith = new(0.002f, 0.008f, 0.018f),
                Horizon = new(0.010f, 0.055f, 0.055f),
                Ground = new(0.006f, 0.020f, 0.020f),
                Halo = new(0.12f, 0.36f, 0.28f),
                HaloWidth = 9,
                Haze = 0.0014f,
                CloudLight = new(0.06f, 0.19f, 0.17f),
                CloudShade = new(0.005f, 0.016f, 0.024f),
                CloudAir = new(0.008f, 0.034f, 0.040f),
                Cloudiness = 0.25f,
                CloudTurn = 4.3f,
                Deep = new(0.001f, 0.008f, 0.011f),
                Shallow = new(0.003f, 0.030f, 0.028f),
                Shoal = new(0.01f, 0.07f, 0.06f),
                Roughness = 0.07f,
            },
            new(0, 4.5f, -50),
            new(0, 9.5f, 20),
            25,
            width,
            height
        )
        {
            // This exposure is the highest of the scenes and makes up for the dark weather; the
            // four daylight scenes use 0.82 to 0.88. The lamps have nearly the same green as the
            // single light set below, so the two should be changed together.
            Reach = 170,
            Middle = new(0, 0, 60),
            LampStrength = 7,
            Exposure = 1.5f,
            Lamps = (new(0.22f, 1.1f, 0.55f), 13),
        };
        vista.Island("lantern", "Taper", new(-66, 0, 130), 0);
        Sail(vista, "saint_isadora", 10, 8, 212, 4);
        // What lights her sails from below has no other source.
        vista.Light(new(2, 3, -8), new(0.22f, 1.25f, 0.62f), 22);
        Sail(vista, "mist_wraith", -17, 20, 206, 5);
        Sail(vista, "mist_wraith", 38, 34, 214, 5);
        Sail(vista, "mist_wraith", -42, 52, 205, 4);
        Sail(vista, "mist_wraith", 62, 86, 210, 4);
        Sail(vista, "mist_wraith", -10, 92, 210, 4);
        // The wide bank starts at z = 14, behind the leading ship at 8, and takes in all five
        // wraiths, whose z runs from 20 to 92. The second is lower and thinner and lies before
        // her, from z = -8 to 4, so she stands clear between the two.
        vista.Mist(new(-70, 0, 14), new(80, 0, 110), 4, new(0.55f, 1.0f, 0.85f), 0.35f);
        vista.Mist(new(-30, 0, -8), new(34, 0, 4), 1.7f, new(0.55f, 1.0f, 0.85f), 0.30f);
        return vista;
    }

    /// The Rimewing leads the ice fleet out under the northern lights.
    static Vista RimewingHunt(int width, int height)
    {
        // The light comes from behind the eye on the left, as the negative x and z tell, and is
        // cold: blue 1.65 over red 1.15. Aurora is set in this scene only, over a zenith dark
        // enough to let it show.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Vector3.Normalize(new(-0.80f, 0.30f, -0.45f)),
                Sun = new(1.15f, 1.30f, 1.65f),
                Stars = 0.9f,
                Aurora = new(0.10f, 1.10f, 0.66f),
                Zenith = new(0.006f, 0.022f, 0.085f),
                Horizon = new(0.075f, 0.17f, 0.32f),
                Ground = new(0.04f, 0.08f, 0.13f),
                Haze = 0.0007f,
                CloudLight = new(0.30f, 0.42f, 0.62f),
                CloudShade = new(0.04f, 0.07f, 0.16f),
                Cloudiness = 0.05f,
                CloudTurn = 0.9f,
                Deep = new(0.002f, 0.022f, 0.050f),
                Shallow = new(0.01f, 0.08f, 0.13f),
                Shoal = new(0.05f, 0.24f, 0.32f),
                Roughness = 0.06f,
            },
            new(0, 5, -54),
            new(0, 10.5f, 20),
            25,
            width,
            height
        )
        {
            // The lamps are blue over green over red, the reverse of the raiders' order, and so
            // agree with the cold sun. With an exposure of 1.1 this scene lies between the
            // daylight ones and the mist.
            Reach = 170,
            Middle = new(0, 0, 60),
            LampStrength = 4,
            Exposure = 1.1f,
            Lamps = (new(0.35f, 0.95f, 1.3f), 12),
        };
        vista.Island("frostfell", "Glacier", new(-120, 0, 250), 180);
        Sail(vista, "rimewing", 8, 4, 210, 4);
        Sail(vista, "frost_frigate", -22, 28, 204, 4);
        Sail(vista, "frost_warden", 40, 38, 212, 3);
        Sail(vista, "frost_sloop", 20, 70, 208, 5);
        Sail(vista, "frost_sloop", -42, 62, 204, 5);
        Sail(vista, "frost_frigate", 66, 96, 208, 5);
        return vista;
    }

    /// One wedge of crimson sails, a white cross on each.
    static Vista CrimsonCrusade(int width, int height)
    {
        // The clouds are the thickest of the scenes, at 1.4, yet lit by no more than 0.38, while
        // the horizon reaches 0.62. That leaves a bright band under a dark sky for the sails to
        // stand against.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Vector3.Normalize(new(-0.82f, 0.30f, -0.48f)),
                Sun = new(1.30f, 1.10f, 0.90f),
                Zenith = new(0.022f, 0.034f, 0.060f),
                Horizon = new(0.62f, 0.46f, 0.28f),
                Ground = new(0.03f, 0.04f, 0.06f),
                Haze = 0.0006f,
                CloudLight = new(0.28f, 0.30f, 0.38f),
                CloudShade = new(0.010f, 0.016f, 0.036f),
                CloudAir = new(0.045f, 0.060f, 0.095f),
                Cloudiness = 1.4f,
                CloudTurn = 2.7f,
                Deep = new(0.004f, 0.026f, 0.044f),
                Shallow = new(0.03f, 0.10f, 0.12f),
                Roughness = 0.14f,
                Horses = 0.7f,
            },
            new(0, 4, -50),
            new(0, 9.5f, 20),
            25,
            width,
            height
        )
        {
            // Reach and Middle are larger than the 170 and 60 of most scenes. The ships here
            // spread wider too, to x = -126 and z = 140.
            Reach = 190,
            Middle = new(0, 0, 70),
            Exposure = 0.86f,
        };
        Sail(vista, "crimson_crusader", 0, 6, 200, 4);
        // All on one course: those to the left show their sides and need more room.
        for (var i = 1; i < 5; i++)
        {
            // For i = 1 the pair stands at x = -33 and 22, z = 41; for i = 4 at x = -126 and 94, z
            // = 140. The loop starts at 1 because the leader already has her place, and it brings
            // the wedge to nine ships.
            Sail(vista, "crimson_crusader", -2 - i * 31, 8 + i * 33, 200, 4);
            Sail(vista, "crimson_crusader", -2 + i * 24, 8 + i * 33, 200, 4);
        }
        return vista;
    }

    /// Freedom and her sister under the fireworks of a holiday.
    static Vista JollyRogerDay(int width, int height)
    {
        // The disc is all but gone, 0.001 against 0.034 in the raiders' scene, while its halo
        // stays: what remains is an afterglow low in a night sky with stars.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Weather.Toward(-30, 4),
                Sun = new(1.3f, 0.62f, 0.42f),
                DiscSize = 0.001f,
                Stars = 0.5f,
                Zenith = new(0.003f, 0.010f, 0.055f),
                Horizon = new(0.080f, 0.070f, 0.19f),
                Ground = new(0.03f, 0.04f, 0.08f),
                Halo = new(0.50f, 0.20f, 0.14f),
                HaloWidth = 5,
                Haze = 0.0006f,
                CloudLight = new(0.32f, 0.20f, 0.30f),
                CloudShade = new(0.03f, 0.04f, 0.12f),
                Cloudiness = 0.15f,
                CloudTurn = 0.5f,
                Deep = new(0.002f, 0.012f, 0.038f),
                Shallow = new(0.02f, 0.05f, 0.09f),
                Roughness = 0.07f,
            },
            new(0, 5, -55),
            new(0, 11, 20),
            25,
            width,
            height
        )
        {
            Reach = 170,
            Middle = new(0, 0, 60),
            LampStrength = 5,
            Exposure = 1.2f,
            Lamps = (new(1.3f, 0.75f, 0.32f), 20),
        };
        vista.Island("emerald", "Harbour", new(84, 0, 275), 122);
        Sail(vista, "event_freedom2", 6, 8, 212, 3);
        Sail(vista, "event_freedom", -26, 22, 205, 3);
        // Like the raiders' light, this one stands between the eye and the ships, at z = -24, and
        // brightens the sides they show; it is nearly white, so their own colours hold.
        vista.Light(new(-6, 14, -24), new(1.3f, 1.1f, 1.0f), 60);
        // The bursts hang from z = 60 to 120, behind both ships at 8 and 22 and well before the
        // island at 275. Red and gold come twice and blue once; the last number differs for each,
        // so those of one colour need not look alike.
        vista.Firework(new(-9, 28, 60), 11, new(1, 0.14f, 0.12f), 1);
        vista.Firework(new(37, 26, 62), 14, new(1, 0.68f, 0.22f), 2);
        vista.Firework(new(-51, 31, 88), 12, new(0.20f, 0.45f, 1), 3);
        vista.Firework(new(76, 30, 100), 13, new(1, 0.14f, 0.12f), 4);
        vista.Firework(new(-74, 24, 120), 12, new(1, 0.68f, 0.22f), 5);
        return vista;
    }

    /// A keep, three towers in the water before it, and the guild that wants them.
    static Vista GuildIslands(int width, int height)
    {
        // The eye stands further back than in the other scenes, at z = -86, and looks almost
        // level, from 11 up to 12. That makes room for a row of towers from x = 3 to 62 with
        // attackers on the left.
        var vista = new Vista(
            new Weather
            {
                TowardsSun = Weather.Toward(-105, 22),
                Sun = new(2.8f, 1.80f, 1.00f),
                Halo = new(0.9f, 0.5f, 0.25f),
                Zenith = new(0.006f, 0.10f, 0.34f),
                Horizon = new(0.17f, 0.42f, 0.58f),
                Ground = new(0.05f, 0.10f, 0.12f),
                Haze = 0.0005f,
                CloudLight = new(1.35f, 1.14f, 0.92f),
                CloudShade = new(0.22f, 0.33f, 0.46f),
                Cloudiness = 0.32f,
                CloudTurn = 1.7f,
                Deep = new(0.002f, 0.050f, 0.068f),
                Shallow = new(0.01f, 0.16f, 0.16f),
                Shoal = new(0.07f, 0.48f, 0.40f),
                Roughness = 0.10f,
            },
            new(0, 11, -86),
            new(0, 12, 20),
            25,
            width,
            height
        )
        {
            Reach = 150,
            Middle = new(0, 0, 40),
            Exposure = 0.88f,
        };
        vista.Island("emerald", "Watch", new(24, 0, 50), 90);
        Tower(vista, "gtower_off", 3, 2);
        Tower(vista, "gtower_def", 34, 4);
        Tower(vista, "gtower_bal", 62, 34);
        var attacker = vista.Ship("elite_12", new(-24, 0, -4), 40, -4);
        // Here the attacker is on the left, at x = -24, and the towers on the right, so the test
        // is turned round: guns towards positive x fire.
        vista.Fire([.. attacker.Where(static gun => gun.Along.X > 0)], new(1, 0.5f, 0.5f));
        vista.Ship("elite_5", new(-45, 0, 34), 50, -4);
        // This fire sits on the first tower: x and z repeat the 3 and 2 given to gtower_off, with
        // 17 for the height. Move the tower and the fire has to move with it.
        vista.Burn(new(3, 17, 2), 1.7f, new(5, 0, 0));
        vista.Splash(new(-7, 0, -6), 5);
        return vista;
    }

    /// <summary>
    /// Stands a tower in the scene as if it were a ship, but upright, with a heel of 0. Single
    /// throws unless exactly one model has the name, so a misspelt one stops the work instead of
    /// leaving a gap; Sail looks up its ships under the same rule.
    /// </summary>
    static void Tower(Vista vista, string name, float x, float z) =>
        vista.Ship(NpcModels.All.Single(npc => npc.Name == name).Pack(), new(x, 0, z), 180, 0, 0);

    /// A ship of the sea's own fleets, under way.
    static (Vector3 Muzzle, Vector3 Along)[] Sail(Vista vista, string name, float x, float z, float yaw, float heel) =>
        vista.Ship(ShipPacker.PackForGame(NpcFleet.All.Single(ship => ship.Name == name)), new(x, 0, z), yaw, heel);
}
