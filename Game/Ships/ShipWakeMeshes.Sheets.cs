/*
 * Bends the sheets of a wake model along the ship's track and throws spray at her bow. StartSheets
 * places the model, gives each sheet a mesh of its own and makes the spray; until it has
 * succeeded, Lay does nothing. Lay then moves the set to the ship, drives spray and sheets by the
 * Intensity of ShipWakeFX, extends the track and bends the sheets that show. Track keeps the
 * stern's places in order, and Behind reads them from the newest back.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Ships;

/// On demand (`--wake-foam`): ripples and foam that bend along the ship's real way, and spray from its bow.
public sealed partial class ShipWakeMeshes
{
    /// <summary>
    /// TrackStep is the least distance between two kept points; a move beyond Jump starts a new
    /// track. At or below LeastSeen a sheet is hidden and not bent.
    /// </summary>
    const float TrackStep = 1.2f,
        Jump = 25,
        LeastSeen = 0.02f;

    static readonly Property intensityOf = "_Intensity";
    /// <summary>
    /// Null until first asked; after that the command line is not read again.
    /// </summary>
    static bool? foamSheets;

    public static bool FoamSheets => foamSheets ??= CommandLine.HasExact("--wake-foam");

    sealed class Sheet(MeshRenderer renderer)
    {
        public readonly MeshRenderer Renderer = renderer;
        /// <summary>
        /// Bending reads Rest and writes Bent, so errors don't add up from frame to frame. Rest has
        /// to be taken before the renderer is given the copy.
        /// </summary>
        public readonly Mesh Rest = renderer.Mesh!,
            Bent = renderer.Mesh!.Copy();
        /// <summary>
        /// The names of the model's parts decide this: bow sheets are hidden for creatures, Kelvin
        /// sheets are scaled by the ship's length instead of her beam.
        /// </summary>
        public readonly bool IsBow = renderer.Name.Contains("Bow", StringComparison.Ordinal);
        public readonly bool IsKelvin = renderer.Name.Contains("Kelvin", StringComparison.Ordinal);
    }

    /// Where the stern has been, newest last.
    readonly List<Vector2> track = [];
    Sheet[] sheets = [];
    SceneObject? set;
    ShipWakeFX? wake;
    ParticleSystem? port,
        starboard,
        mist;
    bool isCreature;

    /// Creatures of the sea have no bow.
    public void SetCreature(bool on) => isCreature = on;

    void StartSheets()
    {
        if (GameRes.Load<Model>("Wake/ShipWakeSet") is not { } model)
        {
            Log.Warning("ShipWakeMeshes: Resources/Wake/ShipWakeSet missing");
            Enabled = false;
            return;
        }
        wake = Get<ShipWakeFX>();
        set = model.Place(Name + "_WakeSheets");
        set.BelongsTo = Object;
        sheets = [.. set.AllBelow<MeshRenderer>(withInactive: true).Select(static part => new Sheet(part))];
        foreach (var sheet in sheets)
            sheet.Renderer.Mesh = sheet.Bent;
        // Spray is optional: without its material the sheets still work, and the emitters stay
        // null.
        if (FxLibrary.Load() is not { spray: { } spray } effects)
            return;
        (port, starboard) = (Spray(set, "BowSprayPort", spray), Spray(set, "BowSprayStarboard", spray));
        if (effects.droplets.OrNull() is not { } droplets)
            return;
        mist = FxBuilder.Looping(set, "BowDroplets", droplets, (0.4f, 0.8f), (4, 9), (0.12f, 0.3f), new Colour(0.92f, 0.97f, 1, 0.8f));
        FxBuilder.Shape(mist, EmitterShape.Cone, 35, 0.8f);
        FxBuilder.Gravity(mist, 1.6f);
    }

    static ParticleSystem Spray(SceneObject set, string name, Material look)
    {
        var spray = FxBuilder.Looping(set, name, look, (0.5f, 0.9f), (3.5f, 7), (0.9f, 2.2f), new Colour(0.95f, 0.98f, 1, 0.55f));
        FxBuilder.Shape(spray, EmitterShape.Cone, 18, 0.6f);
        FxBuilder.Gravity(spray, 1.1f);
        FxBuilder.SizeOverLife(spray, 0.6f, 1.6f);
        FxBuilder.FadeOut(spray, Colour.White, new Colour(0.9f, 0.95f, 1), 0.1f);
        return spray;
    }

    protected override void OnDestroy()
    {
        // The copies were made here, so they are destroyed here.
        foreach (var sheet in sheets)
            sheet.Bent.Destroy();
        if (set)
            set.Destroy();
    }

    void Lay()
    {
        if (!set)
            return;
        set.Active = !GameSettings.MinimalEffects;
        if (!set.Active)
            return;
        var (ahead, strength) = (ShipBuoyancy.Flat(Object.Forward), wake ? wake.Intensity : 0);
        // Placed before bending, because Bend writes its points relative to this place and
        // heading.
        set.Rotation = Turn.Along(ahead);
        set.Position = (Position + ahead * centreZ) with { Y = 0 };
        // Spray begins above an intensity of 0.45 and is full at 1; 0.725 gives half.
        Throw(isCreature ? 0 : Math.Clamp((strength - 0.45f) / 0.55f, 0, 1));
        var forward = new Vector2(ahead.X, ahead.Z);
        var centre = new Vector2(set.Position.X, set.Position.Z);
        // Recorded even when the sheets are hidden, so the way is known once they show.
        Track(centre - forward * (Length / 2));
        foreach (var sheet in sheets)
        {
            sheet.Renderer.Enabled = strength > LeastSeen && !(isCreature && sheet.IsBow);
            sheet.Renderer.OwnBlock.Set(intensityOf, strength);
            if (sheet.Renderer.Enabled)
                Bend(sheet, centre, forward);
        }
    }

    void Throw(float much)
    {
        if (port)
            Throw(port, -1, much);
        if (starboard)
            Throw(starboard, 1, much);
        if (!mist)
            return;
        (mist.Object.LocalPosition, mist.Object.LocalRotation) = (
            new Vector3(0, 0.8f, Length * 0.46f),
            Turn.Along(new Vector3(0, 0.8f, 1))
        );
        mist.Rate = much * 60;
    }

    void Throw(ParticleSystem spray, int side, float much)
    {
        // Half strength and a half beam of 3 give a size of 1.05: 17 particles a second, from
        // about 0.95 to 2.31 large.
        var size = (0.7f + 0.7f * much) * Math.Clamp(HalfBeam / 3, 0.6f, 1.6f);
        spray.Object.LocalPosition = new Vector3(side * 0.55f * HalfBeam, 0.6f, Length * 0.42f);
        spray.Object.LocalRotation = Turn.Along(new Vector3(side * 0.85f, 0.75f, 0.55f));
        (spray.Rate, spray.StartSize) = (much * 34, (0.9f * size, 2.2f * size));
    }

    void Track(Vector2 stern)
    {
        // A track across a jump would stretch the sheets over the sea between.
        if (track.Count > 0 && Vector2.Distance(track[^1], stern) > Jump)
            track.Clear();
        if (track.Count == 0 || Vector2.Distance(track[^1], stern) >= TrackStep)
            track.Add(stern);
        // Enough points for 3.6 lengths and 30 metres: a ship of 18.5 metres keeps 82.
        var most = (int)((Length * 3.6f + 30) / TrackStep) + 2;
        if (track.Count > most)
            track.RemoveRange(0, track.Count - most);
    }

    /// Beside the hull a sheet is as stiff as the hull; behind the stern it follows the ship's way.
    void Bend(Sheet sheet, Vector2 centre, Vector2 forward)
    {
        // The sheets are modelled in shares of the ship: Z is multiplied by her length and X by
        // this.
        var across = sheet.IsKelvin ? Length * (isCreature ? 0.55f : 1) : HalfBeam;
        var (from, to) = (sheet.Rest.Vertices, sheet.Bent.Vertices);
        for (var i = 0; i < from.Length; i++)
        {
            // For a ship of 20 metres, Z of -0.5 is the stern at -10, and Z of -1.5 lies 20 metres
            // behind it on the track.
            var along = from[i].Position.Z * Length;
            var (keel, ahead) =
                along >= -Length / 2
                    ? (centre + forward * along, forward)
                    : Behind(-Length / 2 - along, centre - forward * (Length / 2), forward);
            // A quarter turn to starboard: ahead (0, 1) gives (1, 0).
            var right = new Vector2(ahead.Y, -ahead.X);
            var (at, normal) = (keel + right * (from[i].Position.X * across), from[i].Normal);
            // The set lies at the ship and turns with her; slopes are read as the world has them.
            at -= centre;
            // Turned back into the set's own axes, since the set's rotation will be applied again
            // when it is drawn.
            to[i].Position = new Vector3(at.X * forward.Y - at.Y * forward.X, 0, Vector2.Dot(at, forward));
            to[i].Normal = new Vector3(right.X * normal.X + ahead.X * normal.Z, 0, right.Y * normal.X + ahead.Y * normal.Z);
        }
        sheet.Bent.Changed();
    }

    /// The point of the track so many metres behind the stern, and the way the ship had there.
    (Vector2 At, Vector2 Ahead) Behind(float metres, Vector2 stern, Vector2 forward)
    {
        var (last, ahead) = (stern, forward);
        for (var i = track.Count - 1; i >= 0; i--)
        {
            var step = last - track[i];
            var length = step.Length();
            // Too short to give a direction. The last point stays, so the next step takes in this
            // distance.
            if (length < 0.01f)
                continue;
            // Half the old heading and half the new round off the corners of the track. The blend
            // is shorter than 1 in a bend, hence the Normalize on return.
            ahead = Vector2.Lerp(ahead, step / length, 0.5f);
            // With points 1.2 metres apart, 3 metres use up two steps and end 0.6 metres into the
            // third.
            if (length >= metres)
                return (last - step / length * metres, Vector2.Normalize(ahead));
            metres -= length;
            last = track[i];
        }
        // The track is too short, as just after a jump, so the wake runs on straight in the last
        // heading.
        return (last - Vector2.Normalize(ahead) * metres, Vector2.Normalize(ahead));
    }
}
