/*
 * Gathers what one view shows and issues it as instanced draw calls. Gather empties the list and
 * lets the visible renderers call Add, which cuts each mesh into stretches of one material and
 * gives every stretch a sort key. Arrange then sorts, joins neighbours into calls and writes their
 * instances in the same order. After that Draw can run several times over different ranges of
 * queues, as it only reads what the last Gather left.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// What one camera draws, sorted so that equal things go to the device in one call.
sealed unsafe class DrawList
{
    /// From this queue on things are see-through and drawn from back to front.
    public const int SeeThrough = 3000;

    struct Item
    {
        public Renderer Renderer;
        public Mesh Mesh;
        public Material Material;
        public int Start,
            Count;
        public Matrix4x4 Place;
        /// <summary>
        /// Null for a single thing, which uses Place. Otherwise one matrix for each copy, and Tints
        /// must be at least as long.
        /// </summary>
        public Matrix4x4[]? Places;
        public Vector4[]? Tints;
    }

    /// <summary>
    /// Item is an index into items, not into order. Of joined things it names the first, whose
    /// material and block then serve the whole call.
    /// </summary>
    readonly record struct Call(int Item, int FirstInstance, int Instances);

    readonly InstanceBuffer instances = new();
    readonly bool isForShadows;
    Item[] items = new Item[256];
    ulong[] keys = new ulong[256];
    /// <summary>
    /// Indices into items. Only these move when the keys are sorted, so the large items stay where
    /// they were added.
    /// </summary>
    int[] order = new int[256];
    Call[] calls = new Call[256];
    int count,
        callCount;
    Frustum frustum;
    string map = "";
    (string Shader, Material With)? repaint;

    public DrawList(bool forShadows = false) => isForShadows = forShadows;

    /// Where distances are measured from.
    public Vector3 Eye { get; private set; }
    public bool NeedsSceneDepth { get; private set; }

    /// <summary>
    /// MeshRenderer multiplies its distance by this, so a larger factor brings the plainer meshes
    /// sooner.
    /// </summary>
    public float DetailFall(Renderer of) => Quality.DetailFall * (isForShadows ? of.ShadowFall : 1);

    public bool Sees(in Bounds bounds) => frustum.Sees(bounds);

    /// Collects everything that the camera sees through this view.
    public void Gather(Camera camera, in Matrix4x4 viewProjection, Vector3 eye)
    {
        // Lets go of the last view's meshes, materials and renderers; the arrays keep their size.
        Array.Clear(items, 0, count);
        count = 0;
        callCount = 0;
        Eye = eye;
        NeedsSceneDepth = false;
        frustum = new Frustum(viewProjection);
        (map, repaint) = (camera.Map, camera.Repaint);
        foreach (var renderer in Live.All<Renderer>())
        {
            // Layers is a mask with one bit for each layer: a value of 5 shows layers 0 and 2, but
            // not 1.
            if (!renderer.IsLive || renderer.IsForcedOff || (camera.Layers >> renderer.Object.Layer & 1) == 0)
                continue;
            if (isForShadows && !renderer.CastsShadows || !frustum.Sees(renderer.Bounds) || renderer.Object.IsHidden)
                continue;
            // A shadow view leaves this mark alone, so being seen only by the sun does not count.
            if (!isForShadows)
                renderer.seenIn = Clock.Frame;
            renderer.Draw(this, camera);
        }
        Arrange();
    }

    public void Add(Renderer renderer, Mesh mesh, in Matrix4x4 place) => Add(renderer, mesh, place, null, null);

    /// Many copies; each has a tint in place of the first value that the shader takes per instance.
    public void Add(Renderer renderer, Mesh mesh, Matrix4x4[] places, Vector4[] tints) => Add(renderer, mesh, places[0], places, tints);

    void Add(Renderer renderer, Mesh mesh, in Matrix4x4 place, Matrix4x4[]? places, Vector4[]? tints)
    {
        var materials = renderer.Materials;
        if (materials.Length == 0)
            return;
        // Neighbouring parts of one material are one stretch.
        for (int i = 0, next; i < mesh.Parts.Length; i = next)
        {
            // The last material serves all parts beyond the list. With 2 materials and 4 parts,
            // parts 1 to 3 take material 1 and become one stretch.
            var material = materials[Math.Min(i, materials.Length - 1)];
            var length = mesh.Parts[i].Count;
            // A stretch keeps the first part's Start and the sum of the counts, which is right
            // only if the indices of neighbouring parts follow one another.
            for (next = i + 1; next < mesh.Parts.Length && materials[Math.Min(next, materials.Length - 1)] == material; next++)
                length += mesh.Parts[next].Count;
            // A repainting camera swaps the materials of one shader for its own and turns all
            // others into null, which the next test drops.
            if (repaint is { } other)
                material = material?.Shader.Name == other.Shader ? other.With : null;
            if (!material || length == 0 || material.Shader.Map != map || isForShadows && !material.Shader.CastsShadows)
                continue;
            if (count == items.Length)
                Grow();
            items[count] = new Item
            {
                Renderer = renderer,
                Mesh = mesh,
                Material = material,
                Start = mesh.Parts[i].Start,
                Count = length,
                Place = place,
                Places = places,
                Tints = tints,
            };
            // Those with a call of their own lie last, or they would cut the others' in two.
            keys[count] = Key(renderer, mesh, material, HasOwnCall(items[count]) ? i | 0x800 : i);
            // Starts as the item's own index; Arrange sorts it along with the key.
            order[count] = count;
            count++;
            NeedsSceneDepth |= material.Shader.NeedsSceneDepth;
        }
    }

    /// <summary>
    /// Calls grow too, although only Arrange fills them: there is at most one call for each item,
    /// so Arrange needs no check of its own.
    /// </summary>
    void Grow()
    {
        Array.Resize(ref items, count * 2);
        Array.Resize(ref keys, count * 2);
        Array.Resize(ref order, count * 2);
        Array.Resize(ref calls, count * 2);
    }

    ulong Key(Renderer renderer, Mesh mesh, Material material, int part)
    {
        // The queue takes the top 12 bits and outweighs everything else. Below it solid things and
        // shadows have 18 bits of material, 22 of mesh and 12 of part, so that equal things become
        // neighbours. Two meshes may share a hash; that can only cost extra calls, as Joins
        // compares the meshes themselves.
        var queue = (ulong)Math.Clamp(material.Queue, 0, 4095) << 52;
        if (material.Queue < SeeThrough || isForShadows)
            return queue
                | (ulong)(material.Number & 0x3ffff) << 34
                | (ulong)(RuntimeHelpers.GetHashCode(mesh) & 0x3fffff) << 12
                | (uint)part;
        // Nearness is 1 at the eye and 0 from 10000 on, so rising keys draw the farthest first. At
        // a distance of 2500 it is 0.75. SortingOrder lies above it in the key and wins over
        // distance; the material only settles ties.
        var nearness = 1 - Math.Clamp(Vector3.Distance(renderer.Bounds.Centre, Eye) / 10000, 0, 1);
        return queue
            | (ulong)(Math.Clamp(renderer.SortingOrder, -2048, 2047) + 2048) << 40
            | (ulong)(nearness * 0xffffff) << 16
            | (uint)(material.Number & 0xffff);
    }

    /// Sorts, joins equal neighbours and fills the instance buffer.
    void Arrange()
    {
        Array.Sort(keys, order, 0, count);
        instances.Clear();
        for (var i = 0; i < count; i++)
        {
            ref var item = ref items[order[i]];
            var first = instances.Count;
            Fill(item);
            // Fill has just appended to the buffer, so the instances of joined items lie together
            // and the last call only gets longer. If it began at 10 and the count is now 12, it
            // has 2 instances.
            if (i > 0 && Joins(items[order[i - 1]], item))
                calls[callCount - 1] = calls[callCount - 1] with { Instances = instances.Count - calls[callCount - 1].FirstInstance };
            else
                calls[callCount++] = new Call(order[i], first, instances.Count - first);
        }
        if (!Costs.SkipsDevice)
            instances.Send();
    }

    static bool Joins(in Item a, in Item b) =>
        a.Mesh == b.Mesh && a.Material == b.Material && a.Start == b.Start && !HasOwnCall(a) && !HasOwnCall(b);

    /// The renderer's own values hold some that the shader does not take per instance.
    static bool HasOwnCall(in Item item)
    {
        if (item.Renderer.Block is not { } block)
            return false;
        // Such a value can only be set for a whole call, so the item cannot share one. Entries
        // that the shader does not read at all do no harm.
        foreach (ref readonly var entry in block.Entries)
            if (!item.Material.Shader.IsInstanced(entry.Number) && item.Material.Shader.Reads(entry.Number))
                return true;
        return false;
    }

    void Fill(in Item item)
    {
        var values = new Instance();
        // More0 to More2 seen as one run of floats: a start of 5 is More1.Y.
        var floats = new Span<float>(&values.More0, Shader.InstanceFloats);
        foreach (var (number, start, length) in item.Material.Shader.Instanced)
        {
            // The renderer's own value goes before the material's; a negative index from Find
            // means that it has none.
            var value =
                item.Renderer.Block is { } block && block.Find(number) is var at and >= 0
                    ? block.Entries[at].Value
                    : item.Material.Values.Vector(number);
            for (var i = 0; i < length; i++)
                floats[start + i] = value[i];
        }
        if (item.Places == null)
        {
            values.Place(item.Place);
            instances.Add() = values;
            return;
        }
        for (var i = 0; i < item.Places.Length; i++)
        {
            values.Place(item.Places[i]);
            // Replaces whatever the loop above put into More0; More1 and More2 stay the same for
            // all copies.
            values.More0 = item.Tints![i];
            instances.Add() = values;
        }
    }

    /// Draws the calls whose queue lies in [from, to).
    public void Draw(int from, int to)
    {
        for (var i = 0; i < callCount; i++)
        {
            var (at, firstInstance, instanceCount) = calls[i];
            ref readonly var item = ref items[at];
            if (item.Material.Queue < from || item.Material.Queue >= to)
                continue;
            // Counts triangles even when the device is skipped: 36 indices and 10 instances make
            // 120.
            Costs.Count(item.Count / 3 * instanceCount);
            if (Costs.SkipsDevice)
                continue;
            var program = DeviceProgram.Of(item.Material.Shader, isForShadows);
            if (!program.IsUsable)
                continue;
            // The first item's block is enough for joined ones: what differs between them and is
            // read by the shader comes from the instance buffer.
            program.Use(item.Material.Values, item.Renderer.Block);
            if (!isForShadows)
                DeviceState.Set(item.Material);
            // Turns an instance number into bytes: instance 10 begins at byte 960.
            DeviceMesh.Of(item.Mesh).Bind(instances.Id, firstInstance * InstanceBuffer.Stride);
            // Start counts indices but the device wants a byte offset, at 4 bytes for each
            // unsigned int: 300 becomes 1200.
            Device.Gl.DrawElementsInstanced(
                PrimitiveType.Triangles,
                (uint)item.Count,
                DrawElementsType.UnsignedInt,
                (void*)(item.Start * 4),
                (uint)instanceCount
            );
        }
    }
}
