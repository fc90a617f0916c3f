/*
 * Records a client's sound on a tour from the login through a battle and back, and measures the
 * loudness between moments that the client announces in its log. The usual loudness of the sea is
 * the zero against which silence, battle and aftermath are compared.
 */
namespace Harrowdeep.Tests.Sea;

public class Listening
{
    const double Swell = 10,
        Battle = 22; // decibels below and above the middle of the sea's loudness

    /// Whoever has loudspeakers plays it with: ffplay -f f32le -ar 48000 -ch_layout stereo client.raw
    [Fact(Explicit = true)]
    public void From_the_login_to_the_sea_after_a_battle_there_is_no_hole_and_no_clipping()
    {
        using var waters = new Waters { Records = true };
        _ = waters.Sea;
        var client = waters.AtLogin("--sound-tour", "--intro");
        var recording = new Recording(Path.Combine(waters.Folder, "pictures/client.raw"));
        // Waits for the announcement and returns the length of the recording at that time, so the
        // moments must be asked for in the order of the tour.
        double When(string moment)
        {
            client.Says("Sound tour: " + moment);
            return recording.Seconds;
        }
        var login = When("At the login");
        var sea = When("At sea");
        var leaves = When("To a fight");
        var fight = When("The guns speak");
        var after = When("After the fight");
        var over = When("It is over");
        client.Passes();

        var usual = Middle(recording.Loudness(sea, leaves));
        var quietest = recording.Loudness(login, over).Min() - usual;
        var loudest = recording.Loudness(fight, after).Max() - usual;
        var change = Middle(recording.Loudness(after, over)) - usual;
        var told = $"The sea {usual:0.0} dB; against it the quietest {quietest:0.0}, the fight {loudest:0.0}, after it {change:0.0}";
        TestContext.Current.TestOutputHelper?.WriteLine(told);
        // With a usual -30 dB, the quietest has to stay above -40, the loudest of the fight
        // between -20 and -8, and the sea afterwards between -32 and -28.
        Assert.True(quietest > -Swell && loudest is > Swell and < Battle && Math.Abs(change) < 2, told);
        Assert.InRange(recording.LongestClip(), 0, 2);
    }

    /// <summary>
    /// The median, which single loud or quiet spots hardly move. Of four values it takes the third
    /// smallest; an empty array throws.
    /// </summary>
    static double Middle(double[] loudness) => loudness.Order().ElementAt(loudness.Length / 2);
}
