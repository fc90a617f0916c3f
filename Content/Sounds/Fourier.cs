/*
 * Works in place with a radix-2 fast Fourier transform: Apart first reorders the data, then joins
 * ever longer blocks, and Together runs Apart backwards by way of conjugates. The factors are
 * worked out once for one size, so arrays must hold at least that many values.
 */
using System.Numerics;

namespace Harrowdeep.Content;

/// Takes a sound apart into its pitches and puts it together again; lengths are powers of two.
sealed class Fourier
{
    readonly int size;
    readonly Complex[] turns;

    public Fourier(int size)
    {
        this.size = size;
        turns = new Complex[size / 2];
        for (var i = 0; i < turns.Length; i++)
            turns[i] = Complex.FromPolarCoordinates(1, -Math.Tau * i / size);
    }

    public void Apart(Complex[] data)
    {
        var bits = BitOperations.Log2((uint)size);
        for (uint i = 0, mirror = 0; i < size; i++)
        {
            // Swaps each pair once; without the test the second visit would undo it.
            if (i < mirror)
                (data[i], data[mirror]) = (data[mirror], data[i]);
            // Counts up from the highest bit down.
            var bit = 1u << (bits - 1);
            // Carries run downwards: size 8 gives 0, 4, 2, 6, 1, 5, 3, 7.
            for (; (mirror & bit) != 0; bit >>= 1)
                mirror ^= bit;
            mirror |= bit;
        }
        for (var half = 1; half < size; half *= 2)
        for (var from = 0; from < size; from += half * 2)
        for (int i = 0, turn = 0; i < half; i++, turn += size / 2 / half)
        {
            var (a, b) = (data[from + i], data[from + i + half] * turns[turn]);
            (data[from + i], data[from + i + half]) = (a + b, a - b);
        }
    }

    public void Together(Complex[] data)
    {
        // Conjugating before and after reverses the turning; dividing by size restores the old
        // loudness.
        for (var i = 0; i < size; i++)
            data[i] = Complex.Conjugate(data[i]);
        Apart(data);
        for (var i = 0; i < size; i++)
            data[i] = Complex.Conjugate(data[i]) / size;
    }
}
