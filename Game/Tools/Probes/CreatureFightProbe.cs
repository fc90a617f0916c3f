/*
 * Finds two kinds of sea creature in region 2-1, lays the ship beside each and takes pictures
 * whenever one strikes. Play lends one camera to Film for each kind and ends it afterwards, then
 * writes the notes to a file and always finishes as passed.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Films what sea creatures do with a ship beside them. It passes no verdict.
public sealed class CreatureFightProbe : DuelProbe
{
    /// <summary>
    /// Looked at between strikes, which take three frames each: after six filming goes on, and it
    /// stops at nine.
    /// </summary>
    const int MostFrames = 8;
    const double Watched = 14;

    static readonly string[] kinds = ["reefcoil", "clawmaw"];

    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss_fff}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        var camera = new PortraitCamera("CreatureFightCam", 42);
        if (SeaWorld.ByCode("2-1") is { } waters)
            foreach (var kind in kinds)
                if (NpcCatalog.Sea1["2-1"].LastOrDefault(line => line.type == kind) is { } entry)
                    yield return Wait.For(Film(camera, waters.offset, entry));
        camera.End();
        AtomicFile.Write(Path.Combine(Folder, "creature_fight_result.txt"), Notes);
        Finish(true, Notes);
    }

    IEnumerator<Wait> Film(PortraitCamera camera, Vector3 waters, NpcSpawn entry)
    {
        var (creature, kind) = ((NpcIdentity?)null, entry.type);
        // Tries the creature's listed centre first (-1), then a grid of three by three points 330
        // m apart: i = 5 is 330 m east in X and 0 in Z.
        for (var i = -1; i < 9 && !creature; i++)
        {
            Motor.DevTeleport(
                (waters + (i < 0 ? entry.center : new Vector3(330 * (i % 3 - 1), 0, 330 * (i / 3 - 1)))) with
                {
                    Y = 0.3f,
                },
                Quaternion.Identity
            );
            for (var look = 0; look < 6 && !creature; look++)
            {
                yield return Wait.ForReal(0.5);
                creature = Array.Find(Afloat(), one => one.Type?.id == kind);
            }
        }
        if (!creature)
        {
            Note(kind + ": not found");
            yield break;
        }
        SailBeside(creature, 32);
        Motor.Stop();
        var motion = creature.Object.AllBelow<CreatureMotion>(true).FirstOrDefault();
        // Begins at the latest attack, so that one made before filming is not counted.
        var (strikes, frames, last) = (0, 0, motion ? motion.LastAttack : -1);
        for (var began = Clock.Unscaled; frames < MostFrames && Clock.Unscaled - began < Watched && creature; )
        {
            var (from, to) = (creature.Position, Ship.Position);
            // Aims 40% of the way from creature to ship and films from the side. With the ship 32
            // m off along Z, the camera stands at (55, 16, 12.8) and looks at (0, 3, 12.8).
            var middle = from + 0.4f * (to - from);
            camera.Look(
                middle + 55 * Vector3.Cross(Vector3.UnitY, Vector3.Normalize(to - from)) + new Vector3(0, 16, 0),
                middle + new Vector3(0, 3, 0)
            );
            if (motion && motion.LastAttack > last)
            {
                last = motion.LastAttack;
                for (var i = 0; i < 3; i++, frames++)
                {
                    yield return Wait.ForReal(0.15);
                    yield return Wait.For(Snap($"fight_{kind}_strike{strikes + 1}_{i}"));
                }
                strikes++;
            }
            yield return Wait.NextFrame;
        }
        camera.Off();
        // The creature may have vanished during filming, hence the null-tolerant name.
        Note($"{kind} ({creature.OrNull()?.Name}): {strikes} strikes, {frames} frames");
    }
}
