/*
 * Makes every clip in the list, sets its loudness and adds it to the output, packed at its own
 * bitrate. The list holds makers, not tapes, so a sound is rendered only when the step runs, and
 * the clips are worked on in parallel.
 */
namespace Harrowdeep.Content;

/// Every sound that isn't music, under the path by which the game asks for it.
static class Sounds
{
    /// Decibels by ear: strokes stand above what lies under them.
    const float Stroke = -13, Thunder = -18, Loop = -20;

    static readonly (string Path, Func<Tape> Make, float Loudness, int Bitrate)[] clips =
    [
        ("AutocannonShot",             BattleSounds.Shot,                            Stroke,  96000),
        ("CannonImpact",               BattleSounds.Impact,                          Stroke,  96000),
        ("ShipSinking",                BattleSounds.Sinking,                         Stroke,  80000),
        ("SeaAmbience",                WeatherSounds.Sea,                            Loop,    80000),
        ("fogbank_ambience",           WeatherSounds.Fog,                            Loop,    64000),
        ("Storm/storm_rain_loop_7",    WeatherSounds.Rain,                           Loop,    96000),
        ("Storm/storm_thunder_3",      () => WeatherSounds.Thunder(3, 240, 7),       Thunder, 80000),
        ("Storm/storm_thunder_19",     () => WeatherSounds.Thunder(19, 600, 8.5f),   Thunder, 80000),
        ("Storm/storm_thunder_41",     () => WeatherSounds.Thunder(41, 1300, 10),    Thunder, 80000),
    ];

    /// <summary>
    /// Clips run at the same time and finish in any order, so makers must share no changing state
    /// and output.Add must bear calls from several threads.
    /// </summary>
    [Step("sounds")]
    static void Make(Output output) => Parallel.ForEach(clips, clip =>
    {
        var tape = clip.Make();
        Loudness.Set(tape, clip.Loudness);
        output.Add("Audio/" + clip.Path, "sound", tape.Pack(clip.Bitrate));
    });
}
