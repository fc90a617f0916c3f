namespace Harrowdeep.Ships;

/// The foam of a sea creature: a small ring round every coil, leg and shell where it goes through the water. Each follows its limb as
/// that bends and lifts, and trails behind it when the creature swims.
[Order(610)]
sealed class LimbFoam : Component
{
    /// What doesn't foam: it beats over the water and through it.
    const string Wing = "Wing";
    const float Deeper = 0.6f, // where a second cut tells how a limb leans
        SameLimb = 2.5f,
        MostLean = 1.5f;
    const float TrailPerSpeed = 0.12f,
        LongestTrail = 0.7f,
        Thin = 1.5f; // a shell's foam stays at the shell
    const float Teleport = 25,
        SpeedEase = 2;

    static readonly Property intensity = "_Intensity";

    /// Where a limb goes through the water, in its own space: there, and a little deeper.
    readonly record struct Cut(int Part, Vector3 Place, Vector3 Below, float HalfLength, float HalfBeam);

    struct Ring
    {
        public SceneObject Limb;
        public Cut Cut;
        public MeshRenderer Foam;
    }

    /// By a creature's first part and how many of them are shown.
    static readonly Dictionary<(Mesh, int), Cut[]> known = [];

    Ring[] rings = [];
    Vector3 lastPlace;
    float speed;

    /// Without foam once it has sunk.
    public bool IsShown { get; set; } = true;

    public static LimbFoam Lay(SceneObject creature, IReadOnlyList<MeshRenderer> parts)
    {
        var look = (parts[0].Mesh!, parts.Count);
        if (!known.TryGetValue(look, out var cuts))
            known[look] = cuts = Find(creature, parts);
        var foam = new SceneObject("Limb foam", creature).Add<LimbFoam>();
        foam.lastPlace = creature.Position;
        foam.rings = [.. cuts.Select(cut => foam.Make(parts[cut.Part].Object, cut))];
        return foam;
    }

    Ring Make(SceneObject limb, Cut cut) =>
        new()
        {
            Limb = limb,
            Cut = cut,
            Foam = ContactFoam.LayLimb(Object, cut.HalfLength, cut.HalfBeam),
        };

    protected override void OnLateUpdate()
    {
        var creature = Object.Parent!;
        var (ahead, time) = (ShipBuoyancy.Flat(creature.Forward), Math.Max(Clock.Delta, 1e-4f));
        var way = Vector3.Dot(creature.Position - lastPlace, ahead);
        lastPlace = creature.Position;
        if (MathF.Abs(way) < Teleport)
            speed += (way / time - speed) * Math.Min(1, SpeedEase * time);
        var trail = Math.Clamp(speed * TrailPerSpeed, 0, LongestTrail);
        foreach (ref readonly var ring in rings.AsSpan())
        {
            ring.Foam.IsForcedOff = !IsShown || !ring.Limb;
            if (ring.Foam.IsForcedOff)
                continue;
            var (at, below) = (ring.Limb.ToWorld(ring.Cut.Place), ring.Limb.ToWorld(ring.Cut.Below));
            // As far up or down the limb as the water stands now.
            var lean = (at.Y - creature.Position.Y) / Math.Max(0.1f, at.Y - below.Y);
            at += (below - at) * Math.Clamp(lean, -MostLean, MostLean);
            var place = ring.Foam.Object;
            var drawnOut = ring.Cut.HalfLength < Thin ? trail : 0;
            place.Position = at - ahead * drawnOut;
            place.LocalScale = new Vector3(1, 1, 1 + drawnOut / (ring.Cut.HalfLength + 0.5f));
            // A foot that is lifted out leaves no ring.
            ring.Foam.OwnBlock.Set(intensity, Math.Clamp(2.5f - lean, 0, 1));
        }
    }

    static Cut[] Find(SceneObject creature, IReadOnlyList<MeshRenderer> parts)
    {
        Matrix4x4.Invert(creature.World, out var toCreature);
        var found = new List<Cut>();
        for (var i = 0; i < parts.Count; i++)
        {
            if (parts[i].Name.Contains(Wing, StringComparison.Ordinal))
                continue;
            var place = parts[i].Object.World * toCreature;
            Matrix4x4.Invert(place, out var toLimb);
            var deeper = Waterline(parts[i].Mesh!, place * Matrix4x4.CreateTranslation(0, Deeper, 0));
            foreach (var cut in Waterline(parts[i].Mesh!, place))
            {
                var at = cut.Centre with { Y = 0 };
                var below = at;
                var nearest = SameLimb;
                foreach (var other in deeper)
                    if (Vector2.Distance(new(other.Centre.X, other.Centre.Z), new(at.X, at.Z)) is var away && away < nearest)
                        (nearest, below) = (away, other.Centre);
                below.Y = -Deeper;
                found.Add(new Cut(i, Vector3.Transform(at, toLimb), Vector3.Transform(below, toLimb), cut.Size.Z / 2, cut.Size.X / 2));
            }
        }
        return [.. found];
    }

    /// Boxes round the places where a part goes through the water; an arch does so twice.
    static List<Bounds> Waterline(Mesh mesh, Matrix4x4 toCreature)
    {
        const float near = 0.8f;
        var cuts = new List<Bounds>();
        for (var i = 0; i < mesh.Triangles.Length; i++)
        {
            var next = i % 3 == 2 ? i - 2 : i + 1;
            var a = Vector3.Transform(mesh.Vertices[mesh.Triangles[i]].Position, toCreature);
            var b = Vector3.Transform(mesh.Vertices[mesh.Triangles[next]].Position, toCreature);
            if (a.Y < 0 == b.Y < 0)
                continue;
            var cut = Bounds.None.With(Vector3.Lerp(a, b, a.Y / (a.Y - b.Y)));
            // What it touches becomes one with it.
            for (var other = cuts.Count - 1; other >= 0; other--)
            {
                var apart = Vector3.Abs(cuts[other].Centre - cut.Centre) - (cuts[other].Size + cut.Size) / 2;
                if (Math.Max(apart.X, apart.Z) > near)
                    continue;
                cut = cut.With(cuts[other]);
                cuts.RemoveAt(other);
            }
            cuts.Add(cut);
        }
        return cuts;
    }
}
