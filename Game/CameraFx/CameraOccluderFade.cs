using Harrowdeep.World.Maps;

namespace Harrowdeep.CameraFx;

/// Takes away the land that stands between the camera and the captain's ship; it comes back soon after.
/// An island goes as a whole, or its trees and houses would hang in the air.
[Order(510)]
public sealed class CameraOccluderFade : Component
{
    const double Interval = 0.1, Hold = 0.5, RescanEvery = 2;                   // seconds
    const float BigExtent = 30, LowestTop = 3;
    const float Deck = 3, MastTop = 14, HalfShip = 14, NearShip = 6, ShortOfShip = 2;
    const string Content = "MapContent_";

    /// An island, a rock, a wreck: whatever the map names as one.
    sealed class Piece(SceneObject root, Renderer[] parts, Bounds box)
    {
        public readonly SceneObject Root = root;
        public readonly Bounds Box = box;
        public double HiddenUntil;

        public void Show(bool isShown) { foreach (var part in parts) part.IsForcedOff = !isShown; }
    }

    readonly List<Piece> pieces = [];
    readonly RayHit[] hits = new RayHit[32];
    readonly Vector3[] aims = new Vector3[4];
    readonly HashSet<SceneObject> struck = [];
    double next, nextScan;

    protected override void OnDisable() => ShowAll();

    protected override void OnLateUpdate()
    {
        var now = Clock.Unscaled;
        if (now < next) return;
        next = now + Interval;
        if (MapRuntime.LocalShip().OrNull() is not { } ship) { ShowAll(); return; }
        if (now >= nextScan)
        {
            nextScan = now + RescanEvery;
            Scan();
        }
        Aim(ship);
        foreach (var piece in pieces)
        {
            if (!piece.Root) continue;
            if (Blocks(piece))
            {
                if (piece.HiddenUntil == 0) piece.Show(false);
                piece.HiddenUntil = now + Hold;
            }
            else if (piece.HiddenUntil > 0 && piece.HiddenUntil < now) Return(piece);
        }
    }

    void ShowAll() { foreach (var piece in pieces) if (piece.HiddenUntil > 0) Return(piece); }

    static void Return(Piece piece)
    {
        piece.HiddenUntil = 0;
        piece.Show(true);
    }

    /// Maps come and go; what is known already keeps its state.
    void Scan()
    {
        pieces.RemoveAll(static piece => !piece.Root);
        foreach (var root in Scenes.Roots)
        {
            if (!root.IsActive || !root.Name.StartsWith(Content, StringComparison.Ordinal)) continue;
            foreach (var child in root.Children) if (!IsKnown(child)) Add(child);
        }
    }

    bool IsKnown(SceneObject root)
    {
        foreach (var piece in pieces) if (piece.Root == root) return true;
        return false;
    }

    void Add(SceneObject root)
    {
        var (parts, box) = (root.AllBelow<Renderer>().ToArray(), Bounds.None);
        foreach (var part in parts) box = box.With(part.Bounds);
        pieces.Add(new Piece(root, parts, box));
    }

    /// Sight lines end at deck, mast tops, bow and stern.
    void Aim(SceneObject ship)
    {
        var deck = ship.Position + Vector3.UnitY * Deck;
        var ahead = Ships.ShipBuoyancy.Flat(ship.Forward) * HalfShip;
        (aims[0], aims[1], aims[2], aims[3]) = (deck, ship.Position + Vector3.UnitY * MastTop, deck + ahead, deck - ahead);
        struck.Clear();
        foreach (var aim in aims)
        {
            var (way, far) = (aim - Position, Vector3.Distance(aim, Position));
            if (far < 1) continue;
            var found = Physics.RaycastAll(Position, way / far, far - ShortOfShip, hits);
            for (var i = 0; i < found; i++)
                for (var at = hits[i].Collider.Object; at != null; at = at.Parent) struck.Add(at);
        }
    }

    /// The box of a whole island is much larger than the island: there, only its ground counts.
    bool Blocks(Piece piece)
    {
        if (piece.Box.IsNone || piece.Box.Max.Y < LowestTop) return false;
        if (Math.Max(piece.Box.Size.X, piece.Box.Size.Z) / 2 > BigExtent) return struck.Contains(piece.Root);
        foreach (var aim in aims) if (Covers(piece.Box, aim)) return true;
        return false;
    }

    /// What only covers the last metres, or has the ship inside, stays.
    bool Covers(in Bounds box, Vector3 aim)
    {
        var far = Vector3.Distance(aim, Position);
        if (far < 1 || box.Contains(aim)) return false;
        var way = (aim - Position) / far;
        var (a, b) = ((box.Min - Position) / way, (box.Max - Position) / way);
        var (into, outOf) = (Vector3.Min(a, b), Vector3.Max(a, b));
        var (enters, leaves) = (Math.Max(Math.Max(into.X, into.Y), into.Z), Math.Min(Math.Min(outOf.X, outOf.Y), outOf.Z));
        return enters <= leaves && leaves > 0 && enters < far - NearShip;
    }
}
