using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Login;
using Harrowdeep.World;

namespace Harrowdeep.UI.Events;

/// News of the whole sea under the compass, for a moment; the countdown to a restart for as long as it takes.
sealed class EventBanner
{
    const float Top = 226;
    const float Widest = 860;
    const float Narrowest = 380; // beside plates that leave less, it stands below them
    const float Side = 18;
    const float Above = 13;
    const float FadesPerSecond = 2.5f;
    const float LeastShown = 4.6f;
    const float PerLetter = 0.05f;
    const int MostWaiting = 3;

    static readonly Colour gold = new(1, 0.86f, 0.5f);

    readonly Image plate;
    readonly CanvasGroup group;
    readonly Label label;
    readonly TimeLeft text;
    readonly Queue<EventNotice> waiting = [];
    string told = "";
    float secondsLeft;

    public EventBanner(SceneObject parent)
    {
        plate = HudPlate.Make("EventBanner", parent, HudPlate.Kind.Strip, new(Widest, 58));
        plate.Rect.Tie(0.5f, 1, new(0, -Top));
        group = plate.Object.Add<CanvasGroup>();
        group.Alpha = 0;
        group.CatchesPointer = false;
        label = Label.Make(plate.Object, "", LoginChrome.Strong, 22, gold);
        label.Wraps = true;
        HudArt.Outline(label, 1.2f);
        text = new TimeLeft(label);
        plate.Object.Active = false;
    }

    public bool IsShown => plate.Object.Active;

    /// News wait for each other; the same again begins anew.
    public void Show(EventNotice notice)
    {
        if (secondsLeft <= 0 || notice.text == told)
        {
            Say(notice);
            return;
        }
        waiting.Enqueue(notice);
        if (waiting.Count > MostWaiting)
            waiting.Dequeue();
    }

    /// What operators write is translated whole or not at all, and so are the events, which they may write too.
    void Say(EventNotice notice)
    {
        told = notice.text;
        var isOurs = notice.instanceId.Length == 0 && notice.name != EventManager.HarbourMaster;
        var said = isOurs ? PieceTranslator.Translate(told) : PieceTranslator.WholeOrNot(told);
        text.Say(said);
        secondsLeft = Math.Max(LeastShown, PerLetter * said.Length);
        CombatAudio.Ensure().PlayImpact(0.55f, 0.5f);
    }

    /// They were news of another connection.
    public void Forget()
    {
        waiting.Clear();
        secondsLeft = 0;
    }

    /// A new region's name stands in the same place, and so do a new level, the open item menu and posters: news wait until they have gone.
    /// A restart waits for the first two only.
    public void Step()
    {
        var isFree =
            !ZoneBanner.IsShown && !Celebration.IsShown && (RestartWatch.IsPending || !ActionBarHud.MenuOpen && !EventPosterWindow.IsOpen);
        var isWanted = RestartWatch.IsPending || secondsLeft > 0;
        if (RestartWatch.IsPending)
            TellRestart(RestartWatch.SecondsLeft);
        else if (isFree)
        {
            secondsLeft -= Clock.UnscaledDelta;
            if (secondsLeft <= 0 && waiting.Count > 0)
                Say(waiting.Dequeue());
        }
        var most = FadesPerSecond * Clock.UnscaledDelta;
        group.Alpha += Math.Clamp((isWanted && isFree ? 1 : 0) - group.Alpha, -most, most);
        plate.Object.Active = group.Alpha > 0;
        if (group.Alpha > 0)
            Fit();
    }

    void TellRestart(float left)
    {
        if (left > 0.5f)
            text.Write("Server update in {0}  ·  progress saved, you rejoin automatically", left);
        else
            text.Say("Server restarting  ·  you rejoin automatically");
    }

    /// As wide as the plates of a fight leave it, and as high as its text.
    void Fit()
    {
        var whole = HudCanvas.Whole;
        var top = whole.Y - Top;
        var (x, width) = HudRoom.Middle(HudPart.Banner, Widest, top - plate.Rect.Size.Y, top);
        if (width < Narrowest)
        {
            var half = Narrowest / 2;
            top = HudRoom.Along(HudPart.Banner, whole.Y / 2, whole.X / 2 - half, whole.X / 2 + half).Ceiling;
            (x, width) = HudRoom.Middle(HudPart.Banner, Widest, top - plate.Rect.Size.Y, top);
        }
        label.Rect.Size = new(width - 2 * Side, label.Rect.Size.Y);
        var height = label.PreferredHeight;
        label.Rect.Size = new(width - 2 * Side, height);
        plate.Rect.Size = new(width, height + 2 * Above);
        plate.Rect.Position = new(x, top - whole.Y);
    }
}
