using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Wounds;

/// A seat of fire on a ship's deck: flames, glow and sparks, and its crackling. The smoke of all her fires is one column, and hers.
public static class PackFire
{
    public enum Size
    {
        Small,
        Medium,
        Big,
    }

    const float LeastScale = 0.001f;

    /// Null where nothing is seen. The caller keeps it.
    public static SceneObject? Spawn(Size size, SceneObject? parent, Vector3 localPos, float scale)
    {
        if (App.Headless || FxLibrary.Load() is not { } library)
            return null;
        var fire = new SceneObject("PackFire_" + size, parent, localPos);
        var over = parent ? parent.WorldScale : Vector3.One;
        fire.LocalScale = new Vector3(
            scale / Math.Max(LeastScale, over.X),
            scale / Math.Max(LeastScale, over.Y),
            scale / Math.Max(LeastScale, over.Z)
        );
        foreach (var row in PackFireLayers.All)
            if (row.Size == size)
                row.Build(fire, library);
        fire.Add<Crackling>();
        return fire;
    }
}
