/*
 * Fills a SeaBirds component with gulls, either for a whole map or as one flock. Both ways in
 * start with Make, which must come first because AddGull needs the model. AddFlock and AddFollower
 * then set each gull's course and leave it in the gulls list, which OnUpdate flies. One Dice runs
 * through all of it, so adding, removing or reordering a draw changes each gull that comes after.
 */
namespace Harrowdeep.World.Birds;

/// Where gulls live. The same harbour has the same flocks every time.
public sealed partial class SeaBirds
{
    const int MostIslands = 5;
    /// <summary>
    /// Usual is no height but a mark: AddFlock replaces anything below zero with a height taken
    /// from the centre.
    /// </summary>
    const float Usual = -1, Spread = 14, IslandsApart = 90;

    /// For a map, round its harbour; null in headless processes.
    public static SeaBirds? Create(Vector3 harbour)
    {
        if (App.Headless) return null;
        var birds = Make();
        var dice = new Dice((ulong)((int)harbour.X + 1234));
        birds.AddFlock(harbour + new Vector3(10, 0, 30), 45, 6, dice, Usual, Spread);
        foreach (var island in Islands())
            birds.AddFlock(island, 38 + dice.Range(0, 25f), 3 + dice.Range(0, 3), dice, Usual, Spread);
        for (var i = 0; i < 2; i++)
            birds.AddFlock(new Vector3(dice.Range(-380f, 380), 0, dice.Range(-380f, 380)), 60, 3, dice, Usual, Spread);
        birds.AddFollower(dice, new Vector3(-11, 7, 10), 0);
        birds.AddFollower(dice, new Vector3(12, 8.5f, 16), 1.7f);
        return birds;
    }

    /// One small flock; null in headless processes.
    public static SeaBirds? CreateFlock(Vector3 centre, float radius, int count, float height)
    {
        if (App.Headless) return null;
        var birds = Make();
        birds.AddFlock(centre, radius, count, new Dice(4321), height, 6);
        return birds;
    }

    static SeaBirds Make()
    {
        var birds = new SceneObject("SeaBirds").Add<SeaBirds>();
        (birds.model, birds.calls, birds.voice) = (new GullModel(), GullCalls.Make(), birds.Object.Add<AudioSource>());
        (birds.voice.Spatial, birds.voice.Near, birds.voice.Far, birds.voice.PlaysAtStart) = (0.75f, 30, HeardFrom, false);
        birds.nextCall = Clock.Time + 3;
        return birds;
    }

    void AddFlock(Vector3 centre, float radius, int count, Dice dice, float height, float spread)
    {
        // An island top at 30 gives 46; a centre at or below sea level gives 16.
        if (height < 0) height = MathF.Max(centre.Y, 0) + 16;
        for (var i = 0; i < count; i++)
        {
            var gull = AddGull(dice);
            (gull.Centre, gull.Radius) = (centre with { Y = 0 }, dice.Range(0.7f, 1.3f) * radius);
            (gull.Height, gull.Angle) = (height + dice.Range(0, spread), dice.Range(0, MathF.Tau));
            // Dividing by the radius keeps the pace at 8 to 11 metres a second on wide and narrow
            // circles alike; at radius 50 that is 0.16 to 0.22 radians.
            gull.AngSpeed = dice.Range(8f, 11) / gull.Radius;
            if (dice.Range(0, 4) == 0) gull.AngSpeed = -gull.AngSpeed;
        }
    }

    void AddFollower(Dice dice, Vector3 offset, float phase)
    {
        var gull = AddGull(dice);
        (gull.FollowOffset, gull.Phase, gull.Root.Active) = (offset, phase, false);
    }

    Gull AddGull(Dice dice)
    {
        var gull = model.Build(Object, dice.Range(0.6f, 0.75f));
        gull.Phase = dice.Range(0, 10f);
        gulls.Add(gull);
        return gull;
    }

    /// The tops of all that is as large as an island and does not swim.
    static List<Vector3> Islands()
    {
        var found = new List<Vector3>();
        foreach (var part in Live.All<MeshRenderer>())
        {
            var size = part.Bounds.Size;
            // The lower limits drop small or flat things, the upper one on X drops meshes wider
            // than 900.
            if (!part.IsLive || size.X is < 45 or > 900 || size.Z < 45 || size.Y < 4) continue;
            // Water is large as well, and networked objects such as ships may move away from under
            // their flock.
            if (part.Get<OceanWaterSetup>() != null || part.Object.GetAbove<NetObject>() != null) continue;
            var top = part.Bounds.Centre + new Vector3(0, size.Y / 2, 0);
            // An island may consist of several meshes: the first found stands for those whose tops
            // lie within 90 metres.
            if (found.Exists(other => Vector3.DistanceSquared(other, top) < IslandsApart * IslandsApart)) continue;
            found.Add(top);
            if (found.Count == MostIslands) break;
        }
        return found;
    }
}
