/*
 * Steps a system's particles through time. Advance moves the living, bears new ones while the
 * system plays, and then measures the bounds by which ParticleBatch decides whether to draw. The
 * living fill the first Count entries of one array, in no fixed order. Places and speeds are in
 * the world when IsInWorld is set, otherwise in the object's space, and forces are turned to
 * match. ParticleBatch reads the result through Particles, SizeOf and ColourOf.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// Birth, motion and death of the particles.
public sealed partial class ParticleSystem
{
    /// The age, as a share of its life, at which a particle is shown whose whole life fell into one frame.
    const float FirstSeen = 0.4f;

    /// <summary>
    /// Drag is the share of excess speed lost in one DragStep; LongStep is the longest step
    /// Simulate takes at once.
    /// </summary>
    const float WorldGravity = 9.81f,
        DragStep = 1 / 30f,
        LongStep = 1 / 30f;

    Particle[] particles = [];
    Seed seed = new((uint)Random.Shared.Next());
    /// <summary>
    /// Seconds into the present round, and the fraction of a particle not yet born.
    /// </summary>
    float time,
        owed;
    Vector3 lastPlace;

    /// <summary>
    /// To be read at once: the next Advance may reorder the entries or replace the array.
    /// </summary>
    internal ReadOnlySpan<Particle> Particles => particles.AsSpan(0, Count);

    void Restart()
    {
        (time, owed) = (0, 0);
        // Otherwise the way from the old place would count as travelled and leave a trail.
        lastPlace = Object.Position;
        // Burst leaves out its first bound, so Emit's first span would miss bursts at moment 0;
        // starting from -1 catches them.
        if (Bursts.Length > 0)
            Burst(-1, 0);
    }

    /// Lets so many seconds pass at once.
    public void Simulate(float seconds)
    {
        // 0.05 seconds become one step of 1/30 and one of 1/60.
        for (; seconds > 0; seconds -= LongStep)
            Advance(Math.Min(seconds, LongStep));
    }

    void Advance(float step)
    {
        // Before Emit, because Bear already carries the newborn along for their age; moving them
        // here too would count that time twice.
        Move(step);
        if (IsPlaying)
            Emit(step);
        // After Emit, which needs the old place, and also while nothing plays, so that a later
        // start sees no long way.
        lastPlace = Object.Position;
        Measure();
    }

    void Emit(float step)
    {
        var place = Object.Position;
        var way = Vector3.Distance(place, lastPlace);
        // A jump is a teleport, not a way along which smoke is left.
        if (way > 50)
            (way, lastPlace) = (0, place);
        // At a rate of 50 and steps of 1/60, 0.83 is owed at first and nobody is born; then 1.67,
        // which bears one and keeps 0.67.
        owed += Rate * step + RatePerMetre * way;
        var count = (int)owed;
        owed -= count;
        for (var i = 0; i < count; i++)
        {
            // Spreads births over the way and the step, or they would come in clumps. A share of
            // 0.25 in a step of 1/30 is born a quarter along, already 0.025 seconds old.
            var share = (i + seed.Unit()) / count;
            Bear(Vector3.Lerp(lastPlace, place, share), step * (1 - share));
        }
        Burst(time, time + step);
        time += step;
        if (time < Duration)
            return;
        if (!IsLooping)
        {
            IsPlaying = false;
            return;
        }
        // With a duration of 2, a time of 2.01 becomes 0.01, and the bursts from 0 to 0.01 of the
        // new round follow at once.
        time %= Duration;
        Burst(-1, time);
    }

    /// Those whose moment lies after the first time, up to the second.
    void Burst(float after, float until)
    {
        foreach (var (at, count, times, every) in Bursts)
            for (var i = 0; i < times; i++)
                if (at + i * every is var moment && moment > after && moment <= until)
                    for (var n = 0; n < count; n++)
                        Bear(Object.Position, 0);
    }

    /// <summary>
    /// The place given counts only for systems in the world; others are born around their own
    /// origin.
    /// </summary>
    void Bear(Vector3 at, float age)
    {
        // Births beyond the limit are lost, not put off: Emit has already taken them from what is
        // owed.
        if (Count >= Most)
            return;
        if (Count == particles.Length)
            Array.Resize(ref particles, Math.Min(Most, Math.Max(16, Count * 2)));
        Emitter.Draw(ref seed, out var place, out var way);
        var scale = Scaling == ParticleScaling.Own ? Object.LocalScale : Object.WorldScale;
        // The mean of three axes, so a scale of 1, 2, 3 gives 2. With Shape, scale spreads the
        // places but leaves size and speed alone.
        var size = Scaling == ParticleScaling.Shape ? 1 : (MathF.Abs(scale.X) + MathF.Abs(scale.Y) + MathF.Abs(scale.Z)) / 3;
        var speed = way * StartSpeed.Draw(ref seed);
        // The pattern only names the two bounds; the comparison decides.
        if (StartMotion is var (least, most) && StartMotion != default)
            speed += least + (most - least) * new Vector3(seed.Unit(), seed.Unit(), seed.Unit());
        if (IsInWorld)
        {
            var turn = Object.Rotation;
            place = at + Vector3.Transform(place * scale, turn);
            speed = Vector3.Transform(speed, turn) * size;
        }
        // Taken after the resize, or it would point into the old array.
        ref var born = ref particles[Count++];
        born = new Particle
        {
            Place = place + speed * age,
            Speed = speed,
            Age = age,
            Life = Math.Max(0.01f, Life.Draw(ref seed)),
            Size = StartSize.Draw(ref seed) * (IsInWorld ? size : 1),
            Turn = StartTurn.Draw(ref seed),
            Spin = Spin.Draw(ref seed),
            Colour = StartColour.At(seed.Unit()).Linear,
            Lot = seed.Unit(),
        };
    }

    void Move(float step)
    {
        var pull = new Vector3(0, -WorldGravity * Gravity, 0) + Force;
        var isDriven = Drift != Vector3.Zero || Orbit != Vector3.Zero || Outward != 0;
        var turn = Object.Rotation;
        if (!IsInWorld)
            pull = Vector3.Transform(pull, Quaternion.Conjugate(turn));
        pull *= step;
        // Gives the same braking at any frame rate: a drag of 0.1 keeps 0.9 over 1/30 second and
        // about 0.95 over 1/60.
        var kept = Drag > 0 ? MathF.Pow(1 - Math.Clamp(Drag, 0, 1), step / DragStep) : 1;
        var whirl = (float)(Clock.Time % 1000);
        for (var i = 0; i < Count; i++)
        {
            ref var one = ref particles[i];
            one.Age += step;
            if (one.Age >= one.Life && !one.WasShown)
                one.Age = FirstSeen * one.Life;
            one.WasShown = true;
            if (one.Age >= one.Life)
            {
                // The last one takes the dead one's place: the order does not matter, all are sorted before drawing.
                one = particles[--Count];
                // The particle moved into this slot has not had its step yet.
                i--;
                continue;
            }
            one.Speed += pull;
            if (kept < 1)
            {
                var speed = one.Speed.Length();
                // Only what exceeds the limit is braked: limit 2, speed 10 and 0.9 kept give 9.2.
                if (speed > SpeedLimit)
                    one.Speed *= (SpeedLimit + (speed - SpeedLimit) * kept) / speed;
            }
            // Turbulence and drift shift the place but never enter Speed, so they don't build up
            // from step to step.
            var way = one.Speed;
            if (Turbulence > 0)
                way += Whirl(one.Place * TurbulenceScale, one.Lot * 7 + whirl * 0.35f) * Turbulence;
            if (isDriven)
                way += Driven(one, turn) * MotionOverLife.At(one.Age / one.Life);
            one.Place += way * step;
            one.Turn += one.Spin * step;
        }
    }

    Vector3 Driven(in Particle one, Quaternion turn)
    {
        var centre = IsInWorld ? Object.Position : Vector3.Zero;
        var from = one.Place - centre;
        if (IsInWorld)
            from = Vector3.Transform(from, Quaternion.Conjugate(turn));
        // Orbit turns about its own axis, faster farther out: (0, 0, 1) at (2, 0, 0) gives (0, 2,
        // 0).
        var way = Drift + Vector3.Cross(Orbit, from);
        // At the very centre there is no direction, and normalizing would give NaN.
        if (Outward != 0 && from.LengthSquared() > 1e-6f)
            way += Vector3.Normalize(from) * Outward;
        return IsInWorld ? Vector3.Transform(way, turn) : way;
    }

    /// A lively field without sources: neighbours move alike, nothing piles up.
    static Vector3 Whirl(Vector3 at, float t) =>
        new(
            MathF.Sin(at.Y * 1.7f + t) + 0.5f * MathF.Sin(at.Z * 3.1f - t * 1.7f),
            MathF.Sin(at.Z * 1.9f + t * 1.1f) + 0.5f * MathF.Sin(at.X * 2.9f + t * 1.3f),
            MathF.Sin(at.X * 1.8f - t * 0.9f) + 0.5f * MathF.Sin(at.Y * 3.3f + t * 1.9f)
        );

    void Measure()
    {
        var all = Bounds.None;
        var largest = 0f;
        for (var i = 0; i < Count; i++)
        {
            all = all.With(particles[i].Place);
            largest = Math.Max(largest, particles[i].Size);
        }
        if (Count == 0)
        {
            Bounds = all;
            return;
        }
        if (!IsInWorld)
            all = all.Transform(Object.World);
        // Places are mere points; this margin makes room for the size around them.
        var reach = new Vector3(largest * (1 + LengthStretch));
        Bounds = new Bounds(all.Min - reach, all.Max + reach);
    }

    /// The size now.
    internal float SizeOf(in Particle one) => one.Size * Read(sizes, one.Age / one.Life);

    internal Vector4 ColourOf(in Particle one)
    {
        var at = one.Age / one.Life * Steps;
        // At the end of life this stops one entry short and the mix becomes 1, which gives the
        // last colour without reading past the table.
        var below = Math.Min((int)at, Steps - 1);
        return one.Colour * Vector4.Lerp(colours[below], colours[below + 1], at - below);
    }

    static float Read(float[] table, float share)
    {
        var at = share * Steps;
        var below = Math.Min((int)at, Steps - 1);
        return table[below] + (table[below + 1] - table[below]) * (at - below);
    }
}
