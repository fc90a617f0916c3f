/*
 * Renders large stills of the ship in each region and then of broadsides exchanged with another
 * ship. Play fits out the ship, makes one still camera for the whole run, visits the regions,
 * looks for a foe and ends with the battle if there is one. FindFoe stores the foe, and Exchange
 * calls it again when she is lost. Pictures go through Take, which counts them, and that count
 * numbers the files and decides the result. Camera positions are passed as functions, because the
 * ships keep moving until the picture is drawn.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Stills for the game's opening: the ship in all regions, then broadsides exchanged with a ship of the sea's own.
/// `--intro-design` names the ship, which the captain must own or be able to buy.
public sealed class IntroShotsProbe : DuelProbe
{
    const int Width = 3840,
        Height = 2160;
    /// <summary>
    /// Waterline is the height at which the ship is set down, Farthest how far she may stray from a
    /// region's start, and SearchStep the spacing of the grid searched for foes.
    /// </summary>
    const float Waterline = 0.3f,
        Alongside = 55,
        Farthest = 150,
        SearchStep = 300;

    /// From the ship: how far ahead, to the right and up the camera stands, and where it looks.
    // csharpier-ignore
    static readonly (string Name, Vector3 From, Vector3 At, float FieldOfView)[] views =
    [
        ("hero",   new( 24,  5,    33), new(0, 7,    2), 46),
        ("low",    new(-36,  1.4f,  8), new(0, 8,    3), 32),
        ("bow",    new(  5,  2,    44), new(0, 8.5f, 0), 34),
        ("aerial", new( 28, 30,   -45), new(0, 0,   30), 46),
    ];

    StillCamera still = null!;
    ShipHullHealth? foe;
    int shots;

    protected override string NoShip => "no ship or sea not active";

    /// <summary>
    /// Success is judged by the count alone: one picture is enough, even if no battle took place.
    /// </summary>
    protected override ResultLine Result(bool ok, string log) =>
        new ResultLine().Time().Flag("ok", shots > 0).Number("shots", shots).Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        // Leaves before the camera is made, so there is nothing to clear away.
        if (!SeaWorld.Active)
        {
            Finish(false, NoShip);
            yield break;
        }
        yield return Wait.ForReal(3);
        yield return Wait.For(Outfit(CommandLine.Get("--intro-design") ?? "elite_1"));
        var mood = new Grade
        {
            Exposure = 1.04f,
            Glow = 1.25f,
            Contrast = 1.14f,
            Saturation = 1.16f,
            Vignette = 0.4f,
        };
        still = StillCamera.Make("IntroShotCam", Width, Height, mood);
        // The list is copied first, so that switching objects off can't change it while it is
        // walked.
        foreach (var glitters in Live.All<SeaGlitters>().ToArray())
            glitters.Object.Active = false;
        foreach (var region in SeaWorld.Regions)
            yield return Wait.For(Visit(region));
        yield return Wait.For(FindFoe());
        // Without a foe or the effects the battle is only noted as missing, and the pictures of
        // the regions still count.
        if (foe && NavalFx.Available)
            yield return Wait.For(Fight());
        else
            Note("no NPC for the battle");
        still.Object.Destroy();
        Finish(shots > 0, Notes);
    }

    IEnumerator<Wait> Outfit(string design)
    {
        if (Captain.Design != design)
        {
            // Ordered without asking whether she is owned already. The pause lets the purchase go
            // through before the design is fitted.
            Captain.Shop(ShopOp.BuyDesign, design);
            yield return Wait.ForReal(1.5);
            Captain.Shop(ShopOp.EquipDesign, design);
            yield return MapTravel.Patiently(() => Captain.Design == design, 6);
        }
        // Notes the design she really sails, so an order that failed shows in the result.
        Note($"design {Captain.Design}");
    }

    /// Where pictures take long she would sail on into the next island, so now and then she begins anew.
    IEnumerator<Wait> Visit(SeaWorld.Region region)
    {
        var start = region.offset + new Vector3(-60, Waterline, -120);
        Motor.DevTeleport(start, Quaternion.Identity);
        yield return Wait.ForReal(1);
        foreach (var (name, from, at, fieldOfView) in views)
        {
            // The first view always begins at the start, the others only once she is more than 150
            // away. The six seconds that follow put her under way again before the picture.
            if (name == views[0].Name || Flat(Ship.Position - start).Length() > Farthest)
            {
                Motor.DevTeleport(start, Quaternion.Identity);
                Motor.SailTo(start + 600 * Vector3.UnitZ);
                yield return Wait.ForReal(6);
            }
            // Both points are worked out from the ship when the function is called, so the view
            // stays with her however far she has sailed by then.
            yield return Wait.For(Take($"{region.code}_day_{name}", fieldOfView, () => (Beside(from), Beside(at))));
        }
        Note($"{region.code} ok");
    }

    /// The sea's heave tilts the ship, not the picture.
    Vector3 Beside(Vector3 way) => Ship.Position + way.X * Ship.Right + way.Y * Vector3.UnitY + way.Z * Ship.Forward;

    IEnumerator<Wait> FindFoe()
    {
        // Nine stops to a region, at -300, 0 and 300 on both axes around its centre, each with a
        // moment for ships to appear. The first ship found ends the search. If there is none
        // anywhere, foe is left empty.
        foreach (var region in SeaWorld.Regions)
            for (var z = -1; z <= 1; z++)
            for (var x = -1; x <= 1; x++)
            {
                Motor.DevTeleport(region.offset + new Vector3(SearchStep * x, Waterline, SearchStep * z), Quaternion.Identity);
                yield return Wait.ForReal(1.5);
                // Structures, the clawling and ships without a type are passed over. Squared
                // distances sort just as real ones do, so no root is needed.
                foe = Afloat()
                    .Where(static npc => npc.Type is { structure: false } kind && kind.id != "clawling")
                    .MinBy(npc => Vector3.DistanceSquared(npc.Position, Ship.Position))
                    ?.Get<ShipHullHealth>();
                if (foe)
                    yield break;
            }
    }

    IEnumerator<Wait> Fight()
    {
        // Three viewpoints at two moments each make up to six pictures, battle_0_a to battle_2_b.
        // If the foe is lost for good, some are left out.
        for (var pass = 0; pass < 3; pass++)
            foreach (var (moment, after) in ((string, double)[])[("a", 0.35), ("b", 0.85)])
                yield return Wait.For(Exchange(pass, after, $"battle_{pass}_{moment}"));
        Note($"battle with {foe.OrNull()?.Get<NpcIdentity>()?.Type?.id}");
    }

    /// Broadside for broadside. Each picture has its own: while one is drawn, ships and balls go on, and the foe may be gone.
    IEnumerator<Wait> Exchange(int pass, double after, string name)
    {
        // She may vanish while the ships settle, so up to three attempts are made, each with a new
        // search if needed.
        for (var tries = 0; tries < 3; tries++)
        {
            if (!foe || foe.IsSunk)
                yield return Wait.For(FindFoe());
            if (!foe)
                yield break;
            SailBeside(foe.Get<NpcIdentity>()!, -Alongside);
            Motor.Stop();
            yield return Wait.ForReal(2.5);
            if (foe)
                break;
        }
        if (foe.OrNull() is not { } other)
            yield break;
        var fx = NavalFx.Ensure();
        fx.FireBroadside(Ship, other.Object, 0, impactFx: true, 0, null);
        // The reply comes a quarter of a second after the first broadside, so the pictures fall
        // about 0.6 and 1.1 seconds after the first shot, with both volleys in play.
        yield return Wait.For(0.25);
        fx.FireBroadside(other.Object, Ship, 0, impactFx: true, 0, null);
        yield return Wait.For(after);
        yield return Wait.For(Take(name, 44, () => Between(other, pass)));
    }

    /// Both ships from aside, the foe over the own deck, and both from above.
    (Vector3 From, Vector3 At) Between(ShipHullHealth other, int pass)
    {
        // The foe can be gone by the time the picture is composed. Then she is taken to lie 55 to
        // the right, so that the view still has a direction.
        var (own, its) = (Ship.Position, other ? other.Position : Ship.Position + Alongside * Ship.Right);
        var across = Flat(its - own);
        // Closer than 1 the line between the ships is no reliable direction, and at zero it
        // couldn't be normalized.
        across = across.Length() > 1 ? Vector3.Normalize(across) : Ship.Right;
        // Level and at right angles to the line between the ships. With the own ship at the origin
        // and the foe 55 along X, side is -Z and the middle (27.5, 4, 0), so pass 0 puts the
        // camera at (27.5, 13, 75).
        var side = Vector3.Cross(Vector3.UnitY, across);
        var (up, middle) = (Vector3.UnitY, (own + its) / 2 + 4 * Vector3.UnitY);
        return pass switch
        {
            0 => (middle - 75 * side + 9 * up, middle),
            1 => (own - 30 * across + 14 * side + 10 * up, its + 5 * up),
            _ => (middle - 55 * side - 20 * across + 38 * up, middle),
        };
    }

    IEnumerator<Wait> Take(string name, float fieldOfView, Func<(Vector3 From, Vector3 At)> pose)
    {
        // Counted before the file is named, so numbers start at 01 and run on from the regions
        // into the battle.
        shots++;
        yield return Wait.For(still.Take(Path.Combine(Folder, $"{shots:00}_{name}.png"), fieldOfView, pose));
    }
}
