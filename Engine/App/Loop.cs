namespace Harrowdeep.Engine;

/// The steps of one frame, in their order.
public enum Phase
{
    /// Network events, replies of worker threads.
    Receive,
    Input,

    /// First steps of new components.
    Start,

    /// Components' updates, then routines.
    Update,

    /// Late updates by their number: poses, what measures them, camera, what follows the camera.
    Late,

    /// Layout and text, before anything is drawn.
    Interface,
    Draw,

    /// Screenshots, sends of the tick, removal of what was destroyed.
    End,
}

/// What runs in every frame, and when. Services subscribe a step; components have their own callbacks.
public static class Loop
{
    static readonly List<(int Order, string Name, Action Step)>[] steps =
    [
        .. Enum.GetValues<Phase>().Select(_ => new List<(int, string, Action)>()),
    ];

    // The step that runs now: steps may come and go meanwhile, and none must be left out or run twice.
    static List<(int Order, string Name, Action Step)>? current;
    static int place;

    /// Adds a step to a phase. Lower numbers run first; equal ones in the order in which they came.
    public static void On(Phase phase, Action step, int order = 0)
    {
        var list = steps[(int)phase];
        var at = list.Count;
        while (at > 0 && list[at - 1].Order > order)
            at--;
        list.Insert(at, (order, $"{step.Method.DeclaringType?.Name}.{step.Method.Name}", step));
        if (list == current && at <= place)
            place++;
    }

    public static void Off(Phase phase, Action step)
    {
        var list = steps[(int)phase];
        var at = list.FindIndex(s => s.Step == step);
        if (at < 0)
            return;
        list.RemoveAt(at);
        if (list == current && at <= place)
            place--;
    }

    /// One frame from front to end. A window that is being dragged has frames made inside one.
    public static void Frame()
    {
        var (outer, at) = (current, place);
        Clock.NextFrame();
        foreach (var phase in steps)
        {
            current = phase;
            for (place = 0; place < phase.Count; place++)
            {
                var (_, name, step) = phase[place];
                try
                {
                    step();
                }
                catch (Exception e)
                {
                    Guard.Report(name, e);
                }
            }
        }
        (current, place) = (outer, at);
    }

    /// The engine's own steps; order numbers leave room on both sides.
    internal static void Install()
    {
        On(Phase.Receive, MainThread.Drain, -100);
        On(Phase.Start, Lifecycle.RunStarts);
        On(Phase.Update, Lifecycle.RunUpdates);
        On(Phase.Update, Routine.RunFrame, 100);
        On(Phase.Late, Lifecycle.RunLateUpdates);
        On(Phase.End, Routine.RunEndOfFrame, 100);
        On(Phase.End, Lifecycle.RemoveDestroyed, 900);
        On(Phase.End, Scenes.Switch, 1000);
    }
}
