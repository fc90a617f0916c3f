/*
 * Plays one side of a boarding duel between two running games and collects the texts this side is
 * shown. Play takes the part from the first start value, meets the mate, runs Win or Lose, and
 * then reads the logbook. The two sides keep step through hull values alone: the winner drops to
 * 30%, the loser sees it, boards and drops to 1%, and that is the winner's sign to board and fire.
 * Hear, Read and ReadLogbook add to one list, which Result joins into the result line.
 */
using Harrowdeep.Combat;
using Harrowdeep.UI.Logbook;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain boards another, who boards and sinks him in return. Both write down what they read of it, word by word as their screens
/// show it. For captains of level 6, because they fight in their region. `--names-test win FOLDER` and `--names-test lose FOLDER`
public sealed class NamesProbe : DuelProbe
{
    /// <summary>
    /// Weak and Hurt are shares of a full hull. Both sides wait on them, so a change here alters
    /// the signals as well as the damage.
    /// </summary>
    const float Weak = 0.01f,
        Hurt = 0.3f, // enough for boarders
        Apart = 18,
        Side = 40;
    const double Patience = 150;

    static readonly Vector3 meeting = new(0, 0, -50);

    readonly List<string> read = [];

    protected override IEnumerator<Wait> Play()
    {
        // Whatever is not "win" plays the loser. A first value must be there.
        var isWinner = Values[0] == "win";
        // Listening starts before the meeting, so that words said while waiting are kept too.
        ShipLoadout.LocalNotice += Hear;
        CombatFxPool.WordSaid += Read;
        yield return Wait.For(Meet(meeting + (isWinner ? default : new(Side, 0, 0)), "amaranth"));
        if (Mate() is not { } mate)
        {
            Finish(false, "nobody came");
            yield break;
        }
        yield return Wait.For(isWinner ? Win(mate) : Lose(mate));
        yield return Wait.For(ReadLogbook());
        Finish();
    }

    /// <summary>
    /// Both events are static and would go on calling a destroyed probe. Removing a handler that
    /// was never added does no harm.
    /// </summary>
    protected override void OnDestroy()
    {
        ShipLoadout.LocalNotice -= Hear;
        CombatFxPool.WordSaid -= Read;
    }

    protected override ResultLine Result(bool ok, string log) => base.Result(ok, log).Text("read", string.Join('\n', read));

    void Hear(string text, bool good) => read.Add(AsShown(text));

    /// Over a ship.
    void Read(Vector3 at, string text, Colour colour, SceneObject? ship) => read.Add(AsShown(text));

    /// <summary>
    /// The raw text passes through the same translator hook that labels have. With no translator,
    /// or a null answer, it stays as it was.
    /// </summary>
    static string AsShown(string text) => AsIs.Unwrap(Label.Translator?.Invoke(text) ?? text);

    IEnumerator<Wait> Win(ShipHullHealth mate)
    {
        Motor.Stop();
        Hull.DevSetHullServerRpc(Hurt);
        // The mate sets herself to 0.01, and twice that leaves room for a value that is not exact.
        yield return MapTravel.Patiently(() => mate.Normalized < 2 * Weak, Patience);
        yield return Wait.For(Board(mate));
        yield return Wait.For(Volley(mate, 0));
        yield return MapTravel.Patiently(() => mate.IsSunk, Patience);
        Check(mate.IsSunk, "the other one is sunk");
        yield return Wait.For(Snap("02_sunk", 1));
    }

    IEnumerator<Wait> Lose(ShipHullHealth mate)
    {
        Motor.Stop();
        yield return MapTravel.Patiently(() => mate.Normalized <= Hurt, Patience);
        yield return Wait.For(Board(mate));
        yield return Wait.ForReal(3);
        Hull.DevSetHullServerRpc(Weak);
        // Twice the usual patience, because the winner must first see the weak hull, then board,
        // and then fire.
        yield return MapTravel.Patiently(() => Hull.IsSunk, 2 * Patience);
        Check(Hull.IsSunk, "sunk");
        yield return Wait.For(Snap("02_sunk", 3));
    }

    IEnumerator<Wait> Board(ShipHullHealth mate)
    {
        Park(mate, Apart);
        yield return Wait.ForReal(1.5);
        Targeting.SetManual(mate);
        Loadout.Board();
        // A running cooldown is the proof that boarding began. The wait gives up after 10 s and
        // the check then fails.
        yield return MapTravel.Patiently(() => Loadout.BoardCooldownLeft > 0, 10);
        Check(Loadout.BoardCooldownLeft > 0, "the crew has gone across");
        yield return Wait.For(Snap("01_boarded"));
    }

    IEnumerator<Wait> ReadLogbook()
    {
        yield return Wait.ForReal(2);
        var window = LogbookWindow.Ensure()!;
        window.Open();
        // A window without a result does not match the pattern, so this waits through loading as
        // well. After 20 s whatever rows are there get read, possibly none.
        yield return MapTravel.Patiently(() => window.Last is { rows.Length: > 1 }, 20);
        foreach (var line in window.Last?.rows ?? [])
            read.Add(AsShown(line.text));
        yield return Wait.For(Snap("03_logbook", 0.6));
    }
}
