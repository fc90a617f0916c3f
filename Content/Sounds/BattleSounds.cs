namespace Harrowdeep.Content;

/// Guns, what they hit, and how it ends.
static class BattleSounds
{
    /// A gun a take. Calibre: more is deeper. Powder: much cracks, little coughs. Body: seconds from the crack to the gun's own weight.
    /// Smoke: seconds in which the cloud falls silent.
    static readonly (float Calibre, float Powder, float Body, float Smoke)[] guns =
    [
        (1.00f, 1.00f, 0.000f, 0.13f),
        (0.78f, 1.45f, 0.006f, 0.09f),
        (1.30f, 0.70f, 0.000f, 0.18f),
        (0.92f, 0.60f, 0.004f, 0.11f),
        (1.15f, 1.30f, 0.018f, 0.15f),
        (0.85f, 1.10f, 0.030f, 0.20f),
    ];

    /// Black powder pushes more than it cracks: a short blast wave, the gun's own weight, a torn cloud of gas and what her own side
    /// and the water under it throw back at once. The shores answer in the mixer, for all guns together.
    public static Tape Shot(int gun)
    {
        var (synth, tape) = (new Synth(100 + gun), new Tape(1.4f));
        var (calibre, powder, body, smoke) = guns[gun];
        tape.Add(0, Blast(0.0026f * calibre), 1.7f * MathF.Sqrt(powder));
        tape.Add(0, synth.Hiss(0.08f, 900, 9000, Synth.Fade(0.006f)), 0.9f * powder);
        tape.Add(
            body,
            Synth.Tone(0.9f, t => (41 + 95 * MathF.Exp(-t / 0.035f)) / calibre, Synth.Struck(900, 0.12f * calibre)),
            0.70f * calibre
        );
        // Small speakers hear the gun here.
        tape.Add(body, Synth.Tone(0.5f, t => (118 + 150 * MathF.Exp(-t / 0.025f)) / calibre, Synth.Struck(900, 0.075f)), 0.60f);
        float[] Roar() =>
            synth.Hiss(0.9f, _ => 90 / calibre, t => (420 + 4600 * powder * MathF.Exp(-t / (0.6f * smoke))) / calibre, synth.Torn(smoke));
        tape.Add(body, Roar(), 4.2f);
        tape.AddWide(body, Roar, 2.2f);
        foreach (var (at, dull, loud) in new[] { (0.013f, 3200f, 1), (0.031f, 2100f, 0.84f), (0.058f, 1300f, 0.68f) })
            tape.Add(
                body + at * synth.Between(0.6f, 1.6f),
                synth.Hiss(0.12f, 140, dull / calibre, Synth.Fade(0.022f)),
                loud,
                synth.Between(-0.8f, 0.8f)
            );
        tape.AddWide(
            body + 0.06f,
            () => synth.Hiss(1.2f, _ => 70, t => (190 + 750 * powder * MathF.Exp(-t / 0.3f)) / calibre, synth.Torn(1.8f * smoke)),
            1.5f
        );
        tape.Change(x => MathF.Tanh(x * 0.9f));
        tape.FadeOut(0.5f);
        return tape;
    }

    /// Pressure leaps up, falls through zero and is sucked back.
    internal static float[] Blast(float push) => Synth.Make(push * 9, t => (1 - t / push) * MathF.Exp(-1.1f * t / push));

