using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Events.Crusade;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Operations;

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

    const string Verbs = "list, start, stop, inspect, reset, enable, disable, announce, restart, reload, maps, validate, npc";

    // csharpier-ignore
    static readonly Dictionary<string, Func<Order, Answer>> handlers = new()
    {
        ["crew"]     = static order => CrewCommand(order.Words, order.By),
        ["cannon"]   = static order => CannonCommand(order.Words, order.By),
        ["isle"]     = static order => GuildIslands.Command(order.Words, order.By),
        ["poster"]   = static order => EventPoster.Command(order.Words, order.By, order.Line),
        ["rank"]     = static order => RankCommand(order.Words, order.By),
        ["tune"]     = static order => ServerTunables.Command(order.Words, order.By),
        ["crusade"]  = static order => CrimsonCrusade.Command(order.Words, order.By, order.Line),
        ["jolly"]    = static order => JollyRogerDay.Command(order.Words, order.By),
        ["gold"]     = static order => AdminCommands.Gold(order.Words, order.By),
        ["item"]     = static order => AdminCommands.Item(order.Words, order.By),
        ["design"]   = static order => AdminCommands.Design(order.Words, order.By),
        ["kick"]     = static order => AdminCommands.Kick(order.Words, order.By),
        ["mute"]     = static order => AdminCommands.Mute(order.Words, order.By),
        ["unmute"]   = static order => AdminCommands.Unmute(order.Words),
        ["mutes"]    = static _     => AdminCommands.Mutes(),
        ["npc"]      = static order => WorldInspector.Command(order.Words, order.By),
        ["maps"]     = static order => WorldInspector.Command(order.Words, order.By),
        ["validate"] = static order => WorldInspector.Command(order.Words, order.By),
    };

    /// To an operator whose order the disk has refused.
    internal static Answer NotKept => Answer.No("failed: this holds until the next restart, its file could not be written");

    /// The answer is for the operator to read; its flag tells programs whether anything was done.
    public Answer Command(string line, string by)
    {
        if (!isReady)
            return Answer.No("events not ready");
        var words = line.Trim().Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
            return Answer.No("empty command");
        var order = new Order(words, by, line.Trim());
        return handlers.TryGetValue(order.Verb, out var handler) ? handler(order) : CommandEvents(order);
    }

    Answer CommandEvents(Order order)
    {
        var namesEvent = order.Words.Length > 1 && order.Verb is not ("list" or "announce" or "reload" or "restart");
        if (namesEvent && Named(order) == null)
            return Answer.No($"unknown event '{order.Words[1]}'");
        if (!eventOrders.TryGetValue(order.Verb, out var carryOut))
            return Answer.No($"unknown command '{order.Verb}' ({Verbs})");
        var answer = carryOut(this, order);
        if (answer.IsDone)
            Log.Info($"Events command by {order.By}: {order.Line} → {answer.Text.Replace('\n', ';')}");
        return answer;
    }
}
