using Harrowdeep.UI.Ledger;

namespace Harrowdeep.Tools;

/// A hull on the drydock's stage, under a sun that must not reach her.
[Order(33)]
sealed class Turntable : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Look(Vector3.Zero, 0, 49, 115);
        var canvas = Canvas.Make("Turntable", 10).Object;
        canvas.Parent = stage.Root;
        var frame = Image.Make("Frame", canvas, null, Colour.Hex(0x0b1628, 0.9f), new(1640, 940));
        frame.Radius = 12;
        DesignTurntable.Show(Image.Make("Picture", frame.Object, null, Colour.White, new(1600, 900)), "elite_26");
    }
}
