using Harrowdeep.Boot;
using static Harrowdeep.Tools.Probes.ProbeStart;

namespace Harrowdeep.Tools.Probes;

/// The runs in which a client plays by itself, and their start. A new one is a class in this folder and a row here.
public static class ProbeTable
{
    public static readonly ProbeRow[] Rows =
    [
        //  option                starts  ship within, s  result file            log line
        new("--helm-test",        AtSea,  60,  "helm_result.json",              "Helm probe",       static () => new HelmProbe()),
        new("--move-test",        AtSea,  60,  "move_result.json",              "Move probe",       static () => new MoveProbe()),
    ];

    [StartUp(LoadType.AfterFirstScene)]
    static void Begin()
    {
        if (App.Headless) return;
        foreach (var row in Rows)
        {
            if (CommandLine.Get(row.Option, row.Values, row.IsExact) is not { } values) continue;
            if (row.Start == AtOnce) Make(row, values).KeepAcrossScenes();
            else Scenes.Loaded += scene => { if (scene == BootLoader.OceanScene) Make(row, values); };
        }
    }

    static SceneObject Make(ProbeRow row, IReadOnlyList<string> values)
    {
        var probe = row.Make();
        probe.Prepare(row, values);
        var owner = new SceneObject(probe.GetType().Name);
        owner.Add(probe);
        return owner;
    }
}
