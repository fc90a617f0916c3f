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
    static readonly List<(int Order, string Name, Action Step)>[] steps = [.. Enum.GetValues<Phase>().Select(_ => new List<(int, string, Action)>())];

    /// Adds a step to a phase. Lower numbers run first; equal ones in the order in which they came.
    public static void On(Phase phase, Action step, int order = 0)
    {
        var list = steps[(int)phase];
        var at = list.Count;
        while (at > 0 && list[at - 1].Order > order) at--;
        list.Insert(at, (order, $"{step.Method.DeclaringType?.Name}.{step.Method.Name}", step));
    }

    public static void Off(Phase phase, Action step) => steps[(int)phase].RemoveAll(s => s.Step == step);

    /// One frame from front to end.
    public static void Frame()
    {
        Clock.NextFrame();
        foreach (var phase in steps)
            for (var i = 0; i < phase.Count; i++)
            {
                try { phase[i].Step(); }
                catch (Exception e) { Guard.Report(phase[i].Name, e); }
            }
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
