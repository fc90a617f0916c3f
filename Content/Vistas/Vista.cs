/*
 * Collects a scene and renders it on the processor. Ships, islands and meshes go into one heap of
 * things, while smoke, flames and spray become puffs, and wakes, lamps and shoals are listed
 * beside them. Paint then closes the heap, prepares the shadows, paints the mirror that the sea
 * needs, works out all pixels in parallel, lays the puffs over them and develops the result.
 * Scenery and settings therefore have to be in place before Paint, and Lamps even before the ships
 * and islands that should carry them.
 */
namespace Harrowdeep.Content;

/// A picture of our own ships and islands at sea, worked out pixel by pixel: it needs no graphics device.
sealed class Vista
{
    /// Solid things are looked at so many times across each pixel.
    const int Fine = 2;
    /// <summary>
    /// Stands for the distance of the sky, and for the depth of water with no shoal near.
    /// </summary>
    const float VeryFar = 1e6f;

    readonly Eye eye;
    readonly Weather weather;
    readonly Things things;
    readonly List<Puff> puffs = [];
    readonly List<Wake> wakes = [];
    readonly List<(Vector3 Middle, float Reach, Func<Vector3, float> Depth)> shoals = [];

    /// <summary>
    /// The eye is made first, because Things needs it to give ropes their width.
    /// </summary>
    public Vista(Weather weather, Vector3 from, Vector3 to, float angle, int width, int height)
    {
        (this.weather, eye) = (weather, Eye.At(from, to, angle, width, height));
        things = new Things(eye);
    }

    /// The part of the sea where shadows fall.
    public Vector3 Middle;
    public int ShadowPixels = 3072;
    public float Reach = 120,
        LampStrength = 2,
        Exposure = 0.9f;

    /// How lamps light up what is near them; none by day.
    public (Vector3 Light, float Range)? Lamps;

    /// Puts one of the captains' ships into the sea and tells where its guns speak, with the way that they point.
    public (Vector3 Muzzle, Vector3 Along)[] Ship(string design, Vector3 at, float yaw, float heel = 3, float speed = 1, float pitch = 0)
    {
        // The name must match exactly, case included; an unknown one throws here.
        var recipe = Array.Find(Designs.All, ship => ship.Name == design)
            ?? throw new InvalidDataException($"There is no design \"{design}\"");
        return Ship(ShipPacker.PackForGame(recipe), at, yaw, heel, speed, pitch);
    }

    /// The same for anything that floats.
    public (Vector3 Muzzle, Vector3 Along)[] Ship(Model model, Vector3 at, float yaw, float heel = 3, float speed = 1, float pitch = 0)
    {
        // Turned about its own origin first and moved after; the other way round it would swing
        // about the middle of the world.
        var place = Matrix4x4.CreateFromQuaternion(Turn.Euler(pitch, yaw, heel)) * Matrix4x4.CreateTranslation(at);
        things.Add(model, place);
        // The first node must carry a mesh, because its size sets the length and breadth of the
        // wake.
        var hull = model.Nodes[0].Levels[0].Mesh.Bounds.Size * model.Nodes[0].Scale;
        // A speed of 0 leaves no wake, as for towers and ships at anchor.
        if (speed > 0)
            wakes.Add(new Wake(at, yaw, hull.Z, hull.X, speed));
        HangLamps(model, place);
        var starboard = Vector3.TransformNormal(Vector3.UnitX, place);
        // The sign of X picks the side: a gun at X = -2 points to port. Positions go through the
        // ship's place alone, not through parent nodes.
        return
        [
            .. model
                .Nodes.Where(static node => node.Name.StartsWith("Shoot Point", StringComparison.Ordinal))
                .Select(node => (Vector3.Transform(node.Position, place), starboard * MathF.Sign(node.Position.X))),
        ];
    }

    /// <summary>
    /// Stands at its own coordinates, unmoved, and adds no shoal, so the water around it keeps its
    /// deep colour.
    /// </summary>
    public void Island(IslandRecipe recipe, string biome)
    {
        var model = IslandPacker.Pack(new Land(recipe) { Biome = Biome.Of(biome) });
        things.Add(model, Matrix4x4.Identity);
        HangLamps(model, Matrix4x4.Identity);
    }

