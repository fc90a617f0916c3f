using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.UI;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Tools.Probes;

/// One fight, one open menu and the tavern's berth in every size of screen, scale and language: nothing may be covered or cut off.
/// People judge it.
public sealed class HudSizesTour : DuelProbe
{
    const int Items = 5;
    const float Apart = 38, Hurt = 0.7f;

    static readonly (int Width, int Height)[] desks = [(1280, 720), (1920, 1080), (3840, 2160), (1440, 1080), (2560, 1080)], phones = [(1280, 720), (2340, 1080)];
    static readonly float[] scales = [1, 1.35f];
    static readonly string[] languages = ["en", "tr", "el"];

    ShipHullHealth? foe;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        foreach (var quest in QuestCatalog.ForLevel(1).Where(static quest => !quest.test).Take(3))
        {
            Captain.Quest(QuestOp.Accept, quest.id);
            yield return Wait.ForReal(0.6);
        }
        yield return Wait.For(Seek(Foe));
        foreach (var (width, height) in MobileControls.Active ? phones : desks)
        {
            Screen.Fix(width, height);
            foreach (var scale in scales)
            {
                GameSettings.UiScale = scale;
                GameSettings.ApplyUiScale();
                foreach (var language in languages)
                {
                    L10n.Set(language);
                    var name = string.Create(CultureInfo.InvariantCulture, $"{width}x{height}_{scale}_{language}");
                    yield return Wait.For(Fight());
                    yield return Wait.For(Snap("fight_" + name));
                }
                var bar = Live.All<ActionBarHud>()[0];
                bar.DebugActivate(Items);
                yield return Wait.For(Snap(string.Create(CultureInfo.InvariantCulture, $"menu_{width}x{height}_{scale}"), 0.5));
                bar.DebugActivate(Items);
            }
            Battery.AutoAttack = false;
            Motor.DevTeleport(TavernCatalog.BerthPos with { Y = 0.3f }, Quaternion.Identity);
            yield return Wait.For(Snap($"berth_{width}x{height}", 3));
        }
        L10n.Set("en");
        Finish();
    }

    protected override string PictureName(string name) => name + ".png";

    ShipHullHealth? Foe() => foe is { IsSunk: false } && foe ? foe : foe = Nearest(IsHostile);

    /// Both are whole enough to go on, both hit, somebody speaks, and the bar says something.
    IEnumerator<Wait> Fight()
    {
        Hull.DevSetHullServerRpc(Hurt);
        if (Foe() is not { } target) yield break;
        SailBeside(target.Get<NpcIdentity>()!, Apart);
        Targeting.SetManual(target);
        Battery.AutoAttack = true;
        ChatHud.Instance.OrNull()?.Send("Two sails to the north, and one of them burns!");
        yield return Wait.ForReal(2.2);
        ShipLoadout.Toast("No target in range", false);
        yield return Wait.ForReal(0.3);
    }
}
