namespace Harrowdeep.Combat.Fx;

/// How a volley looks: what was loaded, from what guns, and how well it was aimed.
public sealed record VolleyStyle
{
    public string? Ammo { get; init; } = "round";
    public string Cannon { get; init; } = "";

    /// The share of the balls that hit.
    public float HitFraction { get; init; } = UsualHits;
    public bool Crit { get; init; }

    public const float UsualHits = 0.6f;
}
