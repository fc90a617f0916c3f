namespace Harrowdeep.Combat;

/// Numbers and words over ships.
public sealed class CombatFxPool : Component
{
    static CombatFxPool? instance;

    public static CombatFxPool Ensure()
    {
        if (instance) return instance;
        var place = new SceneObject("CombatFxPool");
        place.KeepAcrossScenes();
        return instance = place.Add<CombatFxPool>();
    }

    public void SpawnSpark(Vector3 at, float scale, float life) { }
    public void SpawnDamageText(Vector3 at, float dealt, float life, SceneObject? follow, Vector3? source = null) { }
    public void SpawnLabel(Vector3 at, string text, Colour colour, float life, SceneObject? follow) { }
}