    /// An island of one of the game's maps with all that stands there, its middle at a place of the picture.
    public void Island(string map, string name, Vector3 at, float yaw)
    {
        var recipe = Json.Read<MapRecipe>(File.ReadAllText(Repository.PathOf($"{Maps.Folder}/{map}.json")))!;
        // Cut down before the land is made, so that neighbours don't rise in the picture. Single
        // throws if the name is missing or occurs twice.
        recipe.islands = [recipe.islands.Single(isle => isle.name == name)];
        var (land, isle) = (recipe.Land(), recipe.islands[0]);
        // Brings the island's middle to the origin, so that the turn is about itself; the move to
        // its place follows.
        var turned = Matrix4x4.CreateTranslation(-isle.x, 0, -isle.z) * Matrix4x4.CreateFromQuaternion(Turn.Yaw(yaw));
        var place = turned * Matrix4x4.CreateTranslation(at);
        var model = MapPacker.PackToSee(recipe, land);
        things.Add(model, place);
        HangLamps(model, place);
        Matrix4x4.Invert(place, out var back);
        // The sea asks with points of the picture, which go back through the inverse to the map.
        // Height below water is negative: -3 gives 3 m of depth. The pattern matches any value and
        // just names it.
        shoals.Add((at, isle.radius * 2.2f, point => Vector3.Transform(point, back) is var there ? -land.Height(there.X, there.Z) : 0));
    }

    /// <summary>
    /// Reads Lamps at the moment a model is added; setting it later lights nothing that already
    /// stands.
    /// </summary>
    void HangLamps(Model model, Matrix4x4 place)
    {
        if (Lamps is not { } lamp)
            return;
        foreach (var node in model.Nodes)
            if (node.Name.StartsWith("Lamp", StringComparison.Ordinal))
                things.Lamps.Add((Vector3.Transform(node.Position, place), lamp.Light, lamp.Range));
    }

    /// Guns that have just fired, one after the other: flame, and smoke that drifts away.
    public void Fire((Vector3 Muzzle, Vector3 Along)[] guns, Vector3 wind)
    {
        for (var gun = 0; gun < guns.Length; gun++)
        {
            var (muzzle, along) = guns[gun];
            // The smoke of a gun is as old as its shot.
            var age = 0.15f + 0.85f * Noise.Chance(gun, 1);
            // Puffs further from the muzzle are wider and thinner: before age counts, opacity
            // falls from 0.70 at the first to 0.34 at the last.
            for (var i = 0; i < 9; i++)
            {
                var way = (0.4f + 0.62f * i) * (0.5f + 0.6f * age);
                var stray =
                    new Vector3(Noise.Chance(gun, i, 2) - 0.5f, Noise.Chance(gun, i, 3) * 0.8f, Noise.Chance(gun, i, 4) - 0.5f)
                    * (0.25f * i);
                Add(
                    new Puff(
                        muzzle + along * way + stray + wind * age,
                        0.5f + 0.22f * i * (0.6f + age),
                        new(1.0f, 0.96f, 0.92f),
                        (0.70f - 0.045f * i) * Math.Min(1, age * 1.3f),
                        0,
                        gun * 9 + i
                    )
                );
            }
            // An older shot has smoke left but no flame and no light.
            if (age > 0.62f)
                continue;
            for (var i = 0; i < 5; i++)
                Add(new Puff(muzzle + along * (0.4f + 1.1f * i), 1.25f - 0.17f * i, new(1, 0.80f, 0.46f), 1, 9 - i, gun + i));
            // The flame also lights hull and sails, through a lamp just ahead of the muzzle.
            Light(muzzle + along * 1.4f, new(7, 3.0f, 0.8f), 9);
        }
    }

    /// Flames with a column of smoke above them.
    public void Burn(Vector3 at, float size, Vector3 wind)
    {
        // The smoke climbs from 0.8 to nearly 8 sizes, growing wider and thinner. The wind works
        // with the square of t, so the column stands upright at its foot and bends higher up.
        for (var i = 0; i < 46; i++)
        {
            var t = i / 46f;
            var stray = new Vector3(Noise.Chance(i, 5) - 0.5f, 0, Noise.Chance(i, 6) - 0.5f) * size * (0.7f + t * 1.6f);
            Add(
                new Puff(
                    at + stray + new Vector3(0, size * (0.8f + 7 * t), 0) + wind * (t * t * 3),
                    size * (0.55f + 1.9f * t),
                    new(0.10f, 0.09f, 0.09f),
                    0.75f * (1 - t * 0.75f),
                    0,
                    i
                )
            );
        }
        // Flames shrink and draw together as they rise, which gives the fire its point.
        for (var i = 0; i < 26; i++)
        {
            var stray = new Vector3(Noise.Chance(i, 7) - 0.5f, 0, Noise.Chance(i, 8) - 0.5f) * size * 1.5f;
            var up = Noise.Chance(i, 9);
            Add(
                new Puff(
                    at + stray * (1 - up * 0.6f) + new Vector3(0, up * size * 1.9f, 0),
                    size * (0.62f - 0.38f * up),
                    new(1, 0.62f, 0.22f),
                    0.9f,
                    3.2f,
                    i
                )
            );
        }
        Light(at + new Vector3(0, size, 0), new(6, 2.2f, 0.5f), size * 9);
    }

