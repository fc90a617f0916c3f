/*
 * Asks the patch host on a phone whether a newer app package exists and, if so, shows a panel with
 * Download and Later before the game goes on. Gate makes the component and leaves the continuation
 * in next; OnStart runs Ask, which fetches and reads the offer and then either calls Show or
 * leaves. Leave calls next and destroys the component. Without a host, a usable answer or a newer
 * build, no panel appears. Begin starts the same check on a desktop, with no continuation to call.
 */
using Harrowdeep.UI;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Updates;

/// On phones the player installs a newer app himself: this offers it before the game begins, and lets him play on.
public sealed class AndroidUpdatePrompt : Component
{
    const double SecondsForTheOffer = 8;
    const float Megabyte = 1 << 20;

    /// <summary>
    /// Codes count the minutes from here. A published code must use the same start, or the
    /// comparison with OwnCode means nothing.
    /// </summary>
    static readonly DateTime firstMinute = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);
    static readonly Colour gold = new(1, 0.86f, 0.5f);

    /// The newest package on the patch host.
    public sealed class Offer
    {
        public string version = "",
            file = "",
            sha256 = "";
        public int code;
        /// <summary>
        /// In bytes; Show divides it by Megabyte, so 52,428,800 reads as 50 MB.
        /// </summary>
        public long size;
    }

    Action? next;
    bool isTest;

    /// Opens an address with whatever the system has for it; tests look at it instead.
    internal static Action<string> Open { get; set; } = Window.OpenAddress;

    /// Calls `next` once the player may go on; at once where no package is offered.
    public static void Gate(Action? next)
    {
        // next has to be in place before the routine reaches Leave, or the game would not go on.
        if (GameSettings.Phone && !App.Headless)
            Make().next = next;
        else
            next?.Invoke();
    }

    /// How the offer looks, shown on a desktop.
    public static void Begin()
    {
        if (CommandLine.HasExact("--android-update-test") && !GameSettings.Phone)
            Make().isTest = true;
    }

    /// The minute in which this build was packed; 0 for one that doesn't know it.
    public static int OwnCode() => CodeOf(App.Version);

    /// <summary>
    /// A stamp one day and half an hour after firstMinute gives 1470, with seconds cut off. A
    /// version without a readable stamp gives 0, so an offer with any positive code is newer.
    /// </summary>
    internal static int CodeOf(string version) => Stamp.Read(Stamp.Of(version)) is { } built ? (int)(built - firstMinute).TotalMinutes : 0;

    static AndroidUpdatePrompt Make()
    {
        return Scenes.Keep<AndroidUpdatePrompt>();
    }

    protected override void OnStart() => StartRoutine(Ask());

    IEnumerator<Wait> Ask()
    {
        if (PatchHost.Find(isOptional: false) is { } host)
        {
            var asked = host.Fetch("android.signed.json", SecondsForTheOffer);
            yield return Wait.For(asked);
            if (Read(asked.Result) is { } offer)
            {
                Log.Info($"Android update check: this build {App.Version} ({OwnCode()}), published {offer.version} ({offer.code})");
                // Equal codes are not offered, except in a test.
                if (OwnCode() < offer.code || isTest)
                {
                    // Address and file name are joined as they are, so one of them must bring the
                    // separator. No Leave follows, because from here on the buttons decide.
                    Show(offer, host.Address + offer.file);
                    yield break;
                }
            }
        }
        Leave();
    }

    static Offer? Read(PatchHost.Answer answer)
    {
        // The signature comes first, so a document reported as forged is not read. Each refusal is
        // logged and gives null, which Ask treats as no offer.
        if (answer.IsForged)
            Log.Warning("Android update check: signature INVALID, ignored");
        else if (answer.Document == null)
            Log.Info($"Android update check: no offer ({answer.Error})");
        else if (answer.Read<Offer>(static o => o.file.Length == 0 ? "it offers no package" : null, out var error) is { } offer)
            return offer;
        else
            Log.Warning($"Android update check failed: {error}");
        return null;
    }

    void Leave()
    {
        Next();
        Object.Destroy();
    }

    void Next()
    {
        // Emptied before the call, so that a second press of Later finds nothing left to run.
        var go = next;
        next = null;
        go?.Invoke();
    }

    void Show(Offer offer, string url)
    {
        var canvas = Canvas.Make("UpdateCanvas", UI.Layers.PhoneUpdate, Object);
        canvas.Reference = new Vector2(1600, 900);
        canvas.Object.Add<UiScaleExempt>();
        var back = Image.Make("Backdrop", canvas.Object, null, Colour.Black.Faded(0.6f));
        back.Rect.Stretch();
        // Takes the clicks and touches that would otherwise reach what lies beneath.
        back.IsTarget = true;
        var panel = Image.Make("Panel", canvas.Object, null, Colour.White, new Vector2(760, 360));
        UiStyle.Window(panel, 22);
        Say("A new version is ready", 40, gold, 110);
        Say($"Saltgrave {offer.version}  ·  {offer.size / Megabyte:0} MB", 24, new Colour(0.95f, 0.9f, 0.8f), 50);
        Say(
            "Download it and install over this one: your captain and progress stay on the server.",
            20,
            new Colour(0.85f, 0.82f, 0.75f),
            -5
        );
        // The panel stays after Download, so a player who comes back without installing can still
        // press Later.
        Press("Download", -140, () => Open(url));
        Press("Later", 140, Leave);

        void Say(string text, float size, Colour colour, float y)
        {
            var label = LoginChrome.MakeText(panel.Object, text, LoginChrome.Heading, size, colour, new Vector2(0, y));
            (label.Wraps, label.Rect.Size) = (true, new Vector2(700, size + 16));
        }

        void Press(string caption, float x, Action pressed) =>
            UiKit.Button(panel.Object, caption, caption, UiStyle.Kind.Primary, new Vector2(240, 64), pressed, 26).Rect.Position =
                new Vector2(x, -100);
    }
}
