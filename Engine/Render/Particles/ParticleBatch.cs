using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// Sorts the particles of all systems from back to front and draws them in one call: glow and smoke mix, because
/// colours are premultiplied and glow covers nothing.
static unsafe class ParticleBatch
{
    const string ShaderName = "Harrowdeep/FxParticle";
    const int Queue = 3050,
        Depths = 1 << 16;

    [StructLayout(LayoutKind.Sequential)]
    struct Quad
    {
        // csharpier-ignore-start
        public Vector4 Place;       // and size
        public Vector4 Colour;
        public Vector4 Axis;        // what it is drawn along, or its turn in X; W tells which
        public Vector4 Tile;        // corner and size on its layer
        public Vector4 Look;        // layer, glow, softness in metres, how much light shapes it
        // csharpier-ignore-end
    }

    /// A shadow lies just above the waves' crests, or they would cut it; under a low sun it falls no farther than this for each metre.
    const float ShadowHeight = 1.2f,
        FarthestShadow = 2.5f,
        UpperHalf = 0.3f,
        FaintestShadow = 0.02f;

    static readonly Property picture = "_MainTex",
        tint = "_TintColor",
        glow = "_Glow",
        softness = "_Softness",
        shape = "_Lit";
    static Quad[] quads = new Quad[1024],
        sorted = new Quad[1024];
    static ushort[] depths = new ushort[1024];
    static readonly int[] places = new int[Depths + 1];
    static int count;
    static Vector3? shadowWay;
    static uint buffer,
        array;

    /// How many were drawn for the last camera.
    public static int Count => count;

    /// Any particle lives at all.
    public static bool IsNeeded
    {
        get
        {
            foreach (var system in Live.All<ParticleSystem>())
                if (system.Count > 0)
                    return true;
            return false;
        }
    }

    public static void Install() => Drawing.On(Queue, Draw);

