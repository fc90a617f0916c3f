/*
 * Shows a flat closed ring round the galley, a flat winding course and five shots that leave
 * trails. Build lays the two lines once, while each Shot moves itself in OnUpdate from the shared
 * clock, so the five differ only by their From and Delay.
 */
namespace Harrowdeep.Tools;

/// Lines and trails: a ring round a target, a course, shots with their smoke.
[Order(32)]
sealed class Markings : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Ship("sloop", new(-20, 0, 0), 30);
        stage.Ship("galley", new(26, 0, 14), -20);
        var ring = Line(stage, "Ring", 0.7f, Colour.Hex(0xff4030, 0.9f));
        (ring.IsFlat, ring.IsLoop) = (true, true);
        // The share runs from 0 to 63/64 and never reaches 1, for the closed loop joins the last
        // point to the first.
        ring.Set([.. Enumerable.Range(0, 64).Select(static i => Round(new(26, 0.45f, 14), 22, i / 64f))]);

        var course = Line(
            stage,
            "Course",
            new Curve((0, 0.3f), (1, 2)),
            new Gradient((0, Colour.Hex(0xffe08a, 0)), (0.2f, Colour.Hex(0xffe08a, 0.9f)), (1, Colour.Hex(0xffe08a, 0)))
        );
        course.IsFlat = true;
        course.Set([.. Enumerable.Range(0, 40).Select(i => new Vector3(-12 + i * 0.5f + 6 * MathF.Sin(i * 0.12f), 0.5f, 14 + i))]);

        for (var i = 0; i < 5; i++)
        {
            var shot = new SceneObject("Shot", stage.Root).Add<Shot>();
            (shot.From, shot.Delay) = (new Vector3(-14 + i, 4, -4 + i * 3), i * 0.13f);
            var trail = shot.Object.Add<Trail>();
            (trail.Seconds, trail.Width, trail.Colours) = (
                0.35f,
                new Curve((0, 0.5f), (1, 0.05f)),
                new Gradient((0, Colour.Hex(0xffffff, 0.9f)), (1, Colour.Hex(0xbfc7d0, 0)))
            );
        }
        stage.Look(new(2, 0, 10), 0, 46, 85);
    }

    static Vector3 Round(Vector3 centre, float radius, float share) =>
        centre + new Vector3(MathF.Cos(share * MathF.Tau), 0, MathF.Sin(share * MathF.Tau)) * radius;

    static Lines Line(Stage stage, string name, Curve width, Gradient colours)
    {
        var line = new SceneObject(name, stage.Root).Add<Lines>();
        (line.Width, line.Colours) = (width, colours);
        return line;
    }

    /// Flies the same arc again and again.
    sealed class Shot : Component
    {
        public Vector3 From;
        public float Delay;

        protected override void OnUpdate()
        {
            // Runs from 0 to 1 in 1/0.9, about 1.11 seconds; the arc is highest at t = 0.5, 4
            // above From.
            var t = (float)((Clock.Time * 0.9 + Delay) % 1);
            // At each new round the shot leaps back 40 along X, so the trail is emptied to keep
            // that leap from being drawn.
            if (t < 0.05f)
                Get<Trail>()!.Clear();
            Position = From + new Vector3(40 * t, 16 * t * (1 - t), 8 * t);
        }
    }
}
