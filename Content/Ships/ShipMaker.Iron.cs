namespace Harrowdeep.Content;

/// Funnels and spikes: the silhouette of an ironclad.
sealed partial class ShipMaker
{
    void BuildIronworks()
    {
        var deck = hull.Deck(0.5f);
        foreach (var t in new[] { 0.40f, 0.62f })
        {
            var foot = new Vector3(0, deck, hull.Z(t));
            Vector3 Up(float y) => foot + new Vector3(0, y, -0.1f * y);
            made.Bar(foot, Up(6.2f), 1.05f, 0.9f, 12, new Skin(ship.Hull, Surface.Iron, 0.5f).Tinted(1.15f));
            made.Bar(Up(6), Up(6.6f), 1.15f, 1.15f, 12, gold);
            made.Bar(Up(6.45f), Up(6.64f), 0.85f, 0.85f, 12, Lamp(1));
            model.Lamps.Add(Up(6.8f));
        }
        for (var i = 0; i < 12; i++)
            foreach (var side in sides)
            {
                var t = 0.08f + i * 0.075f;
                var spot = hull.SpotAt(t, hull.Rail(t) / hull.Sheer(t) - 0.03f, side);
                made.Bar(spot.At, spot.At + Vector3.Normalize(spot.Out + spot.Up * 0.7f) * 1.15f, 0.17f, 0.02f, 5, gold);
            }
    }
}
