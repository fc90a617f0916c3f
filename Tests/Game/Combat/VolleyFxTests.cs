/*
 * Checks what a volley shows: how many balls hit, where they leave the ship and which effects they
 * have. HitsOf rounds guns times share, with halves to the even number, so 7 guns at 0.5 make 3.5
 * and show 4. If damage was dealt it shows at least one: 10 guns at 0.04 round to 0 and still show
 * 1.
 */
using System.Numerics;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Tests.Game.Combat;

[Collection("Engine")]
public sealed class VolleyFxTests
{
    // csharpier-ignore-start
    [Theory]
    [InlineData(5, 0.5f, 10, 2)]        // half a ball goes to the even number
    [InlineData(7, 0.5f, 10, 4)]
    [InlineData(6, 1,    40, 6)]
    [InlineData(8, 0,    30, 1)]        // damage was done: something hit
    [InlineData(8, 0,    0,  0)]
    [InlineData(10, 0.04f, 9, 1)]
    public void As_many_balls_hit_as_the_server_says(int guns, float share, float dealt, int hits) =>
        Assert.Equal(hits, NavalFx.HitsOf(guns, share, dealt));
    // csharpier-ignore-end

    [Fact]
    public void Great_guns_at_the_bow_fire_twice_and_no_others_do()
    {
        // The ship is moved and turned so that a mix-up of world and ship space would show.
        // Targets go in as world positions, and muzzles come back in the ship's own space.
        var ship = new SceneObject("Ship", null, new(40, 0, 7)) { Rotation = Turn.Yaw(45) };
        _ = new SceneObject("Shoot Point S1", ship, new(3, 2, 4));
        Assert.False(GunPorts.IsBowGun(ship));
        // The shoot point lies at X 3 and the target on the other side, so the muzzle is mirrored
        // to X -3.
        Assert.Equal(new Vector3(-3, 2, 4), Rounded(Assert.Single(GunPorts.Resolve(ship, ship.ToWorld(new(-50, 0, 0)), out _))));

        var gun = new SceneObject("Big_cannon_body_1", ship, new(0, 3, 6)).Add<MeshRenderer>();
        // The mesh reaches from -2 to 2 along Z. With the gun at Z 6 its front end is at 8, where
        // the muzzle is expected, and 3.86 lies within its height of 3 to 4.
        gun.Mesh = new Mesh("Gun", [new() { Position = new(-1, 0, -2) }, new() { Position = new(1, 1, 2) }, new()], [0, 1, 2]);
        // The ship was already resolved without the gun, so she has to be looked at anew.
        GunPorts.Invalidate(ship);
        Assert.True(GunPorts.IsBowGun(ship));
        var muzzles = GunPorts.Resolve(ship, ship.ToWorld(new(-50, 0, 0)), out _);
        // The same muzzle twice means two shots. The shoot point at the side no longer gives one.
        Assert.Equal([new Vector3(0, 3.86f, 8), new Vector3(0, 3.86f, 8)], muzzles.Select(Rounded));
        ship.Destroy();
    }

    /// <summary>
    /// Turning by 45 degrees leaves small errors that an exact comparison of vectors would not
    /// forgive.
    /// </summary>
    static Vector3 Rounded(Vector3 at) => new(MathF.Round(at.X, 2), MathF.Round(at.Y, 2), MathF.Round(at.Z, 2));

    [Fact]
    public void Every_effect_of_ammunition_has_its_layers()
    {
        // This works both ways: no moment without layers and no layers without a moment. Moments
        // are not made distinct, so an effect listed there twice fails too.
        Assert.Equal(
            AmmoLayers.Moments.Select(static row => row.Effect).Order(),
            AmmoLayers.All.Select(static row => row.Effect).Distinct().Order()
        );
        var known = AmmoLayers.Moments.Select(static row => row.Effect).ToHashSet();
        foreach (var ammo in LoadoutCatalog.All.Where(static item => item.Fx.Length > 0 && item.Fx is not ("round" or "repair")))
            Assert.True(known.Contains("hit_" + ammo.Fx), $"{ammo.Name}: nothing is seen of \"{ammo.Fx}\"");
    }
}
