/*
 * Turns each listed score into a packed sound: the orchestra plays the text file of the same name,
 * its loudness is set, and it goes out under Audio/.
 */
namespace Harrowdeep.Content;

/// The pieces of music. Their scores lie beside this file.
static class Music
{
    const string Scores = "Content/Sounds/Music";

    // csharpier-ignore
    static readonly (string Name, bool IsLoop, float Loudness, int Bitrate)[] pieces =
    [
        ("LoginTheme",   true,  -17, 128000),
        ("LoginSuccess", false, -15, 112000),
    ];

    [Step("music", Scores, Instruments.Package)]
    static void Make(Output output)
    {
        foreach (var (name, isLoop, loudness, bitrate) in pieces)
        {
            var tape = Orchestra.Play(new Score(Repository.PathOf($"{Scores}/{name}.txt")), isLoop);
            Loudness.Set(tape, loudness);
            // A loop must keep its end at full strength, or the seam would go silent.
            if (!isLoop)
                tape.FadeOut(1.5f);
            output.Add("Audio/" + name, "sound", tape.Pack(bitrate));
        }
    }
}
