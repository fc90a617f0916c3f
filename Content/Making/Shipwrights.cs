/*
 * Builds a detailed standing figure from bars, blobs and boxes, with clothes and a pose picked
 * from two tables by number. Stand sets one frame for size, heading and place, and the other
 * methods add their pieces inside it. They all measure in the same body coordinates: feet at y =
 * 0, front towards positive z, before scaling. Hats and held things are methods stored in the
 * tables, called in that frame, so they turn with the figure.
 */
namespace Harrowdeep.Content;

/// People who are seen from near, at their work: with arms and faces, and something in their hands.
static class Shipwrights
{
    /// <summary>
    /// Scales the finished figure, so measures below are smaller than what is seen: the crown of
    /// the head at 1.785 ends up at about 2.0.
    /// </summary>
    const float Tall = 1.12f;

    /// Where the arms reach from the shoulders, left and right: elbow, then hand. Strides counts the metres from foot to foot.
    sealed record Pose(
        Vector3 LeftElbow,
        Vector3 LeftHand,
        Vector3 RightElbow,
        Vector3 RightHand,
        float Strides,
        Action<MeshMaker>? Holds = null
    );

    sealed record Clothes(uint Shirt, uint Breeches, uint Hair, uint Skin, bool HasBeard, Action<MeshMaker> Hat);

    static readonly Skin wood = new(0x9a6d42, Surface.Planks, 0.12f),
        iron = new(0x3a3f48, Gloss: 0.5f);
    const uint Leather = 0x3a2a1e,
        Stockings = 0xd8cdb4;

    // csharpier-ignore
    static readonly Pose[] poses =
    [
        new(new(-0.36f, 1.16f, -0.04f), new(-0.17f, 0.98f, 0.12f),  new(0.36f, 1.16f, -0.04f), new(0.17f, 0.98f, 0.12f), 0.16f),         // hands on the belt
        new(new(-0.33f, 1.14f, 0.06f),  new(-0.22f, 1.10f, 0.34f),  new(0.33f, 1.14f, 0.06f),  new(0.22f, 1.10f, 0.34f), 0.42f, Crate),
        new(new(-0.31f, 1.14f, 0),      new(-0.30f, 0.88f, 0.06f),  new(0.42f, 1.36f, 0.14f),  new(0.60f, 1.50f, 0.34f), 0.20f),         // he points at the work
        new(new(-0.32f, 1.14f, 0.04f),  new(-0.28f, 0.92f, 0.16f),  new(0.40f, 1.46f, 0.02f),  new(0.36f, 1.74f, 0.10f), 0.30f, Mallet),
        new(new(-0.31f, 1.14f, 0.02f),  new(-0.29f, 0.88f, 0.10f),  new(0.36f, 1.20f, 0.10f),  new(0.30f, 1.50f, 0.12f), 0.46f, Plank),
    ];

    // csharpier-ignore
    static readonly Clothes[] wardrobe =
    [
        new(0xe4dcc6, 0x4a5568, 0x3a2518, 0xd09a70, true,  Kerchief),
        new(0xa83a30, 0x4b3a2a, 0x1e1814, 0xa86f4a, false, Straw),
        new(0x3c6390, 0x6a5a42, 0x8a5a2c, 0xd8a47c, true,  Cap),
        new(0xcfa45c, 0x3c4a44, 0x5a4a40, 0xc48a62, false, Kerchief),
        new(0x5f8a50, 0x54463a, 0xb8b0a4, 0xd09a70, true,  Straw),
    ];

    /// Yaw 0 looks along z.
    public static void Stand(MeshMaker made, Vector3 feet, float yaw, int who, int doing) =>
        made.In(Matrix4x4.CreateScale(Tall) * Matrix4x4.CreateRotationY(yaw * MathF.PI / 180) * Matrix4x4.CreateTranslation(feet), () =>
        {
            // Numbers beyond the tables wrap round: with five sets of clothes, who = 7 wears set
            // 2. Neither number may be negative, since the remainder would be negative too and
            // miss the array.
            var (clothes, pose) = (wardrobe[who % wardrobe.Length], poses[doing % poses.Length]);
            var (shirt, skin) = (new Skin(clothes.Shirt, Gloss: 0.05f), new Skin(clothes.Skin, Gloss: 0.1f));
            // The feet part evenly round the body: strides of 0.42 put the right foot 0.21 ahead
            // and the left one 0.21 behind.
            foreach (var side in new[] { -1, 1 })
                Leg(made, side, side * pose.Strides / 2, clothes);
            Body(made, shirt);
            Arm(made, -1, pose.LeftElbow, pose.LeftHand, shirt, skin);
            Arm(made, 1, pose.RightElbow, pose.RightHand, shirt, skin);
            Head(made, clothes, skin);
            // Null means empty hands. A held thing does not look up where the hands are, so its
            // numbers must be kept in step with its pose.
            pose.Holds?.Invoke(made);
        });

