using System.Numerics;
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// The shadow map of the sun, laid over the part of the sea that the camera looks at.
static class SunShadow
{
    /// Masts and hills stand so high above the water.
    const float Tallest = 40,
        Depth = 600;

    static readonly Vector2[] corners = [new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];
    static readonly DrawList list = new(forShadows: true);
    static readonly Property shadowMap = "_SunShadow";
    static RenderTarget? map;

    /// Turns world points into places on the map, -1 to 1.
    public static Matrix4x4 View { get; private set; }

    /// Draws the map and answers whether there is one.
    public static bool Draw(Camera camera, Light? sun)
    {
        if (sun is not { CastsShadows: true } || !camera.ShowsShadows || Quality.ShadowSize == 0)
            return false;
        if (map?.Width != Quality.ShadowSize)
        {
            map?.Destroy();
            map = new RenderTarget("Sun shadow", Quality.ShadowSize, Quality.ShadowSize, TextureFormat.Depth);
        }
        View = Lay(camera, sun.Object.Forward, map.Width);
        list.Gather(camera, View, camera.Position);
        if (!Costs.SkipsDevice)
            Begin();
        list.Draw(0, int.MaxValue);
        if (!Costs.SkipsDevice)
            Device.Gl.Disable(EnableCap.PolygonOffsetFill);
        Globals.Set(shadowMap, map);
        return true;
    }

    static void Begin()
    {
        DeviceTarget.Of(map!).Begin();
        DeviceState.Set(Blend.None, writesDepth: true, testsDepth: true);
        Device.Gl.Clear(ClearBufferMask.DepthBufferBit);
        Device.Gl.Enable(EnableCap.PolygonOffsetFill);
        Device.Gl.PolygonOffset(1.5f, 3);
        new ViewBlock
        {
            ViewProjection = View,
            FromEye = View,
            Eye = new Vector4(0, 0, 0, ShaderTime.Now),
        }.Send();
    }

    /// The smallest square round what the camera sees between the water and the mast tops, moved in whole pixels
    /// so that edges stand still while the camera glides.
    static Matrix4x4 Lay(Camera camera, Vector3 sunlight, int pixels)
    {
        Matrix4x4.Invert(camera.View * camera.Projection, out var back);
        var seen = Bounds.None;
        foreach (var corner in corners)
        {
            var (near, far) = (Point(corner, -1, back), Point(corner, 1, back));
            var along = Vector3.Normalize(far - near);
            seen = seen.With(Meet(near, along, 0)).With(Meet(near, along, Tallest));
        }
        var radius = MathF.Ceiling(new Vector2(seen.Size.X, seen.Size.Z).Length() / 2 / 8) * 8;
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Turn.Along(sunlight, Vector3.UnitZ)));
        var centre = Vector3.Transform(seen.Centre with { Y = 0 }, turn);
        var pixel = 2 * radius / pixels;
        (centre.X, centre.Y) = (MathF.Round(centre.X / pixel) * pixel, MathF.Round(centre.Y / pixel) * pixel);
        turn.Translation = -centre;
        return turn * Matrix4x4.CreateScale(1 / radius, 1 / radius, 1 / Depth);
    }

    static Vector3 Meet(Vector3 from, Vector3 along, float height)
    {
        var distance = (height - from.Y) / along.Y;
        if (!(distance > 0) || distance > Quality.ShadowDistance)
            distance = Quality.ShadowDistance;
        return from + along * distance;
    }

    static Vector3 Point(Vector2 corner, float depth, in Matrix4x4 back)
    {
        var point = Vector4.Transform(new Vector4(corner, depth, 1), back);
        return new Vector3(point.X, point.Y, point.Z) / point.W;
    }
}
