/*
 * Times whole frames in which 10,000 buoys update, while every tenth of them also has a routine
 * that the loop resumes once a frame.
 */
namespace Harrowdeep.Benchmarks;

static class EngineFrame
{
    sealed class Buoy : Component
    {
        public float Height;

        protected override void OnUpdate() => Height += Clock.Delta;
    }

    [Benchmark("frame", "one frame with 10,000 objects that update and 1,000 running routines")]
    static int Run(string[] _)
    {
        App.Install();
        for (var i = 0; i < 10_000; i++)
        {
            var buoy = new SceneObject("Buoy").Add<Buoy>();
            if (i % 10 == 0)
                buoy.StartRoutine(Rock(buoy));
        }
        return Median.Of("Frame", Loop.Frame, 1);
    }

    static IEnumerator<Wait> Rock(Buoy buoy)
    {
        while (true)
        {
            buoy.Height--;
            // Gives control back in each turn; without it the endless loop would hold the frame
            // forever.
            yield return Wait.NextFrame;
        }
    }
}
