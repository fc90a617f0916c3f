/*
 * Adds two funnels to the ship's mesh and makes the bow gun as a mesh of its own, one shape for
 * all the positions listed in the model, so that it can move apart from the hull.
 */
namespace Harrowdeep.Content;

/// Funnels and great guns.
sealed partial class ShipMaker
{
    void RaiseFunnels()
    {
        var deck = hull.Deck(0.5f);
        foreach (var t in new[] { 0.40f, 0.62f })
        {
            var foot = new Vector3(0, deck, hull.Z(t));
            // The funnel leans aft by a tenth of its height: Up(6) lies 0.6 behind the foot.
            Vector3 Up(float y) => foot + new Vector3(0, y, -0.1f * y);
            made.Bar(foot, Up(6.2f), 1.05f, 0.9f, 12, new Skin(ship.Hull, Surface.Iron, 0.5f).Tinted(1.15f));
            made.Bar(Up(6), Up(6.6f), 1.15f, 1.15f, 12, gold);
            // Narrower than the gold rim but 0.04 higher, so the glow shows as the funnel's mouth.
            made.Bar(Up(6.45f), Up(6.64f), 0.85f, 0.85f, 12, Lamp(1));
            model.Lamps.Add(Up(6.8f));
        }
    }

    /// Guns that stand on the forecastle and run back on their own.
    void MountBowGuns()
    {
        var deck = hull.Deck(0.86f) + 0.2f;
        // A lone gun stands in the middle; a pair stands 1.35 * scale to either side of it.
        for (var i = 0; i < ship.BowGuns; i++)
            model.BowGuns.Add(new Vector3(ship.BowGuns == 1 ? 0 : (i * 2 - 1) * 1.35f * scale, deck, hull.Z(0.83f)));
        if (ship.BowGuns == 0)
            return;
        var gun = new MeshMaker("Gun") { Fineness = made.Fineness };
        var (iron, ring) = (new Skin(Skin.Mix(ship.Trim, 0x33363c, 0.55f), Gloss: 0.7f), gold);
        Vector3 By(float y, float z) => new Vector3(0, y, z) * scale;
        gun.Box(By(0.45f, 0), new Vector3(0.75f, 0.45f, 1.7f) * scale, wood);
        gun.Bar(By(1.2f, -2), By(1.55f, 4.6f), 0.85f * scale, 0.6f * scale, 10, iron);
        gun.Bar(By(1.53f, 4.2f), By(1.56f, 4.9f), 0.78f * scale, 0.78f * scale, 10, ring);
        gun.Bar(By(1.3f, -0.3f), By(1.33f, 0.3f), 0.9f * scale, 0.88f * scale, 10, ring);
        model.BowGun = gun.Finish("Gun");
    }
}
