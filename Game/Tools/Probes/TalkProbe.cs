using Harrowdeep.Captains;
using Harrowdeep.UI.Chat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Says the lines behind `--says`, parted by "|", those for the guild with a "#" before them. Then he listens until somebody calls
/// all hands ashore, also while the sea is away, and writes down what he has read.
public sealed class TalkProbe : Probe
{
    const string LastCall = "All hands ashore";
    const double Breath = 2,
        GuildPatience = 40,
        AnswerPatience = 10,
        Patience = 300; // seconds

    string general = "",
        guild = "";

    protected override IEnumerator<Wait> Play()
    {
        foreach (var line in (CommandLine.Get("--says") ?? "").Split('|', StringSplitOptions.RemoveEmptyEntries))
        {
            var isForGuild = line[0] == '#';
            if (isForGuild)
                yield return MapTravel.Patiently(() => Captain.GuildId.Length > 0, GuildPatience);
            var chat = ChatHud.Instance!;
            chat.DebugTab(isForGuild ? 3 : 0);
            // The sea takes the next line some time after it heard this one, and that may be late.
            var before = chat.Lines;
            chat.Send(line.TrimStart('#'));
            yield return MapTravel.Patiently(() => chat.Lines > before, AnswerPatience);
            yield return Wait.ForReal(Breath);
        }
        yield return MapTravel.Patiently(() => Reads(0).Contains(LastCall), Patience);
        yield return Wait.For(Snap("general", Breath));
        guild = Reads(3);
        yield return Wait.For(Snap("guild", 0.2));
        general = Reads(0);
        Finish(
            general.Contains(LastCall),
            $"shakes {ChatHud.Instance!.Shakes}, at sea: {string.Join(", ", Live.All<CaptainProfile>().ToArray().Select(static one => one.CaptainName))}"
        );
    }

    static string Reads(int tab)
    {
        if (ChatHud.Instance.OrNull() is not { } chat)
            return "";
        chat.DebugTab(tab);
        return chat.Visible;
    }

    protected override ResultLine Result(bool ok, string log) => base.Result(ok, log).Text("general", general).Text("guild", guild);
}