    static void Leg(MeshMaker made, int side, float ahead, Clothes clothes)
    {
        // The knee takes 0.6 of the step plus 0.03, so it stays slightly bent forward even in a
        // standing leg.
        Vector3 hip = new(side * 0.095f, 0.88f, 0),
            knee = new(side * 0.12f, 0.48f, ahead * 0.6f + 0.03f),
            ankle = new(side * 0.13f, 0.09f, ahead);
        made.Bar(hip, knee, 0.115f, 0.085f, 9, new Skin(clothes.Breeches));
        // The stocking starts thinner than the breeches end, 0.07 against 0.085, so its top is
        // hidden inside them.
        made.Bar(knee, ankle, 0.07f, 0.05f, 8, new Skin(Stockings));
        // The shoe's middle lies at 0.09 - 0.03 = 0.06 and its half height is 0.06, so the sole
        // just touches the ground.
        made.Blob(ankle + new Vector3(0, -0.03f, 0.06f), new(0.06f, 0.06f, 0.14f), 8, 5, static _ => new Skin(Leather, Gloss: 0.3f));
    }

    static void Body(MeshMaker made, Skin shirt)
    {
        // Broader than deep.
        made.In(Matrix4x4.CreateScale(1, 1, 0.66f), () =>
        {
            made.Bar(new(0, 0.82f, 0), new(0, 1.12f, 0), 0.185f, 0.18f, 12, shirt);
            // Starts with the height and radius at which the bar below ends, so the waist shows no
            // step.
            made.Bar(new(0, 1.12f, 0), new(0, 1.38f, 0), 0.18f, 0.235f, 12, shirt);
            made.Bar(new(0, 0.88f, 0), new(0, 0.95f, 0), 0.197f, 0.195f, 12, new Skin(Leather, Gloss: 0.3f));
        });
        made.Blob(new(0, 1.38f, 0), new(0.25f, 0.085f, 0.15f), 12, 6, _ => shirt);
        // Outside the flattened frame, so its depth is true. The belt's front lies at 0.197 * 0.66
        // = 0.13, and the buckle stands out 0.01 from it.
        made.Box(new(0, 0.915f, 0.13f), new(0.03f, 0.03f, 0.01f), new Skin(0xd8ae5e, Gloss: 0.6f));
    }

    /// <summary>
    /// Elbow and hand are places in body coordinates, like the shoulder, not offsets from it. The
    /// three must differ: a bar without length has no direction, its corners become NaN and
    /// MeshMaker.Finish throws.
    /// </summary>
    static void Arm(MeshMaker made, int side, Vector3 elbow, Vector3 hand, Skin shirt, Skin skin)
    {
        var shoulder = new Vector3(side * 0.235f, 1.37f, 0);
        made.Bar(shoulder, elbow, 0.075f, 0.066f, 8, shirt);
        // Covers the first 30 percent of the forearm and is wider than it, 0.07 against 0.05, so
        // the skin comes out of the cuff.
        made.Bar(elbow, Vector3.Lerp(elbow, hand, 0.3f), 0.07f, 0.072f, 8, shirt.Tinted(1.08f)); // rolled up
        made.Bar(elbow, hand, 0.05f, 0.04f, 8, skin);
        made.Blob(hand, new(0.055f), 7, 5, _ => skin);
    }

