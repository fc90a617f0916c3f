/*
 * Surrounds a ship with particles and lamps that hang below one child object, Root, so that they
 * can be stopped, started again and destroyed together. Dress decides which aura a ship wears and
 * adds or destroys the component. Once started, the component finds the hull, makes Root and calls
 * Build, where a subclass can fill it through Layer and Lamp. After that each frame calls Glow and
 * switches the layers when the ship sinks or comes back.
 */
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Magic;

/// What surrounds the keepers' own ships, in port and at sea. It goes out while she is sunk.
public abstract class ShipAura : Component
{
    ShipHullHealth? hull;
    bool isOut;

    protected SceneObject Root { get; private set; } = null!;
    /// <summary>
    /// Wraps every 1000 seconds, so that the float stays fine enough for smooth motion: 1234.5
    /// gives 234.5. A wave whose period doesn't divide 1000 jumps at the wrap.
    /// </summary>
    protected float Time => (float)(Clock.Time % 1000);

    /// Each design with a splendour of its own: another design takes it off.
    public static void Dress(SceneObject ship, string design)
    {
        if (!ItemFx.Available)
            return;
        Wear<FrostAuraFx>("admin_frostbyte");
        Wear<GhostShipFx>("admin_wraith");
        Wear<GoldDustFx>("admin_galley");

        void Wear<T>(string which)
            where T : ShipAura, new()
        {
            // Dressing twice in the same design changes nothing, and a design that matches none of
            // the three takes off whichever is worn.
            var worn = ship.Get<T>();
            if (design == which && !worn)
                ship.Add<T>();
            else if (design != which && worn)
                ship.Destroy(worn);
        }
    }

    protected abstract void Build();

    /// Every frame, lit or not.
    protected abstract void Glow(bool isAfloat);

    protected override void OnStart()
    {
        hull = Get<ShipHullHealth>();
        // Must come before Build, because Layer and Lamp hang their objects below Root.
        Root = new SceneObject(GetType().Name, Object);
        Build();
    }

    protected override void OnDestroy()
    {
        if (Root)
            Root.Destroy();
    }

    protected override void OnUpdate()
    {
        // A ship without a hull component counts as afloat.
        var isAfloat = hull is not { IsSunk: true };
        Glow(isAfloat);
        // Past this point only on a change, so Stop and Play aren't repeated each frame. Lamps
        // aren't switched here; Glow gets isAfloat for that.
        if (isOut == !isAfloat)
            return;
        isOut = !isAfloat;
        foreach (var layer in Root.AllBelow<ParticleSystem>())
        {
            if (isOut)
                layer.Stop();
            else
                layer.Play();
        }
    }

    /// Goes on for ever, in a box along the ship.
    protected ParticleSystem Layer(
        string name,
        Material? look,
        Vector3 at,
        Vector3 box,
        Between life,
        Between size,
        Colour colour,
        float rate
    )
    {
        var layer = FxBuilder.Looping(Root, name, look, life, (0.1f, 0.5f), size, colour);
        layer.Object.LocalPosition = at;
        layer.Emitter = Emitter.Default with { Shape = EmitterShape.Box, Box = box };
        layer.Rate = rate;
        FxBuilder.FadeOut(layer, Colour.White, Colour.White, 0.25f);
        return layer;
    }

    protected Light Lamp(string name, Vector3 at, Colour colour, float range)
    {
        var light = new SceneObject(name, Root, at).Add<Light>();
        (light.Colour, light.Range, light.CastsShadows) = (colour, range, false);
        return light;
    }
}
