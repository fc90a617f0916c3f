using System.Numerics;
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// Draws the cameras of a frame by their order and shows the finished picture in the window.
public static class Drawing
{
    /// The interface draws into Screen.Target between these two steps of Phase.Draw.
    public const int CamerasAt = 0,
        InterfaceAt = 100,
        ShowAt = 900;

    /// Solid things come first, then the sky fills what is left, then ropes and all that has thin or clear edges.
    const int Sky = 2900;

    static readonly DrawList list = new();
    static readonly List<Camera> cameras = [];
    static readonly List<(int Queue, Action<Camera> Draw)> steps = [];
    static readonly Property sceneDepth = "_SceneDepth";
    static RenderTarget? scene;
    static bool isDrawing;

    /// Call once the window is open.
    public static void Start()
    {
        ParticleBatch.Install();
        Loop.On(Phase.Draw, DrawCameras, CamerasAt);
        Loop.On(Phase.Draw, Show, ShowAt);
        Loop.On(Phase.End, Device.Sweep, 950);
        Loop.On(Phase.End, Unpacked.Sweep, 950);
    }

    /// Adds a step of somebody who fills the device's buffers alone, among the see-through things of every camera.
    internal static void On(int queue, Action<Camera> draw)
    {
        steps.Add((queue, draw));
        steps.Sort(static (a, b) => a.Queue.CompareTo(b.Queue));
    }

    /// Builds the programs of all shaders. Call it while a scene loads: the first shot and the first wreck would wait for theirs.
    public static void PrepareShaders()
    {
        if (!Window.IsOpen || Quality.IsPlain)
            return;
        foreach (var shader in Shader.All)
        {
            DeviceProgram.Of(shader);
            if (shader.CastsShadows && Quality.ShadowSize > 0)
                DeviceProgram.Of(shader, forShadows: true);
        }
    }

    internal static void DrawCameras()
    {
        Costs.Begin();
        Screen.FollowWindow();
        if (!Costs.SkipsDevice)
            Forget();
        if (Camera.IsCovered)
        {
            Clear(Screen.Target, Colour.Black);
            return;
        }
        cameras.Clear();
        foreach (var camera in Live.All<Camera>())
            if (camera is { IsLive: true, IsAutomatic: true })
                cameras.Add(camera);
        cameras.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        var light = SceneLight();
        var isFirst = true;
        foreach (var camera in cameras)
        {
            if (camera.Target != null)
            {
                Draw(camera);
                continue;
            }
            Draw(camera, light, isFirst);
            isFirst = false;
        }
        if (isFirst)
            Clear(light, Colour.Black);
        Finish.DrawScreen(light);
        Costs.Mark("finish");
    }

    /// One camera into its own target, now.
    internal static void Draw(Camera camera)
    {
        if (!Window.IsOpen || camera.Target is not { } target)
            return;
        if (isDrawing)
            throw new InvalidOperationException("A camera cannot draw while another one does");
        if (!Costs.SkipsDevice)
            Forget();
        if (!camera.HasFinish)
        {
            Draw(camera, target, true);
            return;
        }
        target.Light ??= new RenderTarget(target.Name + " light", 1, 1, TextureFormat.Half) { Samples = target.Samples };
        target.Light.Resize(target.Width, target.Height);
        Draw(camera, target.Light, true);
        Finish.Draw(target.Light, target, camera.Grade);
    }

    static void Draw(Camera camera, RenderTarget target, bool isFirst)
    {
        isDrawing = true;
        try
        {
            Camera.RaiseBeforeDraw(camera);
            var sun = Light.Sun;
            var hasShadows = SunShadow.Draw(camera, sun);
            Costs.Mark("shadows");
            var view = Views.Of(camera, target, sun, hasShadows);
            list.Gather(camera, view.ViewProjection, camera.Position);
            Costs.Mark("gathering");
            if (!Costs.SkipsDevice)
                Begin(camera, target, view, isFirst);
            DrawScene(camera, target);
        }
        finally
        {
            isDrawing = false;
        }
    }

