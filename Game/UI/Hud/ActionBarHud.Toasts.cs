/*
 * Shows up to three short notices at the top of the screen and lets them slide in, fade and
 * expire. Toast measures a notice and inserts it; UpdateToasts, once a frame, handles a sinking,
 * removes an outdated complaint about targets, places the block and then ages and stacks what is
 * left. Notices that arrive with the loss of the ship are held in costs and told again once she is
 * back. IsTelling says whether notices are up.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// Short notices under the top of the screen, the newest on top.
public sealed partial class ActionBarHud
{
    const int MostToasts = 3;
    const float NoticeTop = -120,
        MostWidth = 600,
        LineHeight = 24,
        LineGap = 2,
        SlideIn = 10;
    const float FadeFrom = 3.2f,
        ToastLife = 4; // seconds

    const string NoTarget = "No target in range";
    const double FiredJustNow = 0.5;

    sealed class Notice(string message, Label text, float width, float height)
    {
        public readonly string Message = message;
        public readonly Label Text = text;
        public readonly Rect Holder = text.Object.Parent!.Rect!;
        public readonly float Width = width,
            Height = height;
        public float Age;
    }

    /// Names at sea wait until the notices have gone.
    public static bool IsTelling { get; private set; }

    readonly List<Notice> toasts = []; // newest first
    SceneObject toastRoot = null!;
    string[] costs = []; // what the last sinking took, told when she is back
    bool wasSunk;

    void BuildToasts() => toastRoot = Rect.Make("Toasts", Object).Tie(0.5f, 1, new Vector2(0, NoticeTop)).Object;

    /// The open ledger tells its answers itself.
    void OnNotice(string message, bool good)
    {
        if (CaptainsLedgerWindow.Instance is not { IsOpen: true } && message != CaptainProfile.Leaving)
            Toast(message, good);
    }

    /// Good and bad news look alike.
    public void Toast(string message, bool good)
    {
        var holder = Image.Make("Notice", toastRoot, null, Colour.Clear, new Vector2(MostWidth, LineHeight));
        holder.Rect.Pivot = new Vector2(0.5f, 1);
        var width = RoomFor(MostWidth).Width;
        var text = HudArt.Txt(
            holder.Object,
            message,
            LoginChrome.Heading,
            18,
            Colour.White,
            TextPlace.Middle,
            new Vector2(width, LineHeight)
        );
        text.Wraps = true;
        var height = Math.Max(text.PreferredHeight, LineHeight);
        text.Rect.Size = new Vector2(width, height);
        holder.Rect.Size = new Vector2(width, height + LineGap);
        HudArt.Outline(text, 2);
        text.Shadow = new DropShadow(Colour.Black.Faded(0.55f), new Vector2(2, -2));
        // The stored width is the text's own, at most the room it got, and PlaceToasts looks for
        // room by the widest. One line of 24 is stored as 26 high and UpdateToasts adds 2 more, so
        // the next notice starts 28 lower.
        toasts.Insert(0, new Notice(message, text, Math.Min(text.PreferredWidth, width), height + LineGap));
        while (toasts.Count > MostToasts)
            Drop(toasts.Count - 1);
    }

    void UpdateToasts(float dt)
    {
        var isSunk = MapRuntime.LocalShip().OrNull()?.Get<ShipHullHealth>() is { IsLost: true };
        if (isSunk && !wasSunk)
        {
            // They come with the news of it.
            costs = [.. toasts.Where(static toast => toast.Age == 0).Select(static toast => toast.Message)];
            while (toasts.Count > 0)
                Drop(0);
        }
        if (!isSunk && wasSunk)
        {
            foreach (var cost in costs)
                Toast(cost, false);
            Toast("Back at sea", true);
        }
        wasSunk = isSunk;
        // The guns have found one.
        if (battery && Clock.Time - battery.LastFiredAt < FiredJustNow)
            for (var i = toasts.Count - 1; i >= 0; i--)
                if (toasts[i].Message == NoTarget)
                    Drop(i);

        // Taken before the loop removes expired notices, so it stays true for the frame in which
        // the last one goes.
        IsTelling = toasts.Count > 0;
        if (IsTelling)
            PlaceToasts();
        var below = 0f;
        for (var i = 0; i < toasts.Count; i++)
        {
            var toast = toasts[i];
            if ((toast.Age += dt) > ToastLife)
            {
                // The index steps back because the next notice moves into this place; below isn't
                // raised, so the rest close up at once.
                Drop(i--);
                continue;
            }
            var arrived = Tween.EaseOut(4 * toast.Age);
            toast.Holder.Position = new Vector2(0, SlideIn * (1 - arrived) - below);
            // The fade takes the last 0.8 seconds: at an age of 3.6 the alpha is 1 - 0.4 / 0.8 =
            // 0.5.
            toast.Text.Alpha = toast.Age < FadeFrom ? arrived : 1 - (toast.Age - FadeFrom) / (ToastLife - FadeFrom);
            below += toast.Height + LineGap;
        }
    }

    void PlaceToasts()
    {
        var widest = 0f;
        foreach (var toast in toasts)
            widest = Math.Max(widest, toast.Width);
        // ToastTop counts from the bottom of the canvas while the root hangs from its top, hence
        // the subtraction: at a height of 1080 and a ToastTop of 960 the offset is -120.
        toastRoot.Rect!.Position = new(RoomFor(widest).X, ToastTop - HudCanvas.Whole.Y);
    }

    /// Below the compass, or the countdown of who leaves.
    static float ToastTop
    {
        get
        {
            var whole = HudCanvas.Whole;
            return Math.Min(whole.Y + NoticeTop, HudRoom.Along(HudPart.Notices, whole.Y / 2, whole.X / 2, whole.X / 2 + 1).Ceiling);
        }
    }

    /// Beside the plates of attackers.
    static (float X, float Width) RoomFor(float width) =>
        HudRoom.Middle(HudPart.Notices, width, ToastTop - MostToasts * (LineHeight + LineGap), ToastTop);

    void Drop(int i)
    {
        toasts[i].Holder.Object.Destroy();
        toasts.RemoveAt(i);
    }
}
