/*
 * Builds the sea scene's objects in code. Network, water, balance and both spawners are made in
 * every run; a headless one returns there, so sky, sun, camera, wake map and sounds exist only
 * where there is a picture.
 */
using Harrowdeep.Audio;
using Harrowdeep.Balance;
using Harrowdeep.CameraFx;
using Harrowdeep.Net;
using Harrowdeep.Npc;
using Harrowdeep.Ships;

namespace Harrowdeep.World;

/// The sea on which everything is played: water, sun, camera, and on a server the network. The map runtime fills it.
static class OceanScene
{
    internal static void Build()
    {
        NetworkGameManager.EnsureExists();
        new SceneObject("OceanWater").Add<OceanWaterSetup>();
        new SceneObject("Balance").Add<GameBalanceManager>();
        new SceneObject("Ship spawner").Add<GreyboxShipSpawner>();
        new SceneObject("NPC spawner").Add<NpcShipSpawner>();
        if (App.Headless)
            return;
        SharedPictures.Show();
        // The reset comes before the sky and sun are set, so that it can't undo them.
        Ambient.Reset();
        Ambient.SkyMaterial = Model.MaterialOf("Harrowdeep/Sky");
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.IsSun, sun.Intensity, sun.Rotation) = (true, 1.3f, Turn.Euler(40, 30));
        // The follower and the sight hole sit on the camera's own object and so share its life.
        var camera = new SceneObject("Main Camera", null, new Vector3(0, 90, -300)).Add<Camera>();
        camera.Object.Add<ShipCameraFollow>();
        camera.Object.Add<SightHole>();
        new SceneObject("Wake map").Add<SurfaceMap>();
        new SceneObject("Sea ambience").Add<SeaAmbience>();
        new SceneObject("Aboard").Add<AboardSounds>();
    }
}
