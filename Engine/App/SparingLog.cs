namespace Harrowdeep.Engine;

/// For what strangers can make the log say as often as they like: one line a minute for each of them, and how many it stands for.
public sealed class SparingLog
{
    const double Pause = 60;

    readonly Lock gate = new();
    readonly Dictionary<string, (double At, int Unsaid)> sources = [];
    double sweptAt = Clock.Real;

    public void Security(string source, string text) => Say(source, text, Log.Security);

    public void Warning(string source, string text) => Say(source, text, Log.Warning);

    void Say(string source, string text, Action<string> log)
    {
        lock (gate)
        {
            var now = Clock.Real;
            var isKnown = sources.TryGetValue(source, out var last);
            if (isKnown && now - last.At < Pause)
            {
                sources[source] = (last.At, last.Unsaid + 1);
                return;
            }
            if (last.Unsaid > 0)
                text += $" (and {last.Unsaid} more like it since the last line)";
            sources[source] = (now, 0);
            if (now - sweptAt >= Pause)
                Sweep(now);
        }
        log(text);
    }

    /// Who has been quiet is forgotten; what he had still to be told of is told now.
    void Sweep(double now)
    {
        sweptAt = now;
        foreach (var (source, (at, unsaid)) in sources)
        {
            if (now - at < Pause)
                continue;
            sources.Remove(source);
            if (unsaid > 0)
                Log.Warning($"{source}: {unsaid} more lines were kept back");
        }
    }
}
