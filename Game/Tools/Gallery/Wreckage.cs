namespace Harrowdeep.Tools;

/// A ship broken in two: both halves are the whole ship, each with the other part cut away.
[Order(34)]
sealed class Wreckage : GalleryPage
{
    public override void Build(Stage stage)
    {
        Half(stage, 1, new(0, -1, 3), Turn.Euler(-24, 20, 8));
        Half(stage, -1, new(0, -2, -3), Turn.Euler(20, 20, -6));
        stage.Look(new(0, 4, 0), -40, 40, 75);
    }

    static void Half(Stage stage, int side, Vector3 at, Quaternion turn)
    {
        var half = stage.Ship("frigate", at, 0, 0);
        half.Rotation = turn;
        var wreck = new Material("Harrowdeep/ShipWreck");
        Matrix4x4.Invert(half.World, out var toHalf);
        wreck.Set("_WorldToHalf", toHalf);
        wreck.Set("_Side", side);
        wreck.Set("_Damage", 0.5f);
        foreach (var part in half.AllBelow<MeshRenderer>())
            part.Material = wreck;
    }
}
