using Harrowdeep.World.Maps;

namespace Harrowdeep.Events.Hunts;

/// What the special events have in common: a fleet that captains hunt, and a card that says how it stands. On the sea server.
public abstract class SpecialEvent : Component
{
    const double StepEvery = 1,
        CardEvery = 10;

    readonly List<(SeaWorld.Region Waters, Action Arrival, double At)> returns = [];
    double nextStep,
        nextCard;

    private protected HuntFleet Fleet { get; private set; } = null!;

    public bool IsRunning { get; protected set; }

    protected static double Now => EventManager.Now;

    protected abstract string Id { get; }
    protected abstract string Headline { get; }

    /// The card says itself what there is to know.
    protected abstract string CardText { get; }

    /// Until it ends; 0 when nobody knows.
    protected abstract double SecondsLeft { get; }

    /// Every second: begins and ends it.
    protected abstract void Watch();

    protected override void OnCreate()
    {
        Fleet = new HuntFleet(Object.Name);
        EventManager.ExtraSnapshots.Add(Snapshots);
    }

    protected override void OnDestroy() => EventManager.ExtraSnapshots.Remove(Snapshots);

    protected override void OnUpdate()
    {
        if (!NetSession.Current.IsServer || !SeaWorld.Active)
            return;
        Fleet.Step();
        if (Clock.Unscaled < nextStep)
            return;
        nextStep = Clock.Unscaled + StepEvery;
        Watch();
        if (!IsRunning)
            return;
        for (var i = returns.Count - 1; i >= 0; i--)
            if (returns[i].At <= Clock.Real)
            {
                Fleet.Expect(returns[i].Arrival);
                returns.RemoveAt(i);
            }
        if (Clock.Unscaled < nextCard)
            return;
        nextCard = Clock.Unscaled + CardEvery;
        Tell("progress");
    }

    /// Another ship comes for a sunk one, if it still goes on then.
    protected void Return(SeaWorld.Region waters, double seconds, Action arrival)
    {
        if (IsRunning)
            returns.Add((waters, arrival, Clock.Real + seconds));
    }

    protected void ForgetReturns(SeaWorld.Region waters) => returns.RemoveAll(one => one.Waters == waters);

    protected void Leave(string farewell)
    {
        IsRunning = false;
        returns.Clear();
        Fleet.CallHome();
        var last = Card("ended", farewell);
        last.state = nameof(EventState.Completed);
        EventManager.Send(last);
    }

    protected void Tell(string kind, string text = "") => EventManager.Send(Card(kind, text));

    IEnumerable<EventNotice> Snapshots() => IsRunning ? [Card("snapshot", "")] : [];

    EventNotice Card(string kind, string text) =>
        new()
        {
            kind = kind,
            eventId = Id,
            instanceId = Id,
            name = Headline,
            text = text,
            objective = "jolly", // it is told in words
            state = nameof(EventState.Active),
            zone = CardText,
            secondsLeft = (float)Math.Max(0, SecondsLeft),
        };
}
