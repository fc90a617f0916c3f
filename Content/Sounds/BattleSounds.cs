namespace Harrowdeep.Content;

/// Guns, what they hit, and how it ends.
static class BattleSounds
{
    public static Tape Shot()
    {
        var (synth, tape) = (new Synth(1), new Tape(2.2f));
        tape.Add(0, synth.Hiss(0.1f, 900, 9000, Synth.Fade(0.010f)), 1.1f);
        tape.Add(0, Synth.Tone(1.4f, t => 52 + 130 * MathF.Exp(-t / 0.045f), t => Math.Min(1, t * 600) * MathF.Exp(-t / 0.11f)), 0.8f);
        tape.Add(0, synth.Hiss(1, _ => 60, t => 260 + 3600 * MathF.Exp(-t / 0.09f), Synth.Fade(0.17f)), 4.2f);
        // The sea carries it away, and gives a little back.
        tape.AddWide(0.03f, () => synth.Hiss(2.1f, _ => 50, t => 130 + 900 * MathF.Exp(-t / 0.4f), t => Math.Min(1, t * 12) * MathF.Exp(-t / 0.42f)), 1.6f);
        tape.AddWide(0.14f, () => synth.Hiss(0.6f, 120, 900, Synth.Fade(0.12f)), 0.6f);
        tape.Change(x => MathF.Tanh(x * 1.3f));
        tape.FadeOut(0.5f);
        return tape;
    }

    /// Also the click of every button, played high and quiet, a splash when played low, and a drum for news.
    public static Tape Impact()
    {
        var (synth, tape) = (new Synth(2), new Tape(1.3f));
        tape.Add(0, Synth.Ring((97, 0.13f, 1), (163, 0.10f, 0.8f), (236, 0.070f, 0.9f), (351, 0.048f, 1), (517, 0.034f, 1), (793, 0.022f, 0.9f), (1190, 0.014f, 0.8f), (1770, 0.009f, 0.6f)), 0.7f);
        tape.Add(0, synth.Hiss(0.08f, 900, 7500, Synth.Fade(0.008f)), 2.6f);
        tape.Add(0, Synth.Tone(0.8f, t => 46 + 50 * MathF.Exp(-t / 0.05f), t => Math.Min(1, t * 500) * MathF.Exp(-t / 0.12f)), 0.6f);
        for (var i = 0; i < 22; i++)
        {
            var at = 0.025f + 0.5f * MathF.Pow(i / 22f, 1.5f) + synth.Between(0, 0.02f);
            var hz = synth.Pitch(500, 2400);
            tape.Add(at, Synth.Ring((hz, 0.012f, 1), (hz * 1.58f, 0.007f, 0.6f)), 0.25f * MathF.Exp(-at / 0.18f), synth.Between(-0.7f, 0.7f));
        }
        tape.AddWide(0.01f, () => synth.Hiss(1.2f, _ => 260, t => 500 + 2200 * MathF.Exp(-t / 0.2f), t => Math.Min(1, t * 40) * MathF.Exp(-t / 0.19f)), 0.7f);
        tape.Change(x => MathF.Tanh(x * 0.9f));
        tape.FadeOut(0.3f);
        return tape;
    }

    /// She groans, breaks, fills and is gone.
    public static Tape Sinking()
    {
        var (synth, tape) = (new Synth(3), new Tape(7.5f));
        foreach (var (at, seconds, from, to, pan) in new[] { (0f, 1.6f, 34f, 62f, -0.3f), (1.1f, 2.1f, 58f, 27f, 0.35f), (2.7f, 1.9f, 30f, 49f, -0.1f) })
            tape.Add(at, synth.Creak(seconds, from, to), 0.55f, pan);
        foreach (var (at, loud) in new[] { (0.05f, 0.9f), (1.25f, 0.5f), (1.42f, 0.8f), (2.9f, 0.6f) })
        {
            tape.Add(at, Synth.Ring((88, 0.16f, 1), (171, 0.10f, 0.8f), (322, 0.05f, 0.7f), (640, 0.025f, 0.5f)), loud * 0.7f, synth.Between(-0.4f, 0.4f));
            tape.Add(at, synth.Hiss(0.3f, 700, 5000, Synth.Fade(0.03f)), loud * 0.8f);
        }
        var rush = Synth.Swell(6.6f, 0.45f);
        tape.AddWide(0.8f, () => synth.Hiss(6.6f, _ => 110, t => 300 + 1900 * rush(t), rush), 1.1f);
        for (var i = 0; i < 260; i++)
        {
            var at = 1.4f + 5.2f * (synth.Between(0, 1) + synth.Between(0, 1)) / 2;
            tape.Add(at, synth.Bubble(synth.Pitch(140, 1100)), synth.Between(0.05f, 0.3f), synth.Between(-0.8f, 0.8f));
        }
// The last great gulps.
        for (var i = 0; i < 9; i++) tape.Add(4.3f + i * 0.21f + synth.Between(0, 0.1f), synth.Bubble(synth.Pitch(62, 130)), 0.7f - i * 0.05f, synth.Between(-0.4f, 0.4f));
        tape.FadeOut(1.2f);
        return tape;
    }
}
