namespace Harrowdeep.Content;

/// Guns, what they hit, and how it ends.
static class BattleSounds
{
    /// Black powder pushes more than it cracks: a short blast wave, the gun's own weight, a torn cloud of gas, then the sea's answer.
    /// Every number is another gun.
    public static Tape Shot(int gun)
    {
        var (synth, tape) = (new Synth(100 + gun), new Tape(1.9f));
        var size = synth.Between(0.9f, 1.12f);
        tape.Add(0, Blast(0.0026f * size), 1.5f);
        tape.Add(0, Synth.Tone(0.9f, t => (41 + 95 * MathF.Exp(-t / 0.035f)) / size, Synth.Struck(900, 0.10f)), 0.62f);
        // Small speakers hear the gun here.
        tape.Add(0, Synth.Tone(0.5f, t => (118 + 150 * MathF.Exp(-t / 0.025f)) / size, Synth.Struck(900, 0.06f)), 0.55f);
        float[] Roar() => synth.Hiss(0.9f, _ => 90, t => 420 + 4600 * MathF.Exp(-t / 0.075f), synth.Torn(0.13f));
        tape.Add(0, Roar(), 4.6f);
        tape.AddWide(0, Roar, 2.4f);
        // Back from her own side and sails, then from the water, then from far away.
        foreach (var (at, dull, loud) in new[] { (0.013f, 3200f, 1), (0.031f, 2100f, 0.84f), (0.058f, 1300f, 0.68f) })
            tape.Add(at * synth.Between(0.8f, 1.25f), synth.Hiss(0.12f, 140, dull, Synth.Fade(0.022f)), loud, synth.Between(-0.8f, 0.8f));
        tape.AddWide(0.06f, () => synth.Hiss(1.8f, _ => 70, t => 190 + 750 * MathF.Exp(-t / 0.3f), synth.Torn(0.33f)), 2.1f);
        var shore = synth.Between(0.34f, 0.62f);
        tape.AddWide(shore, () => synth.Hiss(1.2f, _ => 110, _ => 380, Synth.Struck(14, 0.21f)), 0.8f);
        tape.Change(x => MathF.Tanh(x * 0.9f));
        tape.FadeOut(0.5f);
        return tape;
    }

    /// Pressure leaps up, falls through zero and is sucked back.
    static float[] Blast(float push) => Synth.Make(push * 9, t => (1 - t / push) * MathF.Exp(-1.1f * t / push));

    /// Iron through oak: a blow, planks that answer each in its own pitch, then what flies about and falls.
    public static Tape Impact(int plank)
    {
        var (synth, tape) = (new Synth(200 + plank), new Tape(1.1f));
        var size = synth.Between(0.88f, 1.14f);
        tape.Add(0, Blast(0.0016f * size), 0.8f);
        (float Hz, float Seconds, float Loud)[] body =
        [
            (84, 0.10f, 0.9f), (143, 0.075f, 1), (211, 0.055f, 1), (322, 0.038f, 1), (468, 0.026f, 0.9f),
            (735, 0.018f, 0.9f), (1130, 0.012f, 0.8f), (1720, 0.008f, 0.7f), (2650, 0.005f, 0.5f),
        ];
        tape.Add(0, Synth.Ring(Array.ConvertAll(body, b => (b.Hz * size * synth.Between(0.93f, 1.07f), b.Seconds, b.Loud))), 0.42f);
        // The plank tears along its grain.
        tape.Add(0.003f, synth.Hiss(0.25f, _ => 420, t => 1500 + 6500 * MathF.Exp(-t / 0.03f), synth.Torn(0.045f)), 2.4f);
        for (var i = 0; i < 70; i++)
        {
            var at = 0.02f + 0.75f * MathF.Pow(synth.Between(0, 1), 1.9f);
            var hz = synth.Pitch(620, 3600);
            var splinter = Synth.Ring((hz, 0.007f, 1), (hz * 1.58f, 0.004f, 0.7f), (hz * 2.71f, 0.002f, 0.4f));
            tape.Add(at, splinter, 0.26f * MathF.Exp(-at / 0.20f) * synth.Between(0.2f, 1), synth.Between(-0.8f, 0.8f));
        }
        tape.AddWide(0.02f, () => synth.Hiss(1, _ => 300, t => 700 + 1900 * MathF.Exp(-t / 0.2f), Synth.Fade(0.13f)), 0.45f);
        tape.Change(x => MathF.Tanh(x * 1.1f));
        tape.FadeOut(0.3f);
        return tape;
    }

