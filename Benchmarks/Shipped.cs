using Harrowdeep.Ships;

namespace Harrowdeep.Benchmarks;

/// What the built game is shipped with.
static class Shipped
{
    /// Keep what it answers until the end: everything comes from it.
    public static Bundle Load()
    {
        var bundle = Bundle.Open(Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "..", "out", "game", "Data", "hot", "res"));
        GameRes.Use(bundle);
        GreyboxShipSpawner.Register();
        return bundle;
    }
}
