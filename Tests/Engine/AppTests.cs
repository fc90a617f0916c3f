/*
 * Tests the parts that carry a running program: start-up methods, the steps of a frame, logging,
 * quitting, the return to the main thread and the command line. Most of this state is static, so
 * tests put back what they change and unsubscribe their own steps. Where order matters, steps and
 * start-up methods append to the list ran, which is then compared as a whole. Frames are driven by
 * hand through Stage.
 */
using Harrowdeep.Starter;

namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class AppTests
{
    /// <summary>
    /// Shared by the start-up methods and the frame tests, so each test that compares it clears it
    /// first.
    /// </summary>
    static readonly List<string> ran = [];

    static class Services
    {
        [StartUp(LoadType.BeforeFirstScene)]
        static void Fourth() => ran.Add("before the first scene");

        /// <summary>
        /// Stays out of the expected list because AfterFirstScene is not among the BeforeBoot
        /// types.
        /// </summary>
        [StartUp(LoadType.AfterFirstScene)]
        static void Last() => ran.Add("too early");

        /// <summary>
        /// Shares its load type with First, which must still run, as must the later types; the
        /// failure goes to the log.
        /// </summary>
        [StartUp(LoadType.Registration)]
        static void Breaks() => throw new InvalidOperationException("no anchor");

        [StartUp(LoadType.Registration)]
        static void First() => ran.Add("registration");

        [StartUp(LoadType.BeforeSplashScreen)]
        static void Third() => ran.Add("before the splash screen");

        [StartUp(LoadType.AfterModulesLoaded)]
        static void Second() => ran.Add("after the modules");

        /// <summary>
        /// Takes a parameter, so it is passed over although it bears the attribute.
        /// </summary>
        [StartUp(LoadType.Registration)]
        static void Ignored(int _) => ran.Add("never");
    }

    [Fact]
    public void Start_up_methods_run_by_load_type_and_one_that_throws_stops_no_other()
    {
        using var stage = new Stage();
        ran.Clear();
        var methods = StarterBoot.InitMethods(typeof(Services).Assembly);
        foreach (var type in StarterBoot.BeforeBoot)
            StarterBoot.RunInits(methods, type);
        Assert.Equal(["registration", "after the modules", "before the splash screen", "before the first scene"], ran);
        Assert.Contains("Starter: Services.Breaks failed: System.InvalidOperationException: no anchor", stage.Said);
    }

    [Fact]
    public void Steps_of_a_frame_may_come_and_go_while_it_runs()
    {
        using var stage = new Stage();
        ran.Clear();
        void Early() => ran.Add("early");
        void Once()
        {
            ran.Add("once");
            // Order -1 puts Early in front, but the frame under way does not take it up: frame 1
            // gives once, always and frame 2 gives early, always.
            Loop.On(Phase.Input, Early, -1);
            Loop.Off(Phase.Input, Once);
        }
        void Always() => ran.Add("always");
        Loop.On(Phase.Input, Once);
        Loop.On(Phase.Input, Always);
        stage.Frames(2);
        Loop.Off(Phase.Input, Early);
        Loop.Off(Phase.Input, Always);
        Assert.Equal(["once", "always", "early", "always"], ran);
    }

    [Fact]
    public void Frames_inside_a_frame_leave_out_none_of_its_steps()
    {
        using var stage = new Stage();
        ran.Clear();
        void Drag()
        {
            ran.Add("drag");
            // The first drag alone starts an inner frame. That one runs drag and last in full, and
            // the outer frame then still owes its own last.
            if (ran.Count == 1)
                Loop.Frame();
        }
        void Last() => ran.Add("last");
        Loop.On(Phase.Input, Drag);
        Loop.On(Phase.Input, Last);
        stage.Frames(1);
        Loop.Off(Phase.Input, Drag);
        Loop.Off(Phase.Input, Last);
        Assert.Equal(["drag", "drag", "last", "last"], ran);
    }

    [Fact]
    public void A_full_disk_takes_no_log_and_stops_nobody()
    {
        var usual = Console.Out;
        // Linux refuses each write to this device as if the disk were full. With no buffer here
        // and AutoFlush on the writer, the failure arises inside Log.Info and not at some later
        // flush.
        using var full = new FileStream("/dev/full", FileMode.Open, FileAccess.Write, FileShare.ReadWrite, bufferSize: 0);
        Console.SetOut(new StreamWriter(full) { AutoFlush = true });
        try
        {
            Log.Info("Dedicated server");
        }
        finally
        {
            Console.SetOut(usual);
        }
    }

    [Fact]
    public void Quitting_waits_for_what_is_on_its_way()
    {
        using var stage = new Stage();
        Clock.Source = new ManualClock(DateTime.UtcNow);
        var (isWritten, isAnswered, quitting) = (false, false, 0);
        void Quitting() => quitting++;
        App.Quitting += Quitting;
        // Run returns the code of the first Quit; the second neither changes it nor raises
        // Quitting again.
        var code = App.Run(() =>
        {
            App.FinishBeforeExit("a file", () => isWritten);
            App.FinishBeforeExit("an answer", () => isAnswered);
            Task.Run(async () =>
            {
                // The delay keeps both conditions false while Quit is called. The answer is posted
                // to the main thread, so Run must go on serving that queue while it waits.
                await Task.Delay(60);
                isWritten = true;
                MainThread.Post(() => isAnswered = true);
            });
            App.Quit(3);
            App.Quit(4);
        });
        App.Quitting -= Quitting;
        Assert.Equal((true, true, 1, 3), (isWritten, isAnswered, quitting, code));
    }

    [Fact]
    public void Work_of_other_threads_comes_back_to_the_main_thread()
    {
        using var stage = new Stage();
        var main = Environment.CurrentManagedThreadId;
        var resumedOn = 0;
        async void Ask()
        {
            await Task.Run(static () => Thread.Sleep(5));
            resumedOn = Environment.CurrentManagedThreadId;
        }
        Ask();
        // The frames let the continuation run on this thread. The bound makes a lost one fail with
        // 0 and not hang.
        for (var i = 0; i < 500 && resumedOn == 0; i++)
        {
            Thread.Sleep(2);
            stage.Frames();
        }
        Assert.Equal(main, resumedOn);
    }

    [Fact]
    public void Options_are_found_in_any_case_or_exactly()
    {
        var usual = CommandLine.All.Skip(1).ToArray();
        CommandLine.Replace("--Map", "harbour", "--realm=1", "--last");
        try
        {
            Assert.Equal("harbour", CommandLine.Get("--MAP"));
            Assert.Null(CommandLine.GetExact("--map"));
            // "--realm=1" is one word and is not split at the equals sign.
            Assert.False(CommandLine.Has("--realm"));
            Assert.True(CommandLine.Has("--last"));
            // Nothing follows --last, so it is present but has no value.
            Assert.Null(CommandLine.Get("--last"));
        }
        finally
        {
            CommandLine.Replace(usual);
        }
    }
}
