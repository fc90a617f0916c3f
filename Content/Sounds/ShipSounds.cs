namespace Harrowdeep.Content;

/// What a ship under way says herself.
static class ShipSounds
{
    /// Water along the planks at full speed. It comes in surges, or it would be a tap left running.
    public static Tape Wash()
    {
        const float loop = 31;
        var (synth, tape) = (new Synth(21), new Tape(loop, isLoop: true));
        tape.AddWide(0, () => synth.Bed(loop, 380, 1900), 0.22f);
        tape.AddWide(0, () => synth.Bed(loop, 2400, 7500), 0.05f);
        for (var at = 0f; at < loop - 1; at += synth.Between(1.3f, 2.9f))
        {
            var (seconds, loud, pan) = (synth.Between(1.6f, 3), synth.Between(0.45f, 0.8f), synth.Between(-0.6f, 0.6f));
            var surge = Synth.Swell(seconds, synth.Between(0.15f, 0.3f));
            // She sets her shoulder in, and the wave is thrown aside.
            tape.Add(at, synth.Hiss(seconds, _ => 90, t => 240 + 500 * surge(t), surge), loud * 0.55f, pan * 0.3f);
            tape.Add(at + 0.08f, synth.Hiss(seconds, _ => 700, t => 1500 + 5200 * surge(t), t => surge(t) * surge(t)), loud * 0.34f, pan);
            for (var i = 0; i < 26; i++)
                tape.Add(
                    at + seconds * synth.Between(0.2f, 0.9f),
                    synth.Bubble(synth.Pitch(420, 2600)),
                    loud * synth.Between(0.01f, 0.07f),
                    Math.Clamp(pan + synth.Between(-0.5f, 0.5f), -1, 1)
                );
        }
        return tape;
    }

    /// Planks, a rope that takes the load, sometimes a block that knocks.
    public static Tape Timber(int place)
    {
        var (synth, tape) = (new Synth(700 + place), new Tape(2.2f));
        var (seconds, hz, size) = (synth.Between(0.8f, 1.7f), synth.Between(15, 34), synth.Between(0.75f, 1.35f));
        tape.Add(0, synth.Creak(seconds, hz, hz * synth.Between(0.6f, 1.7f), size), 1, synth.Between(-0.3f, 0.3f));
        tape.Add(
            seconds * 0.3f,
            synth.Creak(seconds * 0.6f, hz * 2.3f, hz * 1.8f, size * 0.45f),
            synth.Between(0.1f, 0.35f),
            synth.Between(-0.6f, 0.6f)
        );
        for (var i = place % 3; i > 0; i--)
        {
            var knock = synth.Pitch(260, 520);
            tape.Add(
                synth.Between(0.2f, 1.6f),
                Synth.Ring((knock, 0.03f, 1), (knock * 1.9f, 0.016f, 0.6f), (knock * 3.3f, 0.006f, 0.4f)),
                0.12f,
                synth.Between(-0.7f, 0.7f)
            );
        }
        tape.FadeOut(0.4f);
        return tape;
    }
}