    /// A rocket that has just burst: sparks fly out and begin to fall.
    public void Firework(Vector3 at, float radius, Vector3 colour, int seed)
    {
        const int rays = 58,
            sparks = 15;
        // Glowing balls are redder than their colour.
        colour /= new Vector3(1, 0.85f, 0.6f);
        for (var ray = 0; ray < rays; ray++)
        {
            // Equal steps in height cut a ball into bands of equal area, and the golden angle of
            // 2.39996 turns from ray to ray, so the rays spread evenly without lining up.
            var height = 1 - 2 * (ray + 0.5f) / rays;
            var side = MathF.Sqrt(1 - height * height);
            var (sin, cos) = MathF.SinCos(ray * 2.39996f + seed);
            var way = new Vector3(sin * side, height, cos * side) * (radius * (0.85f + 0.3f * Noise.Chance(ray, seed)));
            for (var i = 0; i < sparks; i++)
            {
                // Runs from 0.3 to 1, which leaves a gap round the middle. Fall and size grow with
                // the square of t, so the tips hang lowest and are thickest.
                var t = 0.25f + 0.75f * (i + 1) / sparks;
                var fallen = new Vector3(0, t * t * radius * 0.22f, 0);
                Add(new Puff(at + way * t - fallen, radius * (0.007f + 0.014f * t * t), colour, 1, 0.5f + 1.7f * t * t, ray));
            }
        }
        Add(new Puff(at, radius * 0.09f, colour, 0.8f, 3, seed));
        Light(at, colour * 2.2f, radius * 3);
    }

    /// A bank of mist on the water, between two places.
    public void Mist(Vector3 from, Vector3 to, float height, Vector3 colour, float density)
    {
        const int balls = 60;
        for (var i = 0; i < balls; i++)
        {
            // Takes X and Z from the two places; their Y is ignored, and the balls float between
            // the water and 0.3 of the height.
            var (x, z) = (Noise.Lerp(from.X, to.X, Noise.Chance(i, 21)), Noise.Lerp(from.Z, to.Z, Noise.Chance(i, 23)));
            var (size, thick) = (1.6f + 1.6f * Noise.Chance(i, 24), 0.5f + 0.5f * Noise.Chance(i, 25));
            Add(new Puff(new(x, height * 0.3f * Noise.Chance(i, 22), z), height * size, colour, density * thick, 0, i, 0.34f));
        }
    }

    /// A column of water where a ball has fallen.
    public void Splash(Vector3 at, float height)
    {
        for (var i = 0; i < 170; i++)
        {
            // Thick at its foot, torn into threads and drops above.
            var t = MathF.Pow(Noise.Chance(i, 11), 1.4f);
            var stray = new Vector3(Noise.Chance(i, 12) - 0.5f, 0, Noise.Chance(i, 13) - 0.5f) * height * (0.16f + 0.34f * t * t);
            Add(
                new Puff(
                    at + stray + new Vector3(0, t * height, 0),
                    height * (0.040f - 0.030f * t),
                    new(1.7f, 1.8f, 1.9f),
                    0.50f - 0.15f * t,
                    0,
                    i,
                    3.2f
                )
            );
        }
        // A ring of foam round the foot, between 0.12 and 0.36 of the height away from it.
        for (var i = 0; i < 40; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            Add(
                new Puff(
                    at + new Vector3(sin, 0.02f, cos) * height * 0.24f * (0.5f + Noise.Chance(i, 14)),
                    height * 0.05f,
                    new(1.6f, 1.7f, 1.8f),
                    0.6f,
                    0,
                    i,
                    0.6f
                )
            );
        }
    }

    public void Add(Mesh mesh) => things.Add(mesh, Matrix4x4.Identity, Vector3.One);

    public void Add(Puff puff) => puffs.Add(puff);

