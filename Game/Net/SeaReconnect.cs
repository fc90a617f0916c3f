/*
 * Shows a card when the sea is lost and tries to rejoin the selected realm. Begin allows one
 * attempt at a time and starts Run, which counts down, lets MapTravel rejoin and waits until
 * IsDecided. Run ends either back at sea or through ToFrontEnd; both destroy the object, and
 * OnDestroy then clears InProgress so that a later loss can begin anew. ExpectRestart stands apart
 * and only remembers the announcement for a while.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.UI;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Net;

/// Finds the way back to the sea that was lost: six tries, each a little later than the one before.
public sealed class SeaReconnect : Component
{
    const int Order = UI.Layers.Reconnect,
        Tries = 6;
    const double RestartRemembered = 300;
    const double ShutdownPatience = 5,
        LeastShipWait = 3,
        ShipPatience = 100;

    static readonly Colour mist = new(0.72f, 0.8f, 0.8f),
        sand = new(0.8f, 0.76f, 0.66f);

    /// <summary>
    /// Static, so the announcement outlives the connection that brought it.
    /// </summary>
    static double restartKnownUntil;

    string why = "";
    Label title = null!,
        line = null!;
    /// <summary>
    /// Set by the card's button and looked at only between Run's steps: a click during
    /// MapTravel.Rejoin takes effect when that has ended.
    /// </summary>
    bool givesUp;

    public static bool InProgress { get; private set; }

    /// Why the connection may be gone, also after it is.
    public static bool RestartAnnounced => Clock.Unscaled < restartKnownUntil;

    /// The sea server has said that it will restart.
    public static void ExpectRestart() => restartKnownUntil = Clock.Unscaled + RestartRemembered;

    public static void Begin(bool restartAnnounced)
    {
        if (InProgress || MapTravel.InProgress || App.Headless)
            return;
        InProgress = true;
        var reconnect = Scenes.Keep<SeaReconnect>();
        reconnect.why = restartAnnounced ? "The sea server is restarting for an update" : "Lost the connection to the sea";
        reconnect.StartRoutine(reconnect.Run());
    }

    protected override void OnDestroy() => InProgress = false;

    IEnumerator<Wait> Run()
    {
        Log.Info($"Reconnect: {why}");
        var card = Build();
        yield return card.Fade(1, 0.5f);
        var realm = RealmCatalog.Selected.name;
        for (var n = 1; n <= Tries && !givesUp; n++)
        {
            // Real seconds before each try: 4 for the first, then 10, 15, 20, 25 and 30.
            for (var left = n == 1 ? 4f : Math.Min(30, 5 * n); left > 0 && !givesUp; left -= Clock.UnscaledDelta)
            {
                line.Write($"Rejoining {realm} in {MathF.Ceiling(left):0} s  ·  try {n} of {Tries}");
                yield return Wait.NextFrame;
            }
            if (givesUp)
                break;
            line.Write($"Rejoining {realm}…  ·  try {n} of {Tries}");
            yield return Wait.For(MapTravel.Rejoin(ShutdownPatience));
            // Taken after Rejoin has ended, so its time doesn't count against the waiting for a
            // ship.
            var since = Clock.Unscaled;
            yield return Wait.Until(() => IsDecided(Clock.Unscaled - since));
            if (MapRuntime.LocalShip())
            {
                Log.Info($"Reconnect: back at sea after try {n}");
                (title.Text, line.Text) = ("Back at sea", "");
                yield return Wait.ForReal(0.6);
                yield return card.Fade(0, 0.8f);
                Object.Destroy();
                yield break;
            }
            // A rejection ends the tries early, and its text is kept for the login screen.
            if (!string.IsNullOrEmpty(RealmCatalog.LastRejection))
                break;
            Log.Warning($"Reconnect: try {n} failed");
        }
        yield return Wait.For(ToFrontEnd());
    }

    /// <summary>
    /// True once the try has an outcome, good or bad; Run finds out which. A session that isn't
    /// listening counts as failed only after 3 seconds, and one that listens but brings no ship
    /// after 100.
    /// </summary>
    bool IsDecided(double waited) =>
        givesUp
        || MapRuntime.LocalShip()
        || !string.IsNullOrEmpty(RealmCatalog.LastRejection)
        || waited > LeastShipWait && !NetSession.Current.IsListening
        || waited >= ShipPatience;

    IEnumerator<Wait> ToFrontEnd()
    {
        Log.Warning($"Reconnect: {(givesUp ? "the captain went back to the login screen" : "giving up, back to the login screen")}");
        // The general reason is set only where no rejection gives a better one and the captain
        // didn't choose to leave.
        if (string.IsNullOrEmpty(RealmCatalog.LastRejection) && !givesUp)
            RealmCatalog.LastRejection = RealmCatalog.Unreachable;
        if (NetSession.Current.IsListening)
            NetSession.Current.Shutdown();
        yield return Wait.NextFrame;
        Scenes.Load(GameScenes.FrontEnd);
        Object.Destroy();
    }

    CrossingCard Build()
    {
        var card = new CrossingCard(Object, "ReconnectCanvas", Order);
        var plate = Image.Make("Plate", card.Canvas.Object, null, Colour.White, new Vector2(1180, 300));
        UiStyle.Window(plate, 20);
        title = card.Write(why, 54, new Vector2(0, 40));
        title.Outline = new Outline(Colour.Black.Faded(0.8f), 2);
        line = card.Write("", 30, new Vector2(0, -36), mist);
        // Some languages say it in more letters.
        foreach (var label in (Label[])[title, line])
            (label.Rect.Size, label.SmallestSize) = (label.Rect.Size with { X = 1100 }, 20);
        card.Write("Your progress is saved.", 24, new Vector2(0, -86), sand);
        // Only raises the flag: Run sees it at its next check and does the leaving, so a click
        // never tears down the session in the middle of a step.
        card.OfferLogin(() =>
        {
            givesUp = true;
            line.Text = "Returning to the login screen…";
        });
        return card;
    }
}
