namespace Harrowdeep.Combat;

/// The cannonballs in flight.
public sealed class ProjectilePool : Component
{
    static ProjectilePool? instance;

    public static ProjectilePool Ensure()
    {
        if (instance) return instance;
        var place = new SceneObject("ProjectilePool");
        place.KeepAcrossScenes();
        return instance = place.Add<ProjectilePool>();
    }

    /// One ball for a whole volley, from the side that faces the target. The damage appears with it, once.
    public void FireBroadside(SceneObject firer, SceneObject target, float dealt) { }

    public void FireAt(Vector3 from, SceneObject target, float fallbackHeight, float speed, bool impactFx, float dealt, SceneObject? firer) { }
}
