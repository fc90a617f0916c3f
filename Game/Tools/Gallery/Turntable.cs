namespace Harrowdeep.Tools;

/// A model on a stage of its own far outside the map, drawn on demand into a clear picture that the interface shows.
[Order(33)]
sealed class Turntable : GalleryPage
{
    static readonly Vector3 place = new(60000, 0, 60000);

    public override void Build(Stage stage)
    {
        stage.Look(Vector3.Zero, 0, 49, 115);
        stage.Design("elite_26", place, 0, 0);
        var preview = new SceneObject("Preview camera", stage.Root).Add<Camera>();
        (preview.IsAutomatic, preview.FieldOfView, preview.Near, preview.Far) = (false, 24, 0.5f, 600);
        (preview.Background, preview.ShowsShadows, preview.ShowsFog) = (Background.Colour, false, false);
        preview.Target = new RenderTarget("Preview", 1600, 900) { Samples = 4 };
        preview.Object.Rotation = Turn.Euler(13, 152);
        preview.Object.Position = place + new Vector3(0, 6, 0) - preview.Object.Forward * 42;
        preview.Object.Add<OnDemand>().Picture = preview.Target;

        var canvas = Canvas.Make("Turntable", 10).Object;
        canvas.Parent = stage.Root;
        var frame = Image.Make("Frame", canvas, null, Colour.Hex(0x0b1628, 0.9f), new(1640, 940));
        frame.Radius = 12;
        Image.Make("Picture", frame.Object, null, Colour.White, new(1600, 900)).Texture = preview.Target;
    }

    sealed class OnDemand : Component
    {
        public RenderTarget Picture = null!;

        protected override void OnLateUpdate() => Get<Camera>()!.Draw();

        protected override void OnDestroy() => Picture.Destroy();
    }
}
