using System.Numerics;

namespace Harrowdeep.Engine;

public enum Background
{
    Sky,
    Colour,
    Keep,
}

/// Looks along its object's forward direction and draws what it sees, every frame or when told.
public sealed class Camera : Component
{
    static Camera? main;

    /// Something opaque lies over the whole screen: no camera draws by itself until it is gone.
    public static bool IsCovered { get; set; }

    /// Raised before a camera draws, with the camera: the moment to set globals for it alone.
    public static event Action<Camera>? BeforeDraw;

    /// The player's view: the one chosen, or else the living camera to the screen with the highest order.
    public static Camera? Main
    {
        get => main is { IsDestroyed: false, IsLive: true } ? main : Find();
        set => main = value;
    }

    /// Lower ones draw first.
    public float Order { get; set; }

    /// One bit a layer.
    public uint Layers { get; set; } = uint.MaxValue;

    /// Draws a map for other shaders to read: only surfaces whose shader was made for the map of this name.
    public string Map { get; set; } = "";

    /// Set, it draws only surfaces of this shader, and paints them with this material instead: for maps of where something lies.
    public (string Shader, Material With)? Repaint { get; set; }

    /// Where it draws; null is the screen.
    public RenderTarget? Target { get; set; }

    /// Draws in every frame; else only when Draw is called.
    public bool IsAutomatic { get; set; } = true;

    public Background Background { get; set; } = Background.Sky;
    public Colour BackgroundColour { get; set; } = Colour.Clear;

    /// Vertical angle of the view, in degrees.
    public float FieldOfView { get; set; } = 40;
    public float Near { get; set; } = 0.5f;
    public float Far { get; set; } = 4000;

    /// Half the height of the view in metres, for views without perspective; 0 means perspective.
    public float FlatSize { get; set; }

    /// Whether the distance haze and the sun's shadows appear.
    public bool ShowsFog { get; set; } = true;
    public bool ShowsShadows { get; set; } = true;

    /// Set, the scene's sun, sky and weather don't reach what it draws: a stage in a window looks the same wherever the player is.
    public StageLight? OwnLight { get; set; }

    /// Tone curve, glow and the other work on the finished picture; else the plain light is kept.
    public bool HasFinish { get; set; } = true;

    /// The finish of its pictures off the screen; without one they have neither glow nor darker corners.
    public Grade? Grade { get; set; }

    /// Set, these replace what follows from the object's place and the angles above.
    public Matrix4x4? OwnView { get; set; }
    public Matrix4x4? OwnProjection { get; set; }

    public int PixelWidth => Target?.Width ?? Screen.Width;
    public int PixelHeight => Target?.Height ?? Screen.Height;

    public Matrix4x4 View
    {
        get
        {
            if (OwnView is { } own)
                return own;
            var (place, turn) = (Object.Position, Object.Rotation);
            var view = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(turn));
            view.Translation = -Vector3.Transform(place, view);
            return view;
        }
    }

    /// Depth runs from -1 to 1, as the graphics device wants it.
    public Matrix4x4 Projection
    {
        get
        {
            if (OwnProjection is { } own)
                return own;
            var aspect = PixelWidth / (float)PixelHeight;
            if (FlatSize > 0)
                return new Matrix4x4(
                    1 / (FlatSize * aspect),
                    0,
                    0,
                    0,
                    0,
                    1 / FlatSize,
                    0,
                    0,
                    0,
                    0,
                    2 / (Far - Near),
                    0,
                    0,
                    0,
                    -(Far + Near) / (Far - Near),
                    1
                );
            var height = 1 / MathF.Tan(FieldOfView * MathF.PI / 360);
            return new Matrix4x4(
                height / aspect,
                0,
                0,
                0,
                0,
                height,
                0,
                0,
                0,
                0,
                (Far + Near) / (Far - Near),
                1,
                0,
                0,
                -2 * Far * Near / (Far - Near),
                0
            );
        }
    }

    /// Draws now, into its target. The target can be read back at once.
    public void Draw() => Drawing.Draw(this);

    /// The ray through a point of the screen, in pixels from the top left.
    public (Vector3 From, Vector3 Along) Ray(Vector2 pixel)
    {
        Matrix4x4.Invert(View * Projection, out var back);
        var (x, y) = (2 * pixel.X / PixelWidth - 1, 1 - 2 * pixel.Y / PixelHeight);
        var near = Unproject(new Vector4(x, y, -1, 1), back);
        return (near, Vector3.Normalize(Unproject(new Vector4(x, y, 1, 1), back) - near));
    }

    /// Where a point of the world appears, in pixels from the top left; Z is the distance ahead, negative behind the camera.
    public Vector3 ToScreen(Vector3 point)
    {
        var seen = Vector4.Transform(new Vector4(point, 1), View * Projection);
        var ahead = FlatSize > 0 ? Vector3.Transform(point, View).Z : seen.W;
        var w = MathF.Abs(seen.W) < 1e-6f ? 1e-6f : seen.W;
        return new Vector3((seen.X / w + 1) / 2 * PixelWidth, (1 - seen.Y / w) / 2 * PixelHeight, ahead);
    }

    /// A projection whose near side is this plane (in the camera's space, its normal towards what is kept): mirrors use it
    /// to leave out what lies below the water.
    public static Matrix4x4 CutAt(Vector4 plane, Matrix4x4 projection)
    {
        Matrix4x4.Invert(projection, out var back);
        var corner = Vector4.Transform(new Vector4(MathF.Sign(plane.X), MathF.Sign(plane.Y), 1, 1), back);
        var cut = plane * (2 / Vector4.Dot(plane, corner));
        projection.M13 = cut.X - projection.M14;
        projection.M23 = cut.Y - projection.M24;
        projection.M33 = cut.Z - projection.M34;
        projection.M43 = cut.W - projection.M44;
        return projection;
    }

    public void LookAt(Vector3 target)
    {
        var along = Vector3.Normalize(target - Object.Position);
        Object.Rotation = Turn.Along(along);
    }

    internal static void RaiseBeforeDraw(Camera camera) => Guard.Raise(BeforeDraw, camera);

    static Camera? Find()
    {
        Camera? best = null;
        foreach (var camera in Live.All<Camera>())
            if (camera.IsLive && camera is { Target: null, IsAutomatic: true } && (best == null || camera.Order > best.Order))
                best = camera;
        return best;
    }

    static Vector3 Unproject(Vector4 at, in Matrix4x4 back)
    {
        var point = Vector4.Transform(at, back);
        return new Vector3(point.X, point.Y, point.Z) / point.W;
    }
}