    /// A ball into the sea: the slap, the hole that closes with a gulp, a column that hisses up and patters down.
    public static Tape Splash(int ball)
    {
        var (synth, tape) = (new Synth(300 + ball), new Tape(2.2f));
        tape.Add(0, synth.Hiss(0.2f, _ => 250, t => 900 + 5000 * MathF.Exp(-t / 0.02f), Synth.Fade(0.022f)), 1.6f);
        tape.Add(0.03f, Synth.Tone(0.4f, t => 62 + 160 * t, Synth.Struck(60, 0.08f)), 0.42f);
        tape.Add(0.05f, Synth.Tone(0.3f, t => 150 + 420 * t, Synth.Struck(60, 0.05f)), 0.28f);
        float[] Column() => synth.Hiss(1.3f, t => 500 + 900 * t, t => 2600 + 4200 * MathF.Exp(-t / 0.5f), Synth.Struck(9, 0.24f));
        tape.AddWide(0.02f, Column, 0.85f);
        for (var i = 0; i < 240; i++)
        {
            var at = 0.35f + 1.5f * (synth.Between(0, 1) + synth.Between(0, 1)) / 2;
            tape.Add(at, synth.Bubble(synth.Pitch(600, 4200)), 0.09f * synth.Between(0.2f, 1), synth.Between(-0.8f, 0.8f));
        }
        tape.AddWide(0.45f, () => synth.Hiss(1.5f, 1400, 6500, Synth.Swell(1.5f, 0.3f)), 0.16f);
        tape.FadeOut(0.5f);
        return tape;
    }

    /// A brass latch in oak. Made deep, because it is played 1.7 to 3.2 times as fast.
    public static Tape Click()
    {
        var (synth, tape) = (new Synth(4), new Tape(0.3f));
        tape.Add(0, synth.Hiss(0.01f, 500, 5000, Synth.Fade(0.0012f)), 1.2f);
        tape.Add(0, Synth.Ring((395, 0.020f, 0.6f), (668, 0.030f, 1), (1105, 0.024f, 1), (1890, 0.014f, 0.9f), (2750, 0.008f, 0.5f)), 0.9f);
        // It falls shut.
        tape.Add(0.055f, Synth.Ring((760, 0.016f, 0.9f), (1340, 0.012f, 0.9f), (2210, 0.007f, 0.5f)), 0.35f);
        // It must be heard over the sea at a tenth of full loudness.
        tape.Change(x => MathF.Tanh(x * 1.8f));
        tape.FadeOut(0.1f);
        return tape;
    }

    /// She groans, breaks, fills and is gone.
    public static Tape Sinking()
    {
        var (synth, tape) = (new Synth(3), new Tape(7.5f));
        (float At, float Seconds, float From, float To, float Pan)[] groans =
            [(0, 1.6f, 34, 62, -0.3f), (1.1f, 2.1f, 58, 27, 0.35f), (2.7f, 1.9f, 30, 49, -0.1f)];
        foreach (var (at, seconds, from, to, pan) in groans)
            tape.Add(at, synth.Creak(seconds, from, to), 0.55f, pan);
        foreach (var (at, loud) in new[] { (0.05f, 0.9f), (1.25f, 0.5f), (1.42f, 0.8f), (2.9f, 0.6f) })
        {
            var beam = Synth.Ring((88, 0.16f, 1), (171, 0.10f, 0.8f), (322, 0.05f, 0.7f), (640, 0.025f, 0.5f));
            tape.Add(at, beam, loud * 0.7f, synth.Between(-0.4f, 0.4f));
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
        for (var i = 0; i < 9; i++)
        {
            var at = 4.3f + i * 0.21f + synth.Between(0, 0.1f);
            tape.Add(at, synth.Bubble(synth.Pitch(62, 130)), 0.7f - i * 0.05f, synth.Between(-0.4f, 0.4f));
        }
        tape.FadeOut(1.2f);
        return tape;
    }

    /// Burning timber: a low roar that breathes, and resin that cracks.
    public static Tape Fire()
    {
        const float loop = 16;
        var (synth, tape) = (new Synth(5), new Tape(loop, isLoop: true));
        tape.AddWide(0, () => synth.Bed(loop, 60, 420), 0.4f);
        tape.AddWide(0, () => synth.Bed(loop, 900, 3800), 0.05f);
        for (var at = 0f; at < loop - 1.2f; at += synth.Between(0.5f, 1.1f))
        {
            var seconds = synth.Between(0.8f, 1.6f);
            tape.Add(at, synth.Hiss(seconds, 120, 900, Synth.Swell(seconds, 0.4f)), synth.Between(0.1f, 0.3f), synth.Between(-0.5f, 0.5f));
        }
        for (var i = 0; i < 330; i++)
        {
            var crack = synth.Between(0, 1);
            tape.Add(synth.Between(0, loop), synth.Hiss(0.05f, 900 + 1400 * crack, 7000, Synth.Fade(0.004f + 0.008f * crack)),
                0.1f + 0.7f * crack * crack * crack, synth.Between(-0.6f, 0.6f));
        }
        return tape;
    }
}
