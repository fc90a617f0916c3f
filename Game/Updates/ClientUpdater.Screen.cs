/*
 * Draws the veil, panel, texts and bar that the updater shows over the running game. Run calls
 * BuildUi once it has found a newer version, then yields ShowProgress frame by frame while a task
 * compares or fetches files. Fail reuses the same title and detail for its message.
 */
using Harrowdeep.UI;
using Harrowdeep.UI.Login;

namespace Harrowdeep.Updates;

/// The veil over the running game.
public sealed partial class ClientUpdater
{
    const float FullBar = 600;

    /// <summary>
    /// Null until BuildUi has run, so Run calls it before the first status and before anything that
    /// can end in Fail.
    /// </summary>
    Label title = null!,
        detail = null!;
    Image fill = null!;

    void BuildUi()
    {
        var canvas = Canvas.Make("UpdaterCanvas", UI.Layers.Updater, Object);
        canvas.Object.Add<UiScaleExempt>();
        var dim = Image.Make("Dim", canvas.Object, null, Colour.Black.Faded(0.7f));
        dim.Rect.Stretch();
        dim.IsTarget = true;
        var panel = Image.Make("Panel", canvas.Object, null, Colour.White, new Vector2(760, 260));
        UiStyle.Window(panel, 22);
        title = UiKit.Text(
            panel.Object,
            "Updating Saltgrave",
            LoginChrome.Heading,
            32,
            new Colour(1, 0.91f, 0.63f),
            new Vector2(700, 50),
            TextPlace.Middle
        );
        title.Rect.Position = new Vector2(0, 70);
        detail = UiKit.Note(panel.Object, "", LoginChrome.Body, 20, new Colour(0.9f, 0.86f, 0.76f), new Vector2(700, 56), TextPlace.Middle);
        detail.Rect.Position = new Vector2(0, 10);
        var track = Image.Make(
            "Track",
            panel.Object,
            HudArt.Get("set_slider_track"),
            Colour.White,
            new Vector2(620, 22),
            new Vector2(0, -50)
        );
        RoundedBar.Apply(track, RoundedBar.Pill);
        fill = Image.Make("Fill", track.Object, null, new Colour(0.95f, 0.75f, 0.3f), new Vector2(0, 10));
        // Starts 10 inside the track, which is 620 wide, so a full bar of 600 leaves 10 on the
        // right as well.
        fill.Rect.Tie(0, 0.5f, new Vector2(10, 0));
        RoundedBar.Apply(fill, RoundedBar.Pill);
        Fill(0);
    }

    void Fill(float share)
    {
        // Callers pass a share from 0 to 1: 0.25 gives a bar of 150. At 0 the image is switched
        // off, so no empty pill is drawn.
        fill.Rect.Size = new Vector2(FullBar * share, 10);
        fill.Enabled = share > 0;
    }

    /// <summary>
    /// The task runs on another thread and reports through update; the bar and label are set here,
    /// in the routine, which yields the returned Wait.
    /// </summary>
    Wait ShowProgress(StagedUpdate update)
    {
        Fill(update.Progress);
        detail.Text = update.Status;
        return Wait.NextFrame;
    }
}
