/*
 * Measures ten ships, in action or at rest, on one shared page that differs only by the fights
 * flag. Build lays the fleet out in two facing rows. Measure puts a hand-stepped clock in place of
 * the running one and adds a Director, which moves that clock and fires the volleys on each
 * update. After a settling time the base measurement runs, then a picture is taken and object
 * counts are compared.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Tools;

/// What a battle costs: ten ships that fire at every reload, three of them burning and one going down.
[Order(92)]
sealed class Battle() : BattlePage(fights: true);

/// The same ships at rest, to compare.
[Order(92)]
sealed class BattleAtRest() : BattlePage(fights: false);

abstract class BattlePage(bool fights) : MeasuredPage
{
    const int Ships = 10,
        Endless = 230,
        FramesPerSecond = 60;
    const float Reload = 4;

    /// By then the sea is full of smoke.
    const float Settled = 9;

    readonly List<SceneObject> fleet = [];

    /// <summary>
    /// Inactive objects and those under Scenes.Kept count too, so that things hidden but still held
    /// show up as growth.
    /// </summary>
    static int Objects =>
        Scenes.Roots.Sum(static root => root.Tree(withInactive: true).Count())
        + Scenes.Kept.Sum(static root => root.Tree(withInactive: true).Count());

    public override void Build(Stage stage)
    {
        fleet.Clear();
        for (var i = 0; i < Ships; i++)
        {
            var ship = new SceneObject("Ship " + i, stage.Root, new Vector3(i % 5 * 30 - 60, 0, i / 5 * 44 - 18))
            {
                Rotation = Turn.Yaw(78 + i * 7),
            };
            stage.Design(DesignCatalog.All[i * 2 + 3].Id, Vector3.Zero, 0, 0).Parent = ship;
            ship.Add<ShipHullHealth>();
            fleet.Add(ship);
        }
        stage.Look(new Vector3(0, 6, 0), 0, 49, 115);
    }

    public override IEnumerator<Wait> Measure(string folder)
    {
        var (clock, film) = (Clock.Source, new ManualClock(DateTime.UtcNow));
        Clock.Source = film;
        var director = fleet[0].Parent!.Add<Director>();
        (director.Film, director.Fleet, director.Fights) = (film, fleet, fights);
        Costs.SkipsDevice = true;
        // The Director steps 1/60 second per frame, so 540 frames make nine seconds of film time,
        // however long they really take.
        for (var frame = 0; frame < Settled * FramesPerSecond; frame++)
            yield return Wait.NextFrame;
        Costs.SkipsDevice = false;
        yield return Wait.For(base.Measure(folder));
        for (var frame = 0; frame < 3; frame++)
            yield return Wait.NextFrame;
        Screenshot.Take(Path.Combine(folder, Name + ".png"));
        yield return Wait.NextFrame;
        // What is used again does not grow.
        var (objects, volleys) = (Objects, director.Volleys);
        var cap = App.FrameCap;
        (Costs.SkipsDevice, App.FrameCap) = (true, 0);
        // The test of fights must stay: at rest Volleys remains 0 and the loop would never end.
        while (fights && director.Volleys < Endless)
            yield return Wait.NextFrame;
        (Costs.SkipsDevice, App.FrameCap) = (false, cap);
        File.AppendAllText(
            Path.Combine(folder, GetType().Name + ".md"),
            $"\n{objects} objects after {volleys} volleys, {Objects} after {director.Volleys}\n"
        );
        Clock.Source = clock;
    }

    /// Steps the time evenly and lets each ship fire at the one across, as soon as she has loaded.
    sealed class Director : Component
    {
        public ManualClock Film = null!;
        public List<SceneObject> Fleet = [];
        public bool Fights;

        public int Volleys { get; private set; }

        float time;

        protected override void OnUpdate()
        {
            const float step = 1f / FramesPerSecond;
            // The clock moves before the test of Fights, since the ships at rest need passing time
            // as well.
            Film.Step(step);
            if (!Fights)
                return;
            for (var i = 0; i < Fleet.Count; i++)
            {
                if (Fleet[i].Get<ShipHullHealth>() is not { } hull)
                    continue;
                // Set again on each update, which holds the first three ships at 0.45, 0.32 and
                // 0.19 of their full health.
                if (i < 3)
                    hull.ServerSetHp((0.45f - 0.13f * i) * hull.MaxHp);
                if (i == 3 && time > Settled - 2 && !hull.IsSunk)
                    hull.ApplyDamage(hull.Hp + 1, ShipHullHealth.Nobody);
                // Staggers the guns by 0.4 seconds per ship; a volley leaves on the step that
                // crosses a multiple of Reload. Ship 5 starts with 2 seconds loaded and so fires
                // at about 2, 6 and 10 seconds, while ship 0 first fires at about 4.
                var loaded = Reload * i / Fleet.Count;
                if (hull.IsSunk || (int)((time + step + loaded) / Reload) == (int)((time + loaded) / Reload))
                    continue;
                Volleys++;
                NavalFx.Ensure().FireBroadside(Fleet[i], Fleet[(i + 5) % Fleet.Count], 100, impactFx: true, 0, new VolleyStyle());
            }
            time += step;
        }
    }
}
