/*
 * Tests a whole sea fight from two clients at once, one that shoots and one that looks on.
 * Values[0] picks the part: Fight chooses the prey with the mouse, attacks by key, and checks
 * range, reload and sinking, while Watch finds out by the loss of hull who is being shot at. Both
 * wait until they see each other and a lugger, film the first volleys with Film, and pass the
 * prey's hull to Hear. The two lists of hull values go into the results, where they can be
 * compared.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain clicks on a ship, presses the attack key, and sinks her; another lies by and sees the same hull go down.
/// `--broadside-test fight FOLDER` and `--broadside-test watch FOLDER`
public sealed class BroadsideProbe : DuelProbe
{
    const string Prey = "barnacle_lugger";
    /// <summary>
    /// Beyond puts the gunner out of reach at the start, so that the attack has to bring her closer
    /// by itself.
    /// </summary>
    const float Beyond = 20,
        LookOn = 45; // metres past the guns' reach, and off the attacked ship
    const double Patience = 60,
        FightPatience = 240,
        BackWithin = 40;
    const double SlowFlight = 0.2; // or a slow machine has missed the balls
    const int FilmedVolleys = 3,
        MostFrames = 16;

    static readonly Vector3 waters = new(200, 0, 120);

    readonly List<float> hulls = []; // of the attacked ship until she sank, as this client heard of them
    /// <summary>
    /// The ship that shoots, from whose side Look shows the fight: the own one in Fight, the mate's
    /// in Watch. It must be set before the first Look, which does nothing without it.
    /// </summary>
    SceneObject gunner = null!;

    protected override ResultLine Result(bool ok, string log) =>
        base.Result(ok, log).Text("hulls", string.Join(' ', hulls.Select(static hull => $"{hull:0}")));

    /// <summary>
    /// Any first value other than "fight" means watching.
    /// </summary>
    protected override IEnumerator<Wait> Play() => Values[0] == "fight" ? Fight() : Watch();

    IEnumerator<Wait> Fight()
    {
        yield return Wait.ForReal(3);
        GoTo("emerald", waters);
        yield return Wait.ForReal(4); // out of the harbour, where everybody begins
        yield return MapTravel.Patiently(() => Mate() && Lugger(), Patience);
        if (!Mate() || Lugger() is not { } prey)
        {
            Finish(false, "nobody to see it, or nothing to shoot at");
            yield break;
        }
        yield return Wait.ForReal(5); // until the other one looks
        gunner = Ship;
        // Hooked up before the first shot, or the list would lack the first loss.
        prey.HpChanged += (hull, _) => Hear(hull);
        Park(prey, Battery.EffectiveRange + Beyond);
        Motor.Stop();
        yield return Wait.For(Choose(prey));
        yield return Wait.For(Snap("01_chosen"));
        Press(Key.Digit1);
        yield return Wait.ForReal(0.3);
        Check(Battery.AttackTarget == prey, "click and attack key: she is attacked");

        // LifeId tells this hull from the one that comes back later. Starting with the present
        // LastFiredAt keeps an earlier volley from being counted, and far is the gap to beat.
        var (life, far, began, volleys, last) = (
            prey.LifeId,
            ShipReach.Gap(Ship, prey.Object),
            Clock.Unscaled,
            new List<double>(),
            Battery.LastFiredAt
        );
        while (prey && !prey.IsSunk && Clock.Unscaled - began < FightPatience)
        {
            yield return Wait.NextFrame;
            // A volley is known by a changed LastFiredAt.
            if (Battery.LastFiredAt == last)
                continue;
            volleys.Add(last = Battery.LastFiredAt);
            // Judged at the first volley alone: the gap must have shrunk from the start and lie
            // within reach.
            if (volleys.Count == 1)
                Check(
                    ShipReach.Gap(Ship, prey.Object) is var gap && gap < far && gap <= Battery.EffectiveRange,
                    $"{far:0} m away, she closed in to {gap:0} m"
                );
            if (volleys.Count <= FilmedVolleys)
                yield return Wait.For(Film($"02_volley{volleys.Count}", prey));
        }
        // Pairs each volley with the next: 10, 18 and 27 give pauses of 8 and 9.
        var pauses = volleys.Zip(volleys.Skip(1), static (a, b) => b - a).ToArray();
        // With a reload of 8 s, pauses between 7.6 and 11.4 s pass. The length is tested because
        // All is true for an empty array, which a single volley would give.
        Check(
            pauses.Length > 0 && pauses.All(pause => pause > 0.95 * Battery.CooldownSeconds && pause < 1.3 * Battery.CooldownSeconds + 1),
            $"reload {Battery.CooldownSeconds:0.0} s, volleys every {string.Join(' ', pauses.Select(static pause => $"{pause:0.0}"))} s"
        );
        Check(prey && prey.IsSunk, "she goes down");
        if (prey)
            yield return Wait.For(GoesDown(prey, life));
        Finish();
    }

    /// <summary>
    /// Follows the wreck down, then waits for the return and checks that the old attack does not
    /// pass to the new hull. life is the LifeId from before the sinking.
    /// </summary>
    IEnumerator<Wait> GoesDown(ShipHullHealth prey, uint life)
    {
        var (sunkAt, place, deepest) = (Clock.Unscaled, prey.Position, 0f);
        for (var picture = 0; Clock.Unscaled - sunkAt < 5; picture++)
        {
            Look(prey);
            yield return Wait.For(Snap($"03_sinking_{picture}", 0.5));
            // A hull with another LifeId is no longer the wreck, so its height must not count.
            // deepest starts at 0 and only falls.
            if (prey && prey.LifeId == life)
                deepest = Math.Min(deepest, prey.Position.Y);
        }
        Check(deepest < -6, $"her wreck went {-deepest:0} m under");
        Check(!Battery.AutoAttack && !Targeting.Selected, "the attack has ended");
        // Ends when the object is gone or has a new life. The limit of 40 s lies above the 30 s
        // allowed below, so that a late return still gets its time reported.
        yield return MapTravel.Patiently(() => !prey || prey.LifeId != life, BackWithin);
        var seconds = Clock.Unscaled - sunkAt;
        Check(seconds is > 12 and < 30, $"back after {seconds:0} s");
        Note(prey ? $"{Vector3.Distance(Flat(place), Flat(prey.Position)):0} m from where she sank" : "out of sight");
        Check(!Battery.AutoAttack && !Targeting.Selected, "what came back is not attacked");
        yield return Wait.For(Snap("04_after"));
    }

    IEnumerator<Wait> Watch()
    {
        yield return Wait.ForReal(3);
        GoTo("emerald", waters);
        yield return Wait.ForReal(4); // out of the harbour, where everybody begins
        yield return MapTravel.Patiently(() => Mate() && Lugger(), Patience);
        // The lugger is not demanded here, as she may be missing from view; the prey is found by
        // her wounds instead.
        if (Mate() is not { } mate)
        {
            Finish(false, "nobody to look at");
            yield break;
        }
        gunner = mate.Object;
        ShipHullHealth? prey = null;
        // The handlers share prey. The first hull reported below its maximum becomes prey, and the
        // same call goes on to Hear, so that first loss is on the list; reports of the others are
        // then ignored. Ships that appear after this loop have no handler.
        foreach (var npc in Afloat())
            if (npc.Get<ShipHullHealth>() is { } hull)
                hull.HpChanged += (hp, most) =>
                {
                    if (!prey && hp < most)
                        prey = hull;
                    if (prey == hull)
                        Hear(hp);
                };
        yield return MapTravel.Patiently(() => prey, FightPatience);
        if (!prey)
        {
            Finish(false, "nobody was shot at");
            yield break;
        }
        Park(prey, LookOn);
        Motor.Stop();
        // Compared after the sinking, so that a hull of a later life cannot pass for this one.
        var life = prey.LifeId;
        for (var volley = 1; volley <= FilmedVolleys && prey && !prey.IsSunk; volley++)
            yield return Wait.For(Film($"02_volley{volley}", prey));
        yield return MapTravel.Patiently(() => !prey || prey.IsSunk, FightPatience);
        Check(prey && prey.IsSunk && prey.LifeId == life, "she goes down");
        Look(prey);
        yield return Wait.For(Snap("03_sinking", 2));
        Finish();
    }

    /// What comes back has a hull of its own.
    void Hear(float hull)
    {
        // Once a value of 0 or less is the last entry, the list is closed: 400, 150, 0 and then
        // 500 stays 400, 150, 0. An empty list does not match the pattern and takes its first
        // value.
        if (hulls is not [.., <= 0])
            hulls.Add(hull);
    }

    void Look(ShipHullHealth prey)
    {
        if (gunner && prey)
            ViewFight(gunner, prey.Object, zoom: 1);
    }

    /// The next volley, until the last ball is down.
    IEnumerator<Wait> Film(string name, ShipHullHealth prey)
    {
        Look(prey);
        // Also ends when the prey is gone or sunk, for then there may be no further volley; in
        // that case the loop below takes no frame and just the end picture is made.
        yield return MapTravel.Patiently(() => NavalFx.Ensure().IsFiring || !prey || prey.IsSunk, FightPatience);
        Clock.Scale = SlowFlight;
        for (var frame = 0; frame < MostFrames && NavalFx.Ensure().IsFiring; frame++)
            yield return Wait.For(Snap($"{name}_{frame:00}", 0.12));
        yield return Wait.For(Snap($"{name}_end", 0.5));
        // The scale belongs to the whole clock, so without this line everything after the film
        // would run at a fifth of its speed.
        Clock.Scale = 1;
    }

    /// By the mouse: she lies out of the picture, so the view goes to her first.
    IEnumerator<Wait> Choose(ShipHullHealth prey)
    {
        ShipCameraFollow.Instance.OrNull()?.LookAtPoint(prey.Position);
        yield return Wait.ForReal(1);
        // Aims 3 above the ship's position, which is read after the view has moved; a point taken
        // earlier would be a wrong one.
        var at = Camera.Main!.ToScreen(prey.Position + 3 * Vector3.UnitY);
        // Moving, pressing and letting go come in frames of their own, in the order of a real
        // click.
        foreach (var kind in new[] { InputKind.PointerMove, InputKind.PointerDown, InputKind.PointerUp })
        {
            Input.Inject(new InputEvent(kind, Position: new(at.X, at.Y)));
            yield return Wait.NextFrame;
        }
        yield return Wait.ForReal(0.3);
        Check(Targeting.Selected == prey, $"clicked at {at.X:0}, {at.Y:0}: she is chosen");
    }

    static void Press(Key key)
    {
        Input.Inject(new InputEvent(InputKind.KeyDown, Key: key));
        Input.Inject(new InputEvent(InputKind.KeyUp, Key: key));
    }

    ShipHullHealth? Lugger() => Nearest(static npc => npc.Type?.id == Prey);
}
