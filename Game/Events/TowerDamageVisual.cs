using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// Shows how long a guild's tower will still stand, by one of its four looks. While it is built, it grows out of its stand amid the works.
[Order(600)]
public sealed class TowerDamageVisual : Component
{
    const float ChecksEvery = 0.25f;
    const float GrowsPerSecond = 0.2f,
        Least = 0.06f;
    const float Trembles = 0.03f,
        TremblesAt = 23;

    /// From whole to ruin, each with the share of her hull above which it is shown.
    static readonly (string Name, float Above)[] looks = [("HP100", 0.75f), ("HP75", 0.5f), ("HP50", 0.25f), ("HP25", float.MinValue)];

    readonly (SceneObject? Object, Vector3 Place, Vector3 Scale)[] stages = new (SceneObject?, Vector3, Vector3)[looks.Length];
    SeenHull? hull;
    SceneObject? works;
    int shown = -1;
    bool isBuilding;
    float untilCheck,
        rise = 1,
        riseShown = -1;

    /// Counts how often any tower has come, gone or changed her look.
    public static int Changes { get; private set; }

    /// How far a tower at a place is built, 0 to 1; below 0 nothing is built there.
    public static Func<Vector3, float> BuildProgressAt { get; set; } = GuildIslands.BuildProgressAt;

    protected override void OnCreate()
    {
        for (var i = 0; i < looks.Length; i++)
            if (Object.Find(looks[i].Name).OrNull() is { } stage)
                stages[i] = (stage, stage.LocalPosition, stage.LocalScale);
        works = Object.Find("Works");
        MapContent.PutOnCharts(Object);
        foreach (var place in Object.Tree(withInactive: true))
            Hearth.Kindle(place);
        Apply(0, false);
    }

    protected override void OnStart()
    {
        hull = SeenHull.On(Object);
        TowerFall.ClearAt(Position);
    }

    protected override void OnDestroy() => Changes++;

    public void Apply(int stage, bool building)
    {
        if (stage == shown && building == isBuilding)
            return;
        (shown, isBuilding) = (stage, building);
        Changes++;
        for (var i = 0; i < stages.Length; i++)
        {
            if (stages[i].Object.OrNull() is not { } one)
                continue;
            one.Active = i == stage;
            if (i != stage)
                (one.LocalPosition, one.LocalScale) = (stages[i].Place, stages[i].Scale);
        }
        if (works)
            works.Active = building;
    }

    protected override void OnUpdate()
    {
        untilCheck -= Clock.Delta;
        if (untilCheck <= 0)
        {
            untilCheck = ChecksEvery;
            Check();
        }
        if (shown < 0 || stages[shown].Object.OrNull() is not { } stage)
            return;
        var most = GrowsPerSecond * Clock.Delta;
        riseShown = riseShown < 0 ? rise : riseShown + Math.Clamp(rise - riseShown, -most, most);
        var tremble = isBuilding ? Trembles * MathF.Sin((float)(Clock.Time * TremblesAt % Math.Tau)) : 0;
        stage.LocalPosition = stages[shown].Place + new Vector3(0, tremble, 0);
        stage.LocalScale = stages[shown].Scale * new Vector3(1, Least + (1 - Least) * Math.Clamp(riseShown, 0, 1), 1);
    }

    void Check()
    {
        var built = BuildProgressAt(Position);
        rise = built < 0 ? 1 : Math.Min(built, 1);
        if (built >= 0)
            Apply(0, true);
        else if (hull)
            Apply(Array.FindIndex(looks, look => hull.Normalized > look.Above), false);
    }
}
