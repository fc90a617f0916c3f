/*
 * Tours the sea and photographs one ship of each planned kind, after two pictures of the fog bank.
 * Play walks the spawn plan and hands each new kind to Planned, then hunts the one-off kinds with
 * Rare. Both teleport about until the kind turns up, go alongside, look her up again and pass her
 * to Portrait. The portrait camera is shared by these steps, so it is made before the first and
 * ended after the last. The run passes when every planned kind was found in her own look.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A portrait of every kind that the sea's plan sends out, each in its own look.
public sealed class NpcGalleryProbe : DuelProbe
{
    const float Grid = 330;

    /// <summary>
    /// Hunted outside the plan: a missing one is noted but does not fail the run.
    /// </summary>
    static readonly string[] rare = ["duskwing", "raider_commodore", "drowned_commodore", "clawling"];

    PortraitCamera portrait = null!;
    /// <summary>
    /// Planned kinds only. A kind is wanted as soon as its search starts, but found only if she
    /// also wears her own look.
    /// </summary>
    int found,
        wanted;

    protected override string NoShip => "no ship or sea not active";

    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss}_{name}.png";

    protected override ResultLine Result(bool ok, string log) =>
        new ResultLine().Time().Flag("ok", ok).Number("found", found).Number("wanted", wanted).Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        if (!SeaWorld.Active)
        {
            Finish(false, NoShip);
            yield break;
        }
        yield return Wait.ForReal(4);
        portrait = new PortraitCamera("NpcGalleryCamera", 34);
        yield return Wait.For(Fog());
        var done = new HashSet<string>();
        foreach (var (code, plan) in NpcCatalog.Sea1)
            if (SeaWorld.ByCode(code) is { } region)
                foreach (var entry in plan)
                    if (done.Add(entry.type))
                        yield return Wait.For(Planned(region, entry));
        foreach (var kind in rare)
            yield return Wait.For(Rare(kind));
        portrait.End();
        // Without the second test an empty plan would pass, as 0 equals 0.
        Finish(found == wanted && found > 0, Notes);
    }

    IEnumerator<Wait> Fog()
    {
        var outside = FogBank.Center + new Vector3(330, 0.3f, -200);
        Motor.DevTeleport(outside, Turn.Along(Flat(FogBank.Center - outside)));
        yield return Wait.ForReal(3);
        // The eye is 20 behind the captain on the line to the bank and 18 above him, which puts
        // the bank beyond him in the picture.
        portrait.Look(
            outside + new Vector3(0, 18, 0) - 20 * Vector3.Normalize(FogBank.Center - outside),
            FogBank.Center + new Vector3(0, 15, 0)
        );
        yield return Wait.For(Picture("fogbank_outside"));
        Motor.DevTeleport(FogBank.Center + new Vector3(40, 0.3f, -30), Quaternion.Identity);
        yield return Wait.ForReal(4);
        // Picture has switched the portrait camera off, so this one shows the bank as the player
        // sees it.
        yield return Wait.For(Snap("fogbank_inside"));
        Note($"fog bank intensity inside={FogBank.Intensity:0.00}");
    }

    /// The subject sails on until the shutter clicks.
    IEnumerator<Wait> Portrait(NpcIdentity npc, float size, float height, string name)
    {
        // She is framed anew each frame because she moves, and tested each time because she may
        // vanish.
        for (var until = Clock.Unscaled + 0.4; npc && Clock.Unscaled < until; )
        {
            portrait.Frame(npc.Object, size, height);
            yield return Wait.NextFrame;
        }
        // The snapshot is stepped by hand instead of being waited for, so that the camera can be
        // set again between its steps.
        using var shutter = Snap(name);
        while (shutter.MoveNext())
        {
            if (npc)
                portrait.Frame(npc.Object, size, height);
            yield return shutter.Current;
        }
        portrait.Off();
    }

    IEnumerator<Wait> Picture(string name)
    {
        yield return Wait.ForReal(0.4);
        yield return Wait.For(Snap(name));
        portrait.Off();
    }

    IEnumerator<Wait> Planned(SeaWorld.Region region, NpcSpawn entry)
    {
        wanted++;
        var (centre, npc) = (region.offset + entry.center, (NpcIdentity?)null);
        foreach (var place in GridOf(region.offset, Grid).Prepend(centre))
        {
            Motor.DevTeleport(place with { Y = 0.3f }, Quaternion.Identity);
            // The planned centre gets up to 6 s for her to appear, the grid places 3 s. The wait
            // ends as soon as she is there.
            for (var t = 0.0; t < (place == centre ? 6 : 3) && !npc; t += 0.5)
            {
                yield return Wait.ForReal(0.5);
                npc = NearestOf(entry.type);
            }
            if (npc)
                break;
        }
        if (!npc)
        {
            Note($"{entry.type}: not found near {region.code}");
            yield break;
        }
        SailBeside(npc, -70);
        yield return Wait.ForReal(2.5);
        // On the way she may have gone out of sight and come back as another object.
        npc = NearestOf(entry.type);
        if (!npc)
        {
            Note($"{entry.type}: lost sight of in {region.code}");
            yield break;
        }
        var isDressed = IsDressed(npc);
        // The portrait is taken either way, so that a ship without her look can be seen too.
        if (isDressed)
            found++;
        Note($"{entry.type} in {region.code}: {npc.Name}, visual swapped={isDressed}, hp={npc.Get<ShipHullHealth>()!.MaxHp:0}");
        yield return Wait.For(Portrait(npc, SizeOf(npc.Object), 0.22f, $"npc_{entry.type}_{region.code}"));
    }

    IEnumerator<Wait> Rare(string kind)
    {
        var npc = (NpcIdentity?)null;
        // No plan tells where these are, so the grids of all regions are searched, 1.5 s at each
        // place.
        foreach (var place in SeaWorld.Regions.SelectMany(static region => GridOf(region.offset, Grid)))
        {
            Motor.DevTeleport(place with { Y = 0.3f }, Quaternion.Identity);
            yield return Wait.ForReal(1.5);
            npc = Array.Find(Afloat(), one => one.Type?.id == kind);
            if (npc)
                break;
        }
        if (!npc)
        {
            Note($"{kind}: not afloat");
            yield break;
        }
        SailBeside(npc, -80);
        yield return Wait.ForReal(2.5);
        npc = NearestOf(kind);
        if (!npc)
        {
            Note($"{kind}: lost sight of");
            yield break;
        }
        var zone = SeaWorld.ZoneAt(npc.Position)?.code;
        Note($"{kind} (one-off) in {zone}: {npc.Name}, visual swapped={IsDressed(npc)}");
        // The framing size is fixed here, not measured: 8 for the clawling, 26 for the others.
        // Outside the zones the name ends in "sea".
        yield return Wait.For(Portrait(npc, kind == "clawling" ? 8 : 26, 0.2f, $"npc_{kind}_{zone ?? "sea"}"));
    }

    /// <summary>
    /// The look is a child object named after the kind's visual, with colons turned to underscores:
    /// "a:b" is sought as "Visual_Npc_a_b". A ship with no type counts as undressed.
    /// </summary>
    static bool IsDressed(NpcIdentity npc) =>
        npc.Type is { } kind && npc.Object.Children.Any(child => child.Name == "Visual_Npc_" + kind.visual.Replace(':', '_'));

    static float SizeOf(SceneObject ship)
    {
        // The longer level side of the hull mesh, so masts do not count: 8 wide, 30 high and 24
        // long gives 24. Without such a mesh 20 is assumed.
        var hull = ship.AllBelow<MeshRenderer>(false).FirstOrDefault(static part => part.Name.EndsWith("_Hull", StringComparison.Ordinal));
        return hull ? Math.Max(hull.Bounds.Size.X, hull.Bounds.Size.Z) : 20;
    }
}
