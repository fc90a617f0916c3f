/*
 * Checks over two launches that a ship is found where she was left. Play decides by the note in
 * Folder: without it DropOut moves the ship, waits and writes her place down; with it ComeBack
 * compares and deletes the note. Both launches therefore need the same Folder, and as long as the
 * note exists a launch counts as the second one.
 */
using System.Globalization;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Two runs of one captain: the first drops out at sea, the second must find the ship where it was.
public sealed class ResumeProbe : Probe
{
    const float SamePlace = 15;

    static readonly Vector3 fromCentre = new(140, 0.3f, -170);

    float distance;
    string expected = "";

    string NotePath => Path.Combine(Folder, "resume_target.txt");
    string Zone => Ship ? SeaWorld.ZoneAt(Ship.Position)?.code ?? "" : "";

    protected override ResultLine Result(bool ok, string log) =>
        new ResultLine()
            .Time()
            .Flag("ok", ok)
            .Number("distance", distance, "0.0")
            .Text("zone", Zone)
            .Text("expected_zone", expected)
            .Text("log", log);

    protected override IEnumerator<Wait> Play() => File.Exists(NotePath) ? ComeBack() : DropOut();

    IEnumerator<Wait> DropOut()
    {
        yield return Wait.ForReal(3);
        var centre = SeaWorld.ByCode("3-1")?.offset ?? Vector3.Zero;
        Motor.DevTeleport(centre + fromCentre, Turn.Yaw(37));
        yield return Wait.ForReal(19); // until the sea server has saved the place
        expected = Zone;
        // ComeBack reads these three by their position between the spaces, so keep their order.
        // The invariant culture keeps the decimal point the same for writing and parsing.
        File.WriteAllText(NotePath, string.Create(CultureInfo.InvariantCulture, $"{Ship.Position.X} {Ship.Position.Z} {Zone}"));
        Note($"run 1: left the sea at {Ship.Position.InMetres()} ({Zone})");
        Finish();
    }

    IEnumerator<Wait> ComeBack()
    {
        yield return Wait.ForReal(2);
        var note = File.ReadAllText(NotePath).Split(' ');
        var left = new Vector3(float.Parse(note[0], CultureInfo.InvariantCulture), 0, float.Parse(note[1], CultureInfo.InvariantCulture));
        expected = note[2];
        // The note holds no height, so both points are compared on the flat.
        distance = Vector3.Distance(left, Flat(Ship.Position));
        Require(distance < SamePlace && Zone == expected);
        File.Delete(NotePath);
        Note("run 2");
        Finish();
    }
}
