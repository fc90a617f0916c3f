using Harrowdeep.Events;

namespace Harrowdeep.Tools;

/// The guilds' towers from the game's camera: a row for each kind, from its building site to its burning ruin.
[Order(64)]
sealed class Towers : GalleryPage
{
    const int Apart = 25,
        Rows = 31;
    const float Built = 0.45f;

    static readonly string[] kinds = ["gtower_off", "gtower_bal", "gtower_def"];

    public override void Build(Stage stage)
    {
        // Their sites are those of the first column.
        TowerDamageVisual.BuildProgressAt = static at => at.X < -Apart * 1.5f ? Built : -1;
        for (var row = 0; row < kinds.Length; row++)
        for (var look = -1; look < 4; look++)
            Place(stage, kinds[row], new Vector3((look - 1) * Apart, 2, (1 - row) * Rows), look);
        stage.Look(new Vector3(0, 4, -1), 0, 50, 115);
    }

    static void Place(Stage stage, string kind, Vector3 at, int look) =>
        Wear(new SceneObject(kind, stage.Root, at) { Rotation = Turn.Yaw(20) }, kind).Apply(Math.Max(0, look), look < 0);

    /// As the sea dresses them.
    internal static TowerDamageVisual Wear(SceneObject tower, string kind) =>
        GameContent.Load<Model>("Npc/Visual_" + kind)!.Place("Visual_" + kind, tower).Add<TowerDamageVisual>();
}
