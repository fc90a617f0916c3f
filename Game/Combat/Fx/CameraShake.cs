namespace Harrowdeep.Combat.Fx;

/// Shakes the picture for a moment. Put on right after the camera was placed, before anything is projected onto the screen,
/// and taken back before it is placed again.
[Order(505)]
public sealed class CameraShake : Component
{
    const float Near = 30,
        FallOff = 120,
        Felt = 0.02f;
    const float Calms = 1.6f,
        Pace = 28;
    const float Sideways = 1.2f,
        Nods = 1.6f,
        Rolls = 2.2f; // metres and degrees from end to end

    static CameraShake? instance;

    Vector3 moved;
    Quaternion turned = Quaternion.Identity;

    /// 0 to 1; what is felt is its square.
    public float Trauma { get; private set; }

    public static void Add(float amount)
    {
        if (App.Headless || Camera.Main.OrNull() is not { } camera)
            return;
        if (!instance || instance.Object != camera.Object)
            instance = camera.Object.GetOrAdd<CameraShake>();
        instance.Trauma = Math.Clamp(instance.Trauma + amount, 0, 1);
    }

    /// Weaker the farther it is from the camera.
    public static void AddAt(Vector3 place, float amount)
    {
        if (App.Headless || Camera.Main.OrNull() is not { } camera)
            return;
        var share = Math.Min(1, 1 - (Vector3.Distance(camera.Position, place) - Near) / FallOff);
        if (share > Felt)
            Add(share * amount);
    }

    protected override void OnUpdate()
    {
        if (moved == default && turned.IsIdentity)
            return;
        Position -= moved;
        Rotation *= Quaternion.Inverse(turned);
        (moved, turned) = (default, Quaternion.Identity);
    }

    protected override void OnLateUpdate()
    {
        if (Trauma <= 0.001f)
            return;
        var (time, strength) = ((float)(Clock.Time * Pace % 4096), Trauma * Trauma);
        moved = new Vector3(Wander(time, 1), Wander(time, 2), 0) * (Sideways * strength);
        turned = Turn.Euler(Wander(time, 3) * Nods * strength, 0, Wander(time, 4) * Rolls * strength);
        Position += moved;
        Rotation *= turned;
        Trauma = Math.Max(0, Trauma - Calms * Clock.Delta);
    }

    /// A smooth walk between -0.5 and 0.5.
    static float Wander(float time, int seed)
    {
        var (step, share) = ((int)MathF.Floor(time), time - MathF.Floor(time));
        return float.Lerp(At(step), At(step + 1), share * share * (3 - 2 * share)) - 0.5f;

        float At(int number)
        {
            var hash = (uint)(number * 374761393 + seed * 668265263);
            hash = (hash ^ (hash >> 13)) * 1274126177u;
            return ((hash ^ (hash >> 16)) & 0xffffff) / 16777216f;
        }
    }
}
