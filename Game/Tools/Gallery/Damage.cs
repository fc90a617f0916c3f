namespace Harrowdeep.Tools;

/// What a few values per ship do: rowing, guns run back, torn and burning sails, soot, falling masts.
[Order(31)]
sealed class Damage : GalleryPage
{
    static readonly (string Ship, (string Name, float Value)[] Values)[] ships =
    [
        ("galley", [("_OarStroke", 0.8f)]),
        ("frigate", [("_Recoil", 1)]),
        ("frigate", [("_Damage", 0.55f), ("_Soot", 0.4f)]),
        ("frigate", [("_Damage", 0.9f), ("_Soot", 0.9f), ("_Burn", 1)]),
        ("frigate", [("_Damage", 0.7f), ("_Soot", 1), ("_Topple", 1)]),
    ];

    public override void Build(Stage stage)
    {
        for (var i = 0; i < ships.Length; i++)
        {
            var ship = stage.Ship(ships[i].Ship, new(i * 34 - 68, 0, i % 2 * 14), 0);
            foreach (var (name, value) in ships[i].Values)
                Stage.Set(ship, name, value);
            // The last one is at its end.
            if (i == ships.Length - 1)
                (ship.Find("Ship_Hull")!.Active, ship.Find("Ship_Hull_destroyed")!.Active) = (false, true);
        }
        stage.Look(new(0, 5, 6), 0, 46, 130);
    }
}
