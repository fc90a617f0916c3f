using Harrowdeep.Captains;

namespace Harrowdeep.UI.Ledger;

/// All orders of the book go through one queue, and their answers onto one plate.
public sealed partial class CaptainsLedgerWindow
{
    const double Pace = 0.14; // the server takes eight a second
    const int MostUnanswered = 15; // it takes so many at once, when a silent line wakes up
    const float RoomBeforeResult = 620; // for the page's line
    const double AnswerWithin = 5,
        AnswerShown = 3,
        RebuildsAfter = 0.4;

    /// `Line` names the cart's line that it buys.
    readonly record struct Ordered(ShopOp Op, string Id, int Level, int Amount, string Series = "", string Line = "");

    readonly Queue<Ordered> waiting = [],
        unanswered = [];
    CaptainProfile? orderedBy;
    double orderAt,
        orderedAt = -100,
        answeredAt,
        rebuildAt = double.MaxValue,
        resultAt = -10,
        resultUntil;
    Tab orderedOn,
        resultOn;
    Label resultText = null!;
    CanvasGroup resultGroup = null!;
    Rect? lastClicked;

    IEnumerable<Ordered> UnderWay => unanswered.Concat(waiting);

    /// The only way in which a page changes anything.
    internal void Order(ShopOp op, string id, int level = 0, int amount = 1) => Order([new(op, id, level, amount)]);

    /// Several orders of one press. A series that is still under way isn't begun again.
    void OrderSeries(string name, IEnumerable<(ShopOp Op, string Id, int Level, int Amount)> orders)
    {
        if (UnderWay.Any(one => one.Series == name))
            return;
        Order([.. orders.Select(one => new Ordered(one.Op, one.Id, one.Level, one.Amount, name))]);
    }

    void Order(Ordered[] orders)
    {
        foreach (var order in orders)
            waiting.Enqueue(order);
        (orderedOn, orderedAt) = (tab, Clock.Unscaled);
        Click();
        SendOrders();
    }

    void SendOrders()
    {
        if (waiting.Count + unanswered.Count == 0)
            return;
        if (CaptainProfile.Local.OrNull() is not { } captain || unanswered.Count > 0 && captain != orderedBy)
        {
            // Nobody will answer them any more.
            waiting.Clear();
            unanswered.Clear();
            Rebuild();
            return;
        }
        while (unanswered.Count > captain.UnansweredOrders)
            TakeFromCart(unanswered.Dequeue());
        if (waiting.Count == 0 || Clock.Unscaled < orderAt || captain.UnansweredOrders >= MostUnanswered)
            return;
        var next = waiting.Dequeue();
        unanswered.Enqueue(next);
        orderedBy = captain;
        orderAt = Clock.Unscaled + Pace;
        orderedAt = Clock.Unscaled;
        captain.Shop(next.Op, next.Id, next.Level, next.Amount);
    }

    void OnNotice(string text, bool isGood)
    {
        var isAnswer = unanswered.Count > 0 || Clock.Unscaled - orderedAt < AnswerWithin;
        if (!IsOpen || text.Length == 0 || orderedOn != tab || !isAnswer)
            return;
        Status(text, isGood ? Good : Bad, AnswerShown);
        if (isGood)
            Burst(lastClicked.OrNull() ?? plate, GoldHi, 18);
        else
            shake = ShakesFor;
        rebuildAt = Clock.Unscaled + RebuildsAfter;
    }

    void MakeResult()
    {
        var back = Image.Make("Result", plate.Object, null, new(0.07f, 0.045f, 0.03f, 0.94f), new(470, 44), new(325, TitleY - 40));
        Framed(back);
        resultGroup = back.Object.Add<CanvasGroup>();
        (resultGroup.Alpha, resultGroup.CatchesPointer) = (0, false);
        resultText = Note(back.Rect, "", Heading, 17, Good, 0, 0, 456, 40);
        resultText.SmallestSize = 13;
    }

    void Status(string text, Colour colour, double seconds)
    {
        (resultText.Text, resultText.Colour) = (L10n.T(text), colour);
        (resultAt, resultUntil, resultOn) = (Clock.Unscaled, Clock.Unscaled + seconds, tab);
    }

    /// A refusal of the page's own: nothing was sent.
    void Refuse(string text)
    {
        Status(text, Bad, AnswerShown);
        shake = ShakesFor;
    }

    void TickResult()
    {
        var now = Clock.Unscaled;
        if (tab != resultOn && now < resultUntil)
            resultUntil = now - 1;
        resultGroup.Alpha = (float)(now < resultUntil ? (now - resultAt) / 0.12 : 1 - (now - resultUntil) / 0.35);
        line.Alpha = line.PreferredWidth > RoomBeforeResult ? 1 - resultGroup.Alpha : 1;
        resultGroup.Object.Rect!.Scale = new((float)(1 + 0.06 * (1 - Math.Clamp((now - resultAt) / 0.2, 0, 1))));
        if (now < rebuildAt)
            return;
        rebuildAt = double.MaxValue;
        // The snapshot has usually come before, and drawn the page.
        if (answeredAt < orderedAt)
            Rebuild();
    }
}