    public void Light(Vector3 at, Vector3 light, float range) => things.Lamps.Add((at, light, range));

    /// <summary>
    /// The order matters: Finish fills the arrays that Surfaces and the rasters read, and the
    /// mirror must be painted before the sea that looks into it.
    /// </summary>
    public Texture Paint(string name)
    {
        things.Finish();
        var surfaces = new Surfaces(weather, things, Middle, Reach, ShadowPixels) { LampStrength = LampStrength };
        var (mirrored, cover) = PaintMirror(surfaces);
        var sea = new Sea(weather, eye, surfaces, mirrored, cover, [.. wakes]) { DepthAt = DepthAt };
        var light = new Vector3[eye.Width * eye.Height];
        var far = new float[light.Length];
        // The raster is Fine times larger each way, so a pixel of the picture owns a block of 2 by
        // 2 samples.
        var (fineEye, raster) = (eye.Larger(Fine), new Raster(eye.Larger(Fine), things, Surfaces.IsHole));
        // Rows can run side by side because each writes its own part of light and far.
        Parallel.For(0, eye.Height, y =>
        {
            for (var x = 0; x < eye.Width; x++)
            {
                var way = eye.Ray(x + 0.5f, y + 0.5f);
                var at = y * eye.Width + x;
                var (solid, count) = (Vector3.Zero, 0);
                // Rays that are level or rise count as sky. The limit keeps the division finite:
                // from 10 m up, water ends at 100 km.
                far[at] = way.Y < -1e-4f ? -eye.Place.Y / way.Y : VeryFar;
                for (var i = 0; i < Fine * Fine; i++)
                {
                    var (u, v) = (x * Fine + i % Fine, y * Fine + i / Fine);
                    var hit = raster.Hits[v * fineEye.Width + u];
                    // No hit, or a hit under water, leaves the sample to sea or sky.
                    if (hit == 0 || surfaces.Paint(raster, hit, u + 0.5f, v + 0.5f, fineEye) is not { } colour)
                        continue;
                    (solid, count) = (solid + colour, count + 1);
                    // The raster keeps one over the distance. Where several samples hit, the last
                    // one sets the distance that the puffs are given.
                    far[at] = 1 / raster.Nearness[v * fineEye.Width + u];
                }
                // Sea or sky is worked out once and weighted by the samples left: with three of
                // four solid, it makes up a quarter of the pixel.
                if (count < Fine * Fine)
                    solid += (way.Y < -1e-4f ? sea.Paint(x, y, way) : weather.Sky(way)) * (Fine * Fine - count);
                light[at] = solid / (Fine * Fine);
            }
        });
        // Comes after the loop because puffs spread over many pixels and need all their distances.
        Puff.Paint(puffs, weather, eye, light, null, at => far[at]);
        return new Texture(name, eye.Width, eye.Height, Tone.Develop(light, eye.Width, eye.Height, Exposure));
    }

    /// <summary>
    /// The shallowest shoal within reach wins. Away from all of them the result is VeryFar, which
    /// the sea paints as deep water.
    /// </summary>
    float DepthAt(Vector3 at)
    {
        var least = VeryFar;
        foreach (var (middle, reach, depth) in shoals)
            if (Vector3.Distance(at, middle) < reach)
                least = MathF.Min(least, depth(at));
        return least;
    }

    /// All that stands above the water, as the water sees it.
    (Vector3[] Light, float[] Cover) PaintMirror(Surfaces surfaces)
    {
        // The scene is drawn again from the mirrored eye, with a single look per pixel, as the
        // waves smear it anyway.
        var below = eye.Mirrored();
        var raster = new Raster(below, things, Surfaces.IsHole);
        var (light, cover) = (new Vector3[raster.Hits.Length], new float[raster.Hits.Length]);
        Parallel.For(0, eye.Height, y =>
        {
            // Where nothing is hit, or the hit lies under water, cover stays 0 and the sea shows
            // the sky there.
            for (var x = 0; x < eye.Width; x++)
                if (raster.Hits[y * eye.Width + x] is > 0 and var hit && surfaces.Paint(raster, hit, x + 0.5f, y + 0.5f, eye) is { } colour)
                    (light[y * eye.Width + x], cover[y * eye.Width + x]) = (colour, 1);
        });
        // Puffs that glow are mirrored, plain smoke is not.
        Puff.Paint(puffs.Where(static puff => puff.Glow > 0), weather, below, light, cover, static _ => VeryFar);
        return (light, cover);
    }
}
