/*
 * Checks when routines run, wait, fail and end. Each test starts iterators on a Captain placed in
 * a Stage, moves time on with stage.Frames and then reads what the iterators have logged or
 * counted. A routine runs inside StartRoutine up to its first wait, and from there on only as
 * frames pass.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class RoutineTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> log = [];
    Captain captain = null!;

    sealed class Captain : Component;

    /// <summary>
    /// Show runs the given action to build the scene, so captain is set before a test begins.
    /// </summary>
    public RoutineTests() => stage.Show(() => captain = new SceneObject("Captain").Add<Captain>());

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Runs_at_once_to_its_first_wait_and_on_when_the_wait_is_over()
    {
        var isReady = false;
        IEnumerator<Wait> Steps()
        {
            log.Add("begin");
            yield return Wait.NextFrame;
            log.Add("frame");
            yield return Wait.For(1);
            log.Add("second");
            yield return Wait.Until(() => isReady);
            log.Add("ready");
            yield return Wait.For(Inner());
            log.Add("end");
        }
        IEnumerator<Wait> Inner()
        {
            yield return Wait.EndOfFrame;
            log.Add("inner");
        }
        var routine = captain.StartRoutine(Steps());
        Assert.Equal(["begin"], log);
        stage.Frames();
        Assert.Equal("frame", log[^1]);
        // A frame lasts 0.02 seconds, so a wait of one second takes about 50. After 49 it is still
        // on, after 51 it is over.
        stage.Frames(49);
        Assert.Equal("frame", log[^1]);
        stage.Frames(2);
        Assert.Equal("second", log[^1]);
        isReady = true;
        // Two frames suffice for all the rest: the condition is seen, the inner routine passes its
        // end of frame, and the outer one goes on after it.
        stage.Frames(2);
        Assert.Equal(["ready", "inner", "end"], log[^3..]);
        Assert.True(routine.IsDone);
    }

    [Fact]
    public void One_that_throws_is_logged_and_ends_while_others_go_on()
    {
        IEnumerator<Wait> Sinks()
        {
            try
            {
                yield return Wait.NextFrame;
                throw new InvalidOperationException("a leak");
            }
            finally
            {
                log.Add("finally");
            }
        }
        IEnumerator<Wait> Sails()
        {
            while (true)
            {
                log.Add("sails");
                yield return Wait.NextFrame;
            }
        }
        var sinking = captain.StartRoutine(Sinks());
        captain.StartRoutine(Sails());
        stage.Frames(2);
        Assert.True(sinking.IsDone);
        Assert.Contains("A routine of Captain failed: System.InvalidOperationException: a leak", stage.Said);
        // The first entry comes from the start itself. In the first frame Sinks throws, its
        // finally runs, and Sails still gets its turn; the last entry is the second frame's.
        Assert.Equal(["sails", "finally", "sails", "sails"], log);
    }

    /// <summary>
    /// An inactive owner halts the routine without ending it, so its finally has not run. A
    /// disabled one doesn't hold it up at all. Destroying the owner ends it before another step.
    /// </summary>
    [Theory]
    [InlineData("inactive", 0)]
    [InlineData("disabled", 3)]
    [InlineData("destroyed", 0)]
    [InlineData("stops itself", 1)]
    public void Follows_its_owner(string what, int stepsAfter)
    {
        var steps = 0;
        var ended = 0;
        IEnumerator<Wait> Steps()
        {
            try
            {
                while (true)
                {
                    yield return Wait.NextFrame;
                    steps++;
                    // The call comes from within the routine's own step, so the iterator is still
                    // running when it is stopped. It must take no second step, and its finally
                    // must run just once.
                    if (what == "stops itself")
                        captain.StopRoutines();
                }
            }
            finally
            {
                ended++;
            }
        }
        captain.StartRoutine(Steps());
        if (what == "inactive")
            captain.Object.Active = false;
        if (what == "disabled")
            captain.Enabled = false;
        if (what == "destroyed")
            captain.Object.Destroy();
        stage.Frames(3);
        Assert.Equal((stepsAfter, what is "destroyed" or "stops itself" ? 1 : 0), (steps, ended));
    }
}