    static void Head(MeshMaker made, Clothes clothes, Skin skin)
    {
        var hair = new Skin(clothes.Hair);
        made.Bar(new(0, 1.40f, 0), new(0, 1.54f, 0.01f), 0.06f, 0.055f, 8, skin);
        made.Blob(new(0, 1.65f, 0.015f), new(0.105f, 0.135f, 0.115f), 14, 10, _ => skin);
        // Slightly wider than the head but set back by 0.04: its front ends at z = 0.087 and the
        // face at 0.13, so hair covers the crown and back and leaves the face free.
        made.Blob(new(0, 1.68f, -0.025f), new(0.116f, 0.125f, 0.112f), 12, 8, _ => hair);
        made.Blob(new(0, 1.64f, 0.132f), new(0.017f, 0.028f, 0.026f), 6, 5, _ => skin.Tinted(0.92f));
        foreach (var side in new[] { -1, 1 })
        {
            // The eyes are sunk into the head and stand out by only about 0.005; moving the face
            // means moving them as well.
            made.Blob(new(side * 0.042f, 1.672f, 0.112f), new(0.017f, 0.013f, 0.012f), 6, 4, static _ => new Skin(0x1c1612, Gloss: 0.4f));
            made.Box(new(side * 0.042f, 1.70f, 0.116f), new(0.025f, 0.006f, 0.01f), hair.Tinted(0.8f));
            made.Blob(new(side * 0.106f, 1.65f, 0.01f), new(0.015f, 0.032f, 0.022f), 6, 4, _ => skin.Tinted(0.9f));
        }
        // The beard covers the place of the mouth, so only shaven faces get one.
        if (clothes.HasBeard)
            made.Blob(new(0, 1.565f, 0.055f), new(0.088f, 0.07f, 0.075f), 10, 6, _ => hair, 0.1f, 3);
        else
            made.Box(new(0, 1.59f, 0.121f), new(0.03f, 0.006f, 0.008f), new Skin(0x7a3f30));
        clothes.Hat(made);
    }

    static void Kerchief(MeshMaker made)
    {
        var cloth = new Skin(0xb8432e);
        // A hat has to clear the hair, which is 0.116 wide and ends at 1.805; this cloth has 0.124
        // and 1.813.
        made.Blob(new(0, 1.735f, -0.01f), new(0.124f, 0.078f, 0.128f), 12, 6, _ => cloth);
        made.Blob(new(0.03f, 1.69f, -0.15f), new(0.035f, 0.05f, 0.05f), 6, 4, _ => cloth.Tinted(0.85f));
    }

    static void Straw(MeshMaker made)
    {
        var straw = new Skin(0xd9b76a);
        made.Bar(new(0, 1.735f, 0), new(0, 1.755f, 0), 0.225f, 0.215f, 16, straw);
        made.Bar(new(0, 1.75f, 0), new(0, 1.85f, 0), 0.122f, 0.10f, 12, straw.Tinted(1.05f));
        // The ribbon is a little wider than the crown at this height, 0.126 against 0.121, or the
        // two surfaces would fight.
        made.Bar(new(0, 1.755f, 0), new(0, 1.785f, 0), 0.126f, 0.122f, 12, new Skin(0x5a3a2a));
    }

    static void Cap(MeshMaker made)
    {
        var wool = new Skin(0x2c4660);
        made.Blob(new(0, 1.76f, -0.01f), new(0.122f, 0.10f, 0.126f), 12, 6, _ => wool);
        made.Bar(new(0, 1.725f, -0.005f), new(0, 1.76f, -0.005f), 0.128f, 0.128f, 12, wool.Tinted(1.3f));
    }

    /// <summary>
    /// Fits the pose with both hands at x = 0.22 to either side, y = 1.10 and z = 0.34, which lie
    /// just within the crate's sides.
    /// </summary>
    static void Crate(MeshMaker made) => made.Box(new(0, 1.20f, 0.42f), new(0.26f, 0.17f, 0.17f), wood);

    static void Mallet(MeshMaker made)
    {
        // The handle passes through the raised right hand at about y = 1.74, and the iron head
        // lies across its upper end.
        made.Bar(new(0.36f, 1.70f, 0.08f), new(0.34f, 2.02f, 0.16f), 0.018f, 0.018f, 6, wood);
        made.Bar(new(0.34f, 2.02f, 0.06f), new(0.34f, 2.00f, 0.28f), 0.06f, 0.06f, 8, iron);
    }

    /// On his shoulder.
    static void Plank(MeshMaker made) => made.Box(new(0.27f, 1.50f, 0.1f), new(0.10f, 0.028f, 1.5f), wood.Tinted(1.15f));
}
