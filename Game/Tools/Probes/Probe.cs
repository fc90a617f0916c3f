using System.Diagnostics;
using System.Text;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A client that plays a scenario by itself, writes down in its output folder how it went, and quits: with code 0 when all was well.
public abstract class Probe : Component
{
    readonly StringBuilder notes = new();
    ProbeRow row = null!;
    Routine? scenario;
    bool isGood = true,
        isOver;

    /// What stood after the option.
    protected IReadOnlyList<string> Values { get; private set; } = [];
    protected virtual string Folder => Values[^1];

    protected SceneObject Ship { get; private set; } = null!;
    protected ShipMotor Motor => Part<ShipMotor>();
    protected ShipHullHealth Hull => Part<ShipHullHealth>();
    protected CaptainProfile Captain => Part<CaptainProfile>();

    T Part<T>()
        where T : class => Ship.Get<T>() ?? throw new InvalidOperationException("the ship is gone");

    protected virtual string NoShip => "no ship";

    /// Some have something to show without one.
    protected virtual bool NeedsShip => true;

    /// None for a tour that only takes pictures.
    protected virtual string ResultFile => row.File;

    /// All notes so far.
    protected string Notes => notes.ToString();

    /// Runs once the ship is there. It ends in Finish.
    protected abstract IEnumerator<Wait> Play();

    internal void Prepare(ProbeRow kind, IReadOnlyList<string> values) => (row, Values) = (kind, values);

    protected override void OnStart() => scenario = StartRoutine(Run());

    protected override void OnUpdate()
    {
        if (scenario is { IsDone: true } && !isOver)
            Finish(false, $"{Notes}stopped: {scenario.Error?.Message ?? "the scenario has no end"}");
    }

    IEnumerator<Wait> Run()
    {
        Directory.CreateDirectory(Folder);
        if (row.Patience > 0)
        {
            yield return MapTravel.Patiently(() => MapRuntime.LocalShip(), row.Patience);
            if (!FindShip() && NeedsShip)
            {
                Finish(false, NoShip);
                yield break;
            }
        }
        yield return Wait.For(Play());
    }

    /// Takes the ship that the captain has now.
    protected bool FindShip()
    {
        Ship = MapRuntime.LocalShip()!;
        return Ship;
    }

    /// A part of the result's log.
    protected void Note(string text)
    {
        notes.Append(text).Append("; ");
        Log.Info($"{GetType().Name} {text}");
    }

    /// Buys or mounts something; the answer takes a moment.
    protected IEnumerator<Wait> Order(ShopOp order, string id, int amount = 1)
    {
        Captain.Shop(order, id, 0, amount);
        yield return Wait.ForReal(0.8);
    }

    /// Garrisons and pirates leave the photographer alone.
    protected IEnumerator<Wait> LightLantern()
    {
        Captain.DevGiveItem(LoadoutCatalog.All[LoadoutCatalog.TortugaLight].Id, 1);
        yield return Wait.ForReal(0.8);
        Part<ShipLoadout>().Use(LoadoutCatalog.TortugaLight);
    }

    /// By the quests of level 1 and their test: creatures live beyond the first gate.
    protected IEnumerator<Wait> RiseToLevel2()
    {
        if (Captain.Level >= 2)
            yield break;
        foreach (var quest in QuestCatalog.ForLevel(1).Where(static quest => !quest.test).Append(QuestCatalog.TestFor(1)!))
        {
            Captain.Quest(QuestOp.Accept, quest.id);
            yield return Wait.ForReal(0.4);
            Captain.Quest(QuestOp.DevComplete, quest.id);
            yield return Wait.ForReal(0.4);
        }
        yield return MapTravel.Patiently(() => Captain.Level >= 2, 6);
    }

    /// Photographs the screen, interface included.
    protected IEnumerator<Wait> Snap(string name)
    {
        Screenshot.Take(Path.Combine(Folder, PictureName(name)), static path => Log.Info($"Captured {path}"));
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
    }

    /// After a moment in which things settle.
    protected IEnumerator<Wait> Snap(string name, double pause)
    {
        yield return Wait.ForReal(pause);
        yield return Wait.For(Snap(name));
    }

    protected virtual string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss}_{name}.png";

    /// Has the sea server on this machine carry out an operator's command.
    protected static void Inbox(string run, string line) =>
        AtomicFile.Write(Path.Combine(EventManager.Inbox, $"{run}_probe_{Clock.Utc:HHmmssfff}.cmd"), line + "\n");

    /// The result's fields; some runs have more.
    protected virtual ResultLine Result(bool ok, string log) => new ResultLine().Time().Flag("ok", ok).Text("log", log);

    /// What the result file says.
    protected virtual string ResultText(bool ok, string log) => Result(ok, log.Replace('"', '\'')).ToString();

    /// All objects whose names begin so, by their names.
    protected static SceneObject[] Named(string prefix, bool withInactive = false) =>
        [
            .. Scenes
                .Roots.Concat(Scenes.Kept)
                .ToArray()
                .SelectMany(root => root.Tree(withInactive))
                .Where(place => place.Name.StartsWith(prefix, StringComparison.Ordinal))
                .OrderBy(static place => place.Name, StringComparer.Ordinal),
        ];

    /// What must hold for the run to be good; it goes on in any case.
    protected void Require(bool holds) => isGood &= holds;

    /// Notes what was looked for and whether it held.
    protected void Check(bool holds, string what)
    {
        Note($"{what} -> {holds}");
        Require(holds);
    }

    protected void Finish() => Finish(isGood, Notes);

    /// Writes the result and ends the program, once files and messages are out. The first result stands.
    protected void Finish(bool ok, string log)
    {
        if (isOver)
            return;
        isOver = true;
        scenario?.Stop();
        if (ResultFile.Length == 0)
            Log.Info($"{row.Title} {log}");
        else
            ok &= Write(ok, log);
        App.Quit(ok ? 0 : 1);
    }

    /// The same without a farewell: the sea server must find out by itself.
    protected void FinishAndDie()
    {
        Finish();
        Process.GetCurrentProcess().Kill();
    }

    bool Write(bool ok, string log)
    {
        var result = ResultText(ok, log);
        Log.Info(row.Title.EndsWith('=') ? $"{row.Title}{ok} {log}" : $"{row.Title} {result}");
        try
        {
            AtomicFile.Write(Path.Combine(Folder, ResultFile), result);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The result could not be written: {e.Message}");
            return false;
        }
        return true;
    }

    protected static Vector3 Flat(Vector3 at) => at.Flat();
}
