namespace Harrowdeep.Content;

/// How a ship is rigged.
enum Rig
{
    Sloop,
    Lateen,
    Ketch,
    Brig,
    Xebec,
    Polacca,
    Ship,
    Clipper,
    FourMaster,
    Great,
    TwinGreat,
    Junk,
    Dragon,
}

/// How a mast's sails are cut: square on yards, a triangle on a slanted yard, or a fan with battens.
enum Cut
{
    Square,
    Lateen,
    Junk,
}

/// One mast of a rig; its height and its yards' width are shares of the ship's tallest.
readonly record struct MastPlan(float Station, float Height, Cut Cut, int Sails, float Width = 1, bool HasGaff = false)
{
    /// From the bow.
    // csharpier-ignore
    static readonly Dictionary<Rig, MastPlan[]> all = new()
    {
        [Rig.Sloop]      = [new(0.60f, 1.00f, Cut.Square, 2, 0.85f, HasGaff: true)],
        [Rig.Lateen]     = [new(0.56f, 1.00f, Cut.Lateen, 1, 1.15f)],
        [Rig.Ketch]      = [new(0.64f, 1.00f, Cut.Square, 2), new(0.24f, 0.74f, Cut.Lateen, 1, 0.75f)],
        [Rig.Brig]       = [new(0.72f, 0.92f, Cut.Square, 2), new(0.36f, 1.00f, Cut.Square, 2, HasGaff: true)],
        [Rig.Xebec]      = [new(0.76f, 0.86f, Cut.Lateen, 1, 0.80f), new(0.48f, 1.00f, Cut.Lateen, 1), new(0.19f, 0.72f, Cut.Lateen, 1, 0.65f)],
        [Rig.Ship]       = [new(0.775f, 0.92f, Cut.Square, 2, 0.92f), new(0.50f, 1.00f, Cut.Square, 2), new(0.20f, 0.76f, Cut.Square, 2, 0.76f, true)],
        [Rig.Polacca]    = [new(0.77f, 0.84f, Cut.Lateen, 1, 0.78f), new(0.48f, 1.00f, Cut.Square, 2, 1.15f), new(0.18f, 0.72f, Cut.Lateen, 1, 0.66f)],
        [Rig.Clipper]    = [new(0.775f, 0.94f, Cut.Square, 3, 1.02f), new(0.50f, 1.00f, Cut.Square, 3, 1.10f), new(0.22f, 0.84f, Cut.Square, 3, 0.88f)],
        [Rig.FourMaster] = [new(0.82f, 0.84f, Cut.Square, 2, 0.82f), new(0.61f, 1.00f, Cut.Square, 2), new(0.39f, 0.97f, Cut.Square, 2, 0.98f), new(0.17f, 0.72f, Cut.Lateen, 1, 0.66f)],
        [Rig.Great]      = [new(0.52f, 1.00f, Cut.Square, 1, 1.30f)],
        [Rig.TwinGreat]  = [new(0.70f, 0.90f, Cut.Square, 1, 1.05f), new(0.34f, 1.00f, Cut.Square, 1, 1.15f)],
        [Rig.Junk]       = [new(0.77f, 0.74f, Cut.Junk, 1, 0.74f), new(0.49f, 1.00f, Cut.Junk, 1), new(0.20f, 0.70f, Cut.Junk, 1, 0.62f)],
        [Rig.Dragon]     = [new(0.66f, 0.92f, Cut.Junk, 1, 0.95f), new(0.32f, 1.00f, Cut.Junk, 1, 1.05f)],
    };

    public static MastPlan[] Of(Rig rig) => all[rig];

    /// Heights of the yards along the mast and their half widths, for one to four sails.
    public static (float Height, float Width)[] Yards(int sails) => yards[sails - 1];

    static readonly (float Height, float Width)[][] yards =
    [
        [(0.92f, 1)],
        [(0.52f, 1), (0.93f, 0.74f)],
        [(0.43f, 1), (0.73f, 0.80f), (0.96f, 0.56f)],
        [(0.43f, 1), (0.705f, 0.80f), (0.875f, 0.58f), (0.985f, 0.40f)],
    ];
}
