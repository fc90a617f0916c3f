namespace Harrowdeep.Tools.Probes;

public enum ProbeStart
{
    /// Each time the sea loads; it ends with that sea.
    AtSea,

    /// With the program, through all scenes.
    AtOnce,
}

/// One kind of run: the option that starts it, how long it waits for its ship, and how it reports.
/// Values follow the option, the last of them the output folder. A client that is also asked for the run in `Unless` plays only that one.
/// In the log a `Title` that ends in "=" stands before the verdict and what the run noted, any other one before the whole result.
public sealed record ProbeRow(
    string Option,
    ProbeStart Start,
    int Patience,
    string File,
    string Title,
    Func<Probe> Make,
    int Values = 1,
    bool IsExact = false,
    string? Unless = null
);
