using System.Globalization;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain who cruises in his region for a time, to fill a sea. `--bot-probe SECONDS FOLDER`
public sealed class BotCaptainProbe : Probe
{
    const int Fps = 20;
    const float Cruise = 450, Jump = 60;        // a longer way in one frame was no sailing
    const double UsualSeconds = 120, DecideEvery = 6;

    double madeAt, joinSeconds;
    float sailed;

    protected override string NoShip => "no ship after 90 s";

    double Seconds => double.TryParse(Values[0], NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) ? seconds : UsualSeconds;

    protected override ResultLine Result(bool ok, string log) => new ResultLine()
        .Text("utc", Clock.Utc.ToString("o", CultureInfo.InvariantCulture)).Flag("ok", ok).Text("error", log)
        .Number("seconds", Seconds).Number("joinSeconds", joinSeconds, "0.0").Number("sailedMetres", sailed);

    protected override void OnStart()
    {
        App.FrameCap = Fps;     // after the settings have put theirs
        madeAt = Clock.Unscaled;
        base.OnStart();
    }

    protected override IEnumerator<Wait> Play()
    {
        joinSeconds = Clock.Unscaled - madeAt;
        yield return Wait.For(2);
        var (last, until, nextDecision) = (Ship.Position, Clock.Unscaled + Seconds, 0.0);
        while (Clock.Unscaled < until)
        {
            yield return Wait.NextFrame;
            if (!NetSession.Current.IsConnected) { Finish(false, "connection lost"); yield break; }
            if (!FindShip()) continue;
            var step = Vector3.Distance(Flat(last), Flat(Ship.Position));
            if (step < Jump) sailed += step;
            last = Ship.Position;
            if (Hull.IsSunk || Clock.Unscaled < nextDecision) continue;
            nextDecision = Clock.Unscaled + DecideEvery;
            SailSomewhere();
        }
        Finish(true, "");
    }

    void SailSomewhere()
    {
        var centre = SeaWorld.ZoneAt(Ship.Position)?.offset ?? Vector3.Zero;
        Motor.SailTo(SeaWorld.Clamp(centre + new Vector3(Dice.Shared.Range(-Cruise, Cruise), 0, Dice.Shared.Range(-Cruise, Cruise))));
    }
}