    /// Iron through oak: a blow, planks that answer each in its own pitch, then what flies about and falls.
    public static Tape Impact(int plank)
    {
        var (synth, tape) = (new Synth(200 + plank), new Tape(1.1f));
        var size = synth.Between(0.88f, 1.14f);
        tape.Add(0, Blast(0.0016f * size), 0.8f);
        (float Hz, float Seconds, float Loud)[] body =
        [
            (84, 0.10f, 0.9f),
            (143, 0.075f, 1),
            (211, 0.055f, 1),
            (322, 0.038f, 1),
            (468, 0.026f, 0.9f),
            (735, 0.018f, 0.9f),
            (1130, 0.012f, 0.8f),
            (1720, 0.008f, 0.7f),
            (2650, 0.005f, 0.5f),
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

    /// The same from within: the whole hull is a drum, oak breaks beside the listener, and what hung on the wall comes down.
    public static Tape Struck(int place)
    {
        var (synth, tape) = (new Synth(400 + place), new Tape(1.9f));
        var size = synth.Between(0.86f, 1.16f);
        (float Hz, float Seconds, float Loud)[] drum =
        [
            (52, 0.13f, 0.8f),
            (76, 0.13f, 0.9f),
            (109, 0.12f, 1),
            (158, 0.10f, 0.9f),
            (229, 0.07f, 0.8f),
            (347, 0.045f, 0.7f),
        ];
        tape.Add(0, Blast(0.0021f), 1.1f);
        tape.Add(0, Synth.Ring(Array.ConvertAll(drum, d => (d.Hz * size * synth.Between(0.94f, 1.06f), d.Seconds, d.Loud))), 0.62f);
        // Fibres go one after the other, each with a report of its own.
        for (var (at, crack) = (0.004f, 0); crack < 7; crack++, at += synth.Between(0.018f, 0.085f))
        {
            var (hz, loud, pan) = (synth.Pitch(420, 1500), 1.1f / (1 + crack * 0.45f), synth.Between(-0.7f, 0.7f));
            tape.Add(at, Synth.Ring((hz, 0.016f, 1), (hz * 1.47f, 0.011f, 0.9f), (hz * 2.36f, 0.006f, 0.7f)), loud * 0.8f, pan);
            tape.Add(at, synth.Hiss(0.14f, _ => 700, t => 2200 + 8000 * MathF.Exp(-t / 0.012f), synth.Torn(0.02f)), loud * 2.2f, pan);
        }
        for (var i = 0; i < 9; i++)
        {
            var (at, hz) = (0.28f + 1.1f * synth.Between(0, 1) * synth.Between(0.3f, 1), synth.Pitch(170, 620));
            tape.Add(
                at,
                Synth.Ring((hz, 0.028f, 1), (hz * 1.71f, 0.016f, 0.7f), (hz * 3.1f, 0.006f, 0.5f)),
                synth.Between(0.08f, 0.3f),
                synth.Between(-0.9f, 0.9f)
            );
        }
        tape.Add(0.22f, synth.Creak(1.2f, synth.Between(26, 40), synth.Between(44, 70), size), 0.10f, synth.Between(-0.5f, 0.5f));
        tape.Change(x => MathF.Tanh(x * 1.1f));
        tape.FadeOut(0.5f);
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
    public static Tape Sinking(int ship)
    {
        var (synth, tape) = (new Synth(3 + 50 * ship), new Tape(7.5f));
        (float At, float Seconds, float From, float To, float Pan)[] groans =
        [
            (0, 1.6f, 34, 62, -0.3f),
            (1.1f, 2.1f, 58, 27, 0.35f),
            (2.7f, 1.9f, 30, 49, -0.1f),
        ];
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

    /// Masonry: it cracks, grinds while it leans, comes down after two seconds as one great weight, and rattles and splashes until it lies.
    public static Tape TowerFall()
    {
        const float Breaks = 2.1f;
        var (synth, tape) = (new Synth(11), new Tape(7));
        foreach (var (at, loud) in new[] { (0, 1), (0.42f, 0.6f), (0.95f, 0.8f), (1.5f, 0.9f), (1.82f, 1) })
        {
            tape.Add(
                at,
                synth.Hiss(0.16f, _ => 500, t => 1200 + 5200 * MathF.Exp(-t / 0.015f), Synth.Fade(0.02f)),
                loud * 1.5f,
                synth.Between(-0.5f, 0.5f)
            );
            tape.Add(at, Synth.Ring((72, 0.14f, 1), (131, 0.08f, 0.8f), (263, 0.03f, 0.6f)), loud * 0.5f);
        }
        tape.AddWide(0.3f, () => synth.Hiss(2.2f, _ => 60, t => 180 + 260 * t, Synth.Swell(2.2f, 0.85f)), 1.1f);
        tape.Add(Breaks, Blast(0.006f), 1.2f);
        tape.Add(Breaks, Synth.Tone(1.6f, t => 34 + 40 * MathF.Exp(-t / 0.1f), Synth.Struck(60, 0.4f)), 1);
        tape.AddWide(Breaks, () => synth.Hiss(3.4f, _ => 50, t => 320 + 1500 * MathF.Exp(-t / 0.5f), synth.Torn(0.8f)), 2.6f);
        // Block upon block; small ones come last.
        for (var i = 0; i < 170; i++)
        {
            var after = 3.2f * MathF.Pow(synth.Between(0, 1), 1.7f);
            var hz = synth.Pitch(90 + 60 * after, 420 + 260 * after);
            var stone = Synth.Ring((hz, 0.030f, 1), (hz * 1.71f, 0.016f, 0.8f), (hz * 2.93f, 0.007f, 0.6f));
            tape.Add(Breaks + after, stone, 0.5f * MathF.Exp(-after / 1.3f) * synth.Between(0.3f, 1), synth.Between(-0.8f, 0.8f));
        }
        foreach (var at in new[] { 3.1f, 3.5f, 4.2f })
            tape.AddWide(at, () => synth.Hiss(1.3f, t => 400 + 700 * t, _ => 4200, Synth.Struck(9, 0.26f)), 0.5f);
        tape.Change(x => MathF.Tanh(x * 0.9f));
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
            tape.Add(
                synth.Between(0, loop),
                synth.Hiss(0.05f, 900 + 1400 * crack, 7000, Synth.Fade(0.004f + 0.008f * crack)),
                0.1f + 0.7f * crack * crack * crack,
                synth.Between(-0.6f, 0.6f)
            );
        }
        return tape;
    }
}
