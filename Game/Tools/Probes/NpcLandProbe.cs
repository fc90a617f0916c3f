/*
 * Searches the regions for NPC ships that lie over ground instead of water. Play visits nine
 * places in each region, tests the ships it meets with LandUnder and adds up the counts. A region
 * with stranded ships gets a line from Describe and a picture of the first one from Show. The
 * navigation grid must be built before the tour, because OpenNear and Describe both ask it. The
 * run passes when ships were seen and none was ashore.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Looks at the sea's own ships in every region: none may stand on land.
public sealed class NpcLandProbe : Probe
{
    /// <summary>
    /// The ray starts at 120 and runs 140 down, to a height of -20. Ground counts as land from -0.6
    /// upwards.
    /// </summary>
    const float Step = 360,
        RayFrom = 120,
        RayLength = 140,
        UnderWater = -0.6f;
    const int MostText = 399;

    protected override string PictureName(string name) => name + ".png";

    protected override ResultLine Result(bool ok, string log) => new ResultLine().ExactTime().Flag("ok", ok).Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        // A sunk captain is put back to sea before the tour.
        if (Hull.Hp <= 0)
        {
            Hull.RespawnAtSeaServerRpc();
            yield return Wait.ForReal(4);
        }
        ShipNavGrid.EnsureBuilt(720);
        var (seen, ashore) = (0, 0);
        foreach (var region in SeaWorld.Regions)
        {
            // Names already met, kept for one region: its nine places overlap in view, and a ship
            // seen from two of them counts once.
            var (known, stranded, ships) = (new HashSet<string>(), new List<ShipHullHealth>(), 0);
            for (var x = -1; x <= 1; x++)
            for (var z = -1; z <= 1; z++)
            {
                Motor.DevTeleport(OpenNear(region.offset + new Vector3(Step * x, 0, Step * z)), Quaternion.Identity);
                yield return Wait.ForReal(3.5);
                foreach (var ship in Live.All<ShipHullHealth>().ToArray())
                {
                    // A ship seen across the border is left to her own region's turn.
                    if (!known.Add(ship.Name) || ship.IsSunk || ship.IsPlayerShip || SeaWorld.ZoneAt(ship.Position) != region)
                        continue;
                    // Structures and creatures are not judged. A ship whose type is missing still
                    // is.
                    if (ship.Get<NpcIdentity>()?.Type is { structure: true } or { creature: true })
                        continue;
                    ships++;
                    if (LandUnder(ship.Position) != null)
                        stranded.Add(ship);
                }
            }
            (seen, ashore) = (seen + ships, ashore + stranded.Count);
            Note($"{region.code}: {ships} NPC ships, {stranded.Count} on land {Describe(stranded)}");
            if (stranded.Count > 0)
                yield return Wait.For(Show(stranded[0].Position, "stuck_" + region.code));
        }
        // Seeing no ships at all is a failure too, since then nothing was tested.
        Finish(ashore == 0 && seen > 0, $"{seen} NPC ships seen, {ashore} on land; {Notes}");
    }

    static Vector3 OpenNear(Vector3 place)
    {
        // Goes on by (37, 23) until there is open water, at most 12 times, which is 444 and 276 in
        // all. The place after the last step is taken as it is.
        for (var i = 0; i < 12 && !ShipNavGrid.OpenWater(place, 30); i++)
            place += new Vector3(37, 0, 23);
        return place;
    }

    static string Describe(List<ShipHullHealth> ships)
    {
        var text = "";
        foreach (var ship in ships)
            if (text.Length <= MostText)
                text +=
                    $"{ship.Name.Replace("Npc_", "")} at {ship.Position.X:0},{ship.Position.Z:0} on {LandUnder(ship.Position)} grid-land {ShipNavGrid.Blocked(ship.Position)}, ";
        return text;
    }

    /// The name of the ground above the water; ships are none.
    static string? LandUnder(Vector3 place)
    {
        var hits = new RayHit[32];
        var count = Physics.RaycastAll(place with { Y = RayFrom }, -Vector3.UnitY, RayLength, hits);
        // The highest fitting hit wins, and hits on ships are passed over so that a hull does not
        // hide the ground below. Hits at 4 (her deck), 0.2 (sand) and -8 (seabed) give the sand.
        // With no fit the default hit has no collider, and the answer is null.
        return hits[..count]
            .OrderByDescending(static hit => hit.Point.Y)
            .FirstOrDefault(static hit => hit.Point.Y >= UnderWater && !hit.Collider.Object.GetAbove<ShipHullHealth>())
            .Collider.OrNull()
            ?.Name;
    }

    IEnumerator<Wait> Show(Vector3 place, string picture)
    {
        var camera = ShipCameraFollow.Instance.OrNull();
        camera?.LookAtPoint(place);
        camera?.SetZoom(2);
        yield return Wait.ForReal(1.5);
        yield return Wait.For(Snap(picture));
        // Gives the camera back to the ship before the tour goes on.
        camera?.Recenter();
    }
}