    static void Draw(Camera camera)
    {
        if (camera.Map.Length > 0)
            return;
        Gather(camera);
        if (count == 0)
            return;
        Sort();
        Costs.Count(count * 2);
        if (Costs.SkipsDevice || Shader.Find(ShaderName) is not { } shader)
            return;
        var program = DeviceProgram.Of(shader);
        if (!program.IsUsable)
            return;
        program.Use(null);
        DeviceState.Set(Blend.Premultiplied, testsDepth: true);
        ParticleSheets.Bind();
        Send();
        Device.Gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)count);
        Device.Gl.BindVertexArray(0);
    }

    static void Gather(Camera camera)
    {
        count = 0;
        var (eye, forward) = (camera.Position, camera.Object.Forward);
        if (camera.OwnView is { } view)
            forward = new Vector3(view.M13, view.M23, view.M33);
        var frustum = new Frustum(camera.View * camera.Projection);
        // Size at one metre that fills the picture.
        var fills = 2 / Math.Max(0.01f, MathF.Abs(camera.Projection.M22));
        shadowWay = ShadowWay(camera);
        foreach (var system in Live.All<ParticleSystem>())
        {
            if (system.Count == 0 || !system.IsLive || (camera.Layers >> system.Object.Layer & 1) == 0)
                continue;
            if (!frustum.Sees(system.Bounds) || system.Object.IsHidden)
                continue;
            if (system.Material.OrNull() is { } material)
                Add(system, material, eye, forward, fills);
        }
    }

    static void Add(ParticleSystem system, Material material, Vector3 eye, Vector3 forward, float fills)
    {
        var layer = material.Texture(picture) is { } texture ? ParticleSheets.LayerOf(texture) : ParticleSheets.LayerOf(white);
        var look = new Vector4(layer, material.Float(glow), material.Float(softness), material.Float(shape));
        var colour = material.Has(tint) ? material.Colour(tint).Linear : Vector4.One;
        var (columns, rows) = system.Sheet;
        var tile = new Vector2(1f / columns, 1f / rows);
        var isLocal = !system.IsInWorld;
        var world = system.Object.World;
        var scale = isLocal ? system.Object.WorldScale.Y : 1;
        foreach (ref readonly var one in system.Particles)
        {
            var place = isLocal ? Vector3.Transform(one.Place, world) : one.Place;
            var far = Vector3.Dot(place - eye, forward);
            if (far <= 0.1f)
                continue;
            if (count == quads.Length)
                Grow();
            var size = Math.Min(system.SizeOf(one) * scale, system.LargestOnScreen * fills * far);
            var number = system.Tiles switch
            {
                ParticleTiles.Random => (int)(one.Lot * 0.999f * columns * rows),
                ParticleTiles.Played => (int)(one.Age / one.Life * 0.999f * columns * rows),
                _ => 0,
            };
            quads[count] = new Quad
            {
                Place = new Vector4(place, size),
                Colour = system.ColourOf(one) * colour,
                Axis = AxisOf(system, one, size, isLocal, world),
                Tile = new Vector4(number % columns * tile.X, number / columns * tile.Y, tile.X, tile.Y),
                Look = look,
            };
            depths[count++] = DepthOf(far - system.SortingOffset);
            if (shadowWay != null && system.Shade > 0 && place.Y > 0)
                AddShadow(quads[count - 1], shadowWay.Value, system.Shade, eye, forward);
        }
    }

    /// The same picture, dark and level, where the sun throws it.
    static void AddShadow(in Quad of, Vector3 way, float shade, Vector3 eye, Vector3 forward)
    {
        var place = new Vector3(of.Place.X, of.Place.Y, of.Place.Z);
        // A billow is as high as it is broad: what its upper half keeps off is seen beside it.
        place += way * (place.Y + UpperHalf * of.Place.W);
        place.Y = ShadowHeight;
        var far = Vector3.Dot(place - eye, forward);
        if (far <= 0.1f || of.Colour.W * shade < FaintestShadow)
            return;
        if (count == quads.Length)
            Grow();
        quads[count] = of with
        {
            Place = new Vector4(place, of.Place.W),
            Colour = new Vector4(0, 0, 0, of.Colour.W * shade),
            Axis = of.Axis with { W = 2 },
            Look = new Vector4(of.Look.X, 0, 0, 0),
        };
        depths[count++] = DepthOf(far);
    }

    /// Level metres that a shadow moves for each metre of height; none where the picture has no shadows.
    static Vector3? ShadowWay(Camera camera)
    {
        if (Quality.ShadowSize == 0 || !camera.ShowsShadows || Light.Sun.OrNull() is not { CastsShadows: true } sun)
            return null;
        var shines = sun.Object.Forward;
        if (shines.Y >= 0)
            return null;
        var level = new Vector3(shines.X, 0, shines.Z) / -shines.Y;
        var length = level.Length();
        return length > FarthestShadow ? level * (FarthestShadow / length) : level;
    }

    static readonly Texture white = new("Speck", 1, 1, [255, 255, 255, 255]);

    static Vector4 AxisOf(ParticleSystem system, in Particle one, float size, bool isLocal, in Matrix4x4 world)
    {
        switch (system.Facing)
        {
            case ParticleFacing.Stretched:
                var speed = isLocal ? Vector3.TransformNormal(one.Speed, world) : one.Speed;
                var pace = speed.Length();
                if (pace < 1e-3f)
                    return new Vector4(one.Turn, system.Shape.X, system.Shape.Y, 0);
                return new Vector4(speed / pace * (size * system.LengthStretch + pace * system.SpeedStretch), 1);
            case ParticleFacing.Flat:
                return new Vector4(one.Turn, system.Shape.X, system.Shape.Y, 2);
            default:
                return new Vector4(one.Turn, system.Shape.X, system.Shape.Y, 0);
        }
    }

    /// Finer near the eye, where it shows: the upper half of a positive float's bits sorts like the number itself.
    static ushort DepthOf(float far) => (ushort)(BitConverter.SingleToUInt32Bits(Math.Clamp(far, 0.25f, 16000)) >> 13);

    /// A counting sort: the same time for any order, and no garbage.
    static void Sort()
    {
        Array.Clear(places);
        for (var i = 0; i < count; i++)
            places[Depths - 1 - depths[i] + 1]++;
        for (var i = 0; i < Depths; i++)
            places[i + 1] += places[i];
        for (var i = 0; i < count; i++)
            sorted[places[Depths - 1 - depths[i]]++] = quads[i];
    }

    static void Grow()
    {
        Array.Resize(ref quads, count * 2);
        Array.Resize(ref depths, count * 2);
        sorted = new Quad[count * 2];
    }

    static void Send()
    {
        var gl = Device.Gl;
        if (array == 0)
        {
            (array, buffer) = (gl.GenVertexArray(), gl.GenBuffer());
            gl.BindVertexArray(array);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
            for (uint i = 0; i < 5; i++)
            {
                gl.EnableVertexAttribArray(i);
                gl.VertexAttribPointer(i, 4, VertexAttribPointerType.Float, false, (uint)sizeof(Quad), (void*)(i * 16));
                gl.VertexAttribDivisor(i, 1);
            }
        }
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        fixed (Quad* from = sorted)
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * sizeof(Quad)), from, BufferUsageARB.StreamDraw);
    }
}