    static void Begin(Camera camera, RenderTarget target, in ViewBlock view, bool isFirst)
    {
        var gl = Device.Gl;
        view.Send();
        DeviceTarget.Of(target).Begin();
        DeviceState.Set(Blend.None, writesDepth: true, testsDepth: true);
        // A mirrored view turns every triangle round.
        gl.FrontFace(camera.View.GetDeterminant() < 0 ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        gl.CullFace(TriangleFace.Back);
        gl.DepthFunc(DepthFunction.Lequal);
        var colour = camera.BackgroundColour.Linear;
        gl.ClearColor(colour.X, colour.Y, colour.Z, colour.W);
        var clears =
            ClearBufferMask.DepthBufferBit | (isFirst || camera.Background == Background.Colour ? ClearBufferMask.ColorBufferBit : 0);
        gl.Clear(clears);
    }

    static void DrawScene(Camera camera, RenderTarget target)
    {
        list.Draw(0, 2400);
        Costs.Mark("solid");
        list.Draw(2400, Sky);
        Costs.Mark("water");
        if (camera.Background == Background.Sky && Ambient.SkyMaterial is { } sky && !Costs.SkipsDevice)
        {
            DeviceState.Set(Blend.None, testsDepth: true);
            Finish.FullScreen(sky.Shader, sky.Values);
        }
        list.Draw(Sky, DrawList.SeeThrough);
        Costs.Mark("sky and ropes");
        if (!Costs.SkipsDevice)
            BeginSeeThrough(target);
        var from = DrawList.SeeThrough;
        foreach (var (queue, draw) in steps)
        {
            list.Draw(from, from = Math.Max(from, queue));
            draw(camera);
        }
        list.Draw(from, int.MaxValue);
        Costs.Mark("see-through");
    }

    /// See-through things go into the resolved picture; soft edges need its depth as a texture.
    static void BeginSeeThrough(RenderTarget target)
    {
        var device = DeviceTarget.Of(target);
        device.BeginPlain(withDepth: true);
        if (!target.HasDepth || !list.NeedsSceneDepth && !ParticleBatch.IsNeeded)
            return;
        // One for each: a shared one would change its size, and be made anew, several times in every frame.
        target.Depth ??= new RenderTarget("Scene depth", 1, 1, TextureFormat.Depth) { IsSmooth = false };
        device.CopyDepth(target.Depth);
        Globals.Set(sceneDepth, target.Depth);
    }

    static RenderTarget SceneLight()
    {
        if (scene == null || scene.Samples != Quality.Samples)
        {
            scene?.Destroy();
            scene = new RenderTarget("Scene", 1, 1, TextureFormat.Half) { Samples = Quality.Samples };
        }
        scene.Resize((int)(Screen.Width * Quality.SceneScale), (int)(Screen.Height * Quality.SceneScale));
        return scene;
    }

    static void Clear(RenderTarget target, Colour colour)
    {
        if (Costs.SkipsDevice)
            return;
        DeviceTarget.Of(target).BeginPlain(withDepth: false); // what is read next: samples would have to be resolved first
        Device.Gl.ClearColor(colour.R, colour.G, colour.B, colour.A);
        Device.Gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    static void Show()
    {
        if (Costs.SkipsDevice || Window.Width <= 0 || Window.Height <= 0)
            return;
        var gl = Device.Gl;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, DeviceTarget.Of(Screen.Target).Plain);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.Disable(EnableCap.ScissorTest);
        gl.BlitFramebuffer(
            0,
            0,
            Screen.Width,
            Screen.Height,
            0,
            0,
            Window.Width,
            Window.Height,
            ClearBufferMask.ColorBufferBit,
            Screen.Width == Window.Width && Screen.Height == Window.Height ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear
        );
        Costs.Mark("showing");
    }

    /// Whoever drew before may have left any state behind.
    static void Forget()
    {
        DeviceProgram.Forget();
        DeviceState.Forget();
        Device.Gl.Disable(EnableCap.ScissorTest);
        Device.Gl.ColorMask(true, true, true, true);
    }
}
