/*
 * Films the creatures one after another, giving each a turn of Each seconds. Build places them
 * Apart from one another along x; Direct works out from the time whose turn it is, moves her,
 * keeps the camera on her and starts her attack once.
 */
using Harrowdeep.Npc;

namespace Harrowdeep.Tools;

/// Each of the sea's creatures swims past the game's camera, and strikes.
[Order(63)]
sealed class Creatures : FilmPage
{
    const double Each = 4.5,
        Strike = 3;
    const int Apart = 150;

    static readonly (string Visual, float Speed, float Distance)[] kinds =
    [
        ("reefcoil", 4, 46),
        ("clawmaw", 2, 42),
        ("duskwing", 5, 46),
        ("clawling", 2, 18),
    ];

    readonly List<SceneObject> creatures = [];
    Stage stage = null!;
    int struck;

    protected override double[] Moments { get; } =
    [
        .. Enumerable
            .Range(0, kinds.Length)
            .SelectMany(static kind => new[] { 0.4, 0.8, 1.2, 1.6, 2, 2.4, 2.8, 3.25, 3.4 }.Select(at => kind * Each + at)),
    ];

    public override void Build(Stage stage)
    {
        this.stage = stage;
        foreach (var (visual, speed, _) in kinds)
        {
            var creature = stage.Npc(visual, new Vector3(Apart * creatures.Count, 0, 0), 60, speed);
            creature.Add<CreatureMotion>();
            creatures.Add(creature);
        }
        Direct(0);
    }

    protected override void Direct(double time)
    {
        // At 10.4 seconds this is creature 2, 1.4 seconds into her turn and 7 units along her way.
        // The cap keeps the last one in view after the turns run out.
        var shown = Math.Min((int)(time / Each), kinds.Length - 1);
        var (creature, since) = (creatures[shown], (float)(time - shown * Each));
        creature.Position = new Vector3(Apart * shown, 0, 0) + creature.Forward * kinds[shown].Speed * since;
        stage.Look(creature.Position, 0, 34, kinds[shown].Distance);
        // struck counts the attacks so far, so it passes shown as soon as this creature has made
        // hers.
        if (since < Strike || struck > shown)
            return;
        struck++;
        CreatureMotion.Attack(creature);
    }
}
