using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Tools;

namespace Harrowdeep.Events;

/// Every command for the sea goes through here, whoever gives it: an admin, the harbour office, a file, the command line.
[ForOperators]
public sealed partial class EventManager
{
    /// A command as its handler gets it: the words (the verb first), who gives it, and the whole line for those that hold a text.
    public readonly record struct Order(string[] Words, string By, string Line)
    {
        public string Verb => Words[0].ToLowerInvariant();
    }

    // csharpier-ignore
    static readonly Dictionary<string, Func<Order, Answer>> handlers = new()
    {
        ["tune"] = static order => ServerTunables.Command(order.Words, order.By),
    };

    /// The answer is for the operator to read; its flag tells programs whether anything was done.
    public Answer Command(string line, string by)
    {
        if (!isReady)
            return Answer.No("events not ready");
        var words = line.Trim().Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
            return Answer.No("empty command");
        var order = new Order(words, by, line.Trim());
        if (handlers.TryGetValue(order.Verb, out var handler))
            return handler(order);
        return Answer.No($"unknown command '{order.Verb}' ({string.Join(", ", handlers.Keys)})");
    }
}
