namespace Harrowdeep.Tests.Game;

/// The small sea's dice: they fall as the test says, else as they like, but the same way in every run.
sealed class LoadedDice() : Dice(seed: 1)
{
    /// From 0 to just below 1; a chance comes true when it is larger than this.
    public double? Always { get; set; }

    public override ulong Next() => Always is { } share ? (ulong)(share * ulong.MaxValue) : base.Next();
}
