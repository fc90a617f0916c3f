using Harrowdeep.Combat;

namespace Harrowdeep.Ships;

/// Knows how long and broad the hull is that a ship shows now; wake and foam follow it.
[Order(105)]
public sealed partial class ShipWakeMeshes : Component
{
    const double LookEvery = 1.5,
        SoonAgain = 0.1;
    const float CreatureBeam = 0.35f; // claws and fins plough no sea

    /// Parts whose names hold one of these are no hull.
    static readonly string[] noHull = ["sail", "mast", "spar", "rig", "pennant", "flag", "wake", "foam", "fx", "bowsprit"];

    float centreZ;
    double nextLook;
    int seenModel;
    MeshRenderer? contact;
    LimbFoam? limbs;
    ShipHullHealth? health;

    public bool Measured { get; private set; }
    public float Length { get; private set; } = 20;
    public float HalfBeam { get; private set; } = 3;

    /// From the ship's place along its keel.
    public float SternZ => centreZ - Length / 2;

    protected override void OnStart()
    {
        if (App.Headless)
            Enabled = false;
        else if (FoamSheets)
            StartSheets();
        health = Get<ShipHullHealth>();
    }

    protected override void OnLateUpdate()
    {
        LookAtModel();
        if (contact)
            contact!.IsForcedOff = health is { IsSunk: true };
        if (limbs)
            limbs!.IsShown = health is not { IsSunk: true };
        if (FoamSheets)
            Lay();
    }

    /// A captain may change the design at any time.
    void LookAtModel()
    {
        if (Clock.Time < nextLook)
            return;
        nextLook = Clock.Time + (Measured ? LookEvery : SoonAgain);
        var model = 0;
        foreach (var child in Object.Children)
            if (child.Active && !child.IsDestroyed)
                model = HashCode.Combine(model, child.Name);
        if (model == seenModel)
            return;
        if (!FittingOut.TakeTurn())
        {
            nextLook = 0;
            return;
        }
        seenModel = model;
        Measure();
    }

    void Measure()
    {
        var box = Bounds.None;
        Matrix4x4.Invert(Object.World, out var toShip);
        MeshRenderer[] parts =
        [
            .. Object
                .AllBelow<MeshRenderer>()
                .Where(static part =>
                    part is { Enabled: true, IsForcedOff: false, Mesh: not null }
                    && !noHull.Any(word => part.Name.Contains(word, StringComparison.OrdinalIgnoreCase))
                ),
        ];
        foreach (var part in parts)
            box = box.With(part.Mesh!.Bounds.Transform(part.Object.World * toShip));
        if (box.IsNone)
            return;
        Length = Math.Clamp(box.Size.Z * 0.86f, 6, 80);
        HalfBeam = Math.Clamp(box.Size.X / 2 * (isCreature ? CreatureBeam : 0.92f), 1, 12);
        (centreZ, Measured) = (box.Centre.Z, true);
        if (limbs)
            limbs!.Object.Destroy();
        if (isCreature)
        {
            // It came in a boat's shape, and with a boat's ring.
            if (contact)
                contact!.Object.Destroy();
            (contact, limbs) = (null, LimbFoam.Lay(Object, parts));
        }
        else
            contact = ContactFoam.Lay(Object, contact, centreZ, Length, HalfBeam);
    }
}
