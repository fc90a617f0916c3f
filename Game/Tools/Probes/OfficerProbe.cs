using Harrowdeep.UI.Guilds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain who may not pay out has the guild's treasury open, with a sum typed and left, until his leader gives him the right.
public sealed class OfficerProbe : Probe
{
    const string Sum = "250";
    const double Patience = 90;

    static GuildWindow Window => GuildWindow.Instance!;
    static InputField Gift => Window.Object.AllBelow<InputField>().First(static one => one.Object.Name == "GiveGold");
    static bool MayPay => Window.Object.AllBelow<Button>().Any(static button => button.Object.Name == "Btn_Pay out");

    protected override IEnumerator<Wait> Play()
    {
        GuildWindow.Ensure()!.Open();
        yield return MapTravel.Patiently(static () => Window.InGuild, 20);
        Window.DebugTab(4, 0);
        Gift.Activate();
        Gift.Text = Sum;
        Gift.Deactivate();
        yield return Wait.For(Snap("before", 0.5));
        Check(!MayPay, "waits for a right");
        yield return MapTravel.Patiently(static () => MayPay, Patience);
        Check(MayPay, "may pay out");
        Check(Gift.Text == Sum, "the sum is still there");
        yield return Wait.For(Snap("after", 0.5));
        Finish();
    }
}
