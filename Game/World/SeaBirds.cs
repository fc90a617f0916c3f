/*
 * Keeps gulls flying over the sea and lets one call from time to time. Create fills `gulls` with
 * flocks for harbour, islands and open water and adds two followers; CreateFlock makes one flock
 * only. OnCreate has by then made the voice and its clips, and OnUpdate moves the birds and starts
 * a call when `nextCall` has passed. Both factories return null on a headless run, so callers must
 * expect that.
 */
using Harrowdeep.Net;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// Gulls over the sea: flocks circle harbour and islands, two birds keep the player company, and now and then one calls.
public sealed class SeaBirds : Component
{
    /// Below the music of the login screen, and still above the sea.
    const float Loudness = 0.14f;
    const float Earshot = 260,
        LongestStep = 0.05f;
    const int MostIslands = 5;
    const float IslandWidth = 45,
        IslandMost = 900,
        IslandHeight = 4,
        IslandsApart = 90;

    readonly List<Gull> gulls = [];
    AudioClip[] calls = [];
    AudioSource voice = null!;
    double nextCall;
    bool hasFollowers;

    /// The birds of a map.
    public static SeaBirds? Create(Vector3 harbour)
    {
        if (App.Headless)
            return null;
        var birds = new SceneObject("SeaBirds").Add<SeaBirds>();
        // Seeded from the harbour, so the same place draws the same numbers: X = 100 gives seed
        // 1334. The draws run in sequence, and an extra one shifts everything after it.
        var chance = new Random((int)harbour.X + 1234);
        birds.Flock(chance, harbour + new Vector3(10, 0, 30), 45, 6);
        foreach (var island in Islands())
            birds.Flock(chance, island, 38 + 25 * chance.NextSingle(), 3 + chance.Next(3));
        // Two flocks over open water, each centred up to 380 metres from the origin along X and Z.
        for (var i = 0; i < 2; i++)
            birds.Flock(chance, new Vector3(2 * chance.NextSingle() - 1, 0, 2 * chance.NextSingle() - 1) * 380, 60, 3);
        birds.hasFollowers = true;
        birds.gulls.Add(new Gull(birds.Object, chance, new Vector3(-11, 7, 10), 0));
        birds.gulls.Add(new Gull(birds.Object, chance, new Vector3(12, 8.5f, 16), 1.7f));
        return birds;
    }

    /// A single flock, as over a bay.
    public static SeaBirds? CreateFlock(Vector3 centre, float radius, int count, float height)
    {
        if (App.Headless)
            return null;
        var birds = new SceneObject("SeaBirds").Add<SeaBirds>();
        birds.Flock(new Random(4321), centre, radius, count, height, 6);
        return birds;
    }

    protected override void OnCreate()
    {
        voice = new SceneObject("Voice", Object).Add<AudioSource>();
        voice.PlaysAtStart = false;
        voice.Spatial = 0.75f;
        voice.Near = 30;
        voice.Far = Earshot;
        calls = [GullCall.Make(0, 2), GullCall.Make(1, 3), GullCall.Make(2, 1)];
        nextCall = Clock.Time + 3;
    }

    /// <summary>
    /// The clips are generated in OnCreate for this component alone, so they are released with it.
    /// </summary>
    protected override void OnDestroy()
    {
        foreach (var call in calls)
            call.Destroy();
    }

    protected override void OnUpdate()
    {
        var isShown = GameSettings.Birds;
        // Set before the early return, so a call that is still sounding falls silent when birds
        // are switched off.
        voice.Volume = isShown ? Loudness * GameSettings.AmbienceGain : 0;
        if (!isShown)
        {
            foreach (var gull in gulls)
                gull.Root.Active = false;
            return;
        }
        var ship = hasFollowers ? MapRuntime.LocalShip() : null;
        // The step is capped: after a hitch of half a second the birds move on by 0.05 seconds and
        // don't leap.
        foreach (var gull in gulls)
            gull.Fly(Clock.Time, Math.Min(Clock.Delta, LongestStep), ship);
        if (Clock.Time > nextCall)
            Call();
    }

    /// Mostly the nearest one.
    void Call()
    {
        var chance = Random.Shared;
        // Set before the search, so a try without a camera or a near bird also waits 5 to 13
        // seconds for the next.
        nextCall = Clock.Time + 5 + 8 * chance.NextSingle();
        if (Camera.Main.OrNull() is not { } camera)
            return;
        var (caller, least) = ((Gull?)null, Earshot * Earshot);
        foreach (var gull in gulls)
        {
            if (!gull.Root.Active)
                continue;
            // The squared distance is scaled by 0.6 to 1.4, so a farther bird may win: 120 metres
            // at 0.6 counts 8640, 100 metres at 1.4 counts 14000. Past about 336 metres even the
            // luckiest bird exceeds the limit.
            var far = Vector3.DistanceSquared(gull.Root.Position, camera.Position) * (0.6f + 0.8f * chance.NextSingle());
            if (far < least)
                (caller, least) = (gull, far);
        }
        if (caller == null)
            return;
        (voice.Position, voice.Pitch) = (caller.Root.Position, 0.9f + 0.22f * chance.NextSingle());
        voice.PlayOnce(calls[chance.Next(calls.Length)]);
    }

    /// <summary>
    /// Without a height the flock flies 16 above its centre, and a centre below the sea counts as
    /// 0.
    /// </summary>
    void Flock(Random chance, Vector3 centre, float radius, int count, float? height = null, float spread = 14)
    {
        for (var i = 0; i < count; i++)
            gulls.Add(new Gull(Object, chance, centre, radius, height ?? Math.Max(centre.Y, 0) + 16, spread));
    }

    /// The tops of everything as large as an island that neither is water nor sails.
    static List<Vector3> Islands()
    {
        var found = new List<Vector3>();
        foreach (var land in Live.All<MeshRenderer>())
        {
            var size = land.Bounds.Size;
            if (size.X is < IslandWidth or > IslandMost || size.Z < IslandWidth || size.Y < IslandHeight)
                continue;
            if (land.Object.GetAbove<OceanWaterSetup>() != null || land.Object.GetAbove<NetObject>() != null)
                continue;
            var top = land.Bounds.Centre with { Y = land.Bounds.Max.Y };
            // Tops less than 90 metres apart count as one island, so a rock made of several meshes
            // gets one flock; the first found stays.
            if (found.Exists(f => Vector3.DistanceSquared(f, top) < IslandsApart * IslandsApart))
                continue;
            found.Add(top);
            if (found.Count == MostIslands)
                break;
        }
        return found;
    }
}
