namespace Harrowdeep.World;

/// The sea on which everything is played.
static class OceanScene
{
    static void Build() => Log.Info($"Ocean: {Maps.MapSession.CurrentMapId}");
}
