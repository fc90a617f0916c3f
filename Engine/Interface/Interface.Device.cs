/*
 * Draws each canvas's batch of quads with one shader program, which Show builds on its first run.
 * Show sets the blend state, lets Photograph render canvases that have rested into pictures of
 * their own, then draws the canvases in list order onto the screen's target. A canvas whose
 * picture still has the batch's version is drawn as that one picture instead of its many quads.
 * Both ways end in DrawBatch, which joins neighbouring quads of the same texture into one draw and
 * relies on the program, state and view set before it.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// Sends the canvases to the graphics device: one program, one draw for each canvas and picture.
public static unsafe partial class Interface
{
    /// <summary>
    /// The index buffer covers this many quads, so a single draw can't take more. Their 262144
    /// vertices are beyond 16 bits, hence the uint indices.
    /// </summary>
    const int MostQuads = 1 << 16;

    const string VertexShader = """
        #version 330 core
        layout(location = 0) in vec2 place;
        layout(location = 1) in vec2 texel;
        layout(location = 2) in vec4 colour;
        uniform mat4 view;
        uniform vec2 texelSize;
        out vec2 uv;
        out vec4 ink;
        void main() { uv = texel * texelSize; ink = colour; gl_Position = view * vec4(place, 0, 1); }
        """;

    const string FragmentShader = """
        #version 330 core
        in vec2 uv;
        in vec4 ink;
        uniform sampler2D picture;
        out vec4 result;
        void main() { result = texture(picture, uv) * ink; }
        """;

    /// A canvas that has rested this long and is worth it is photographed.
    const int RestingFrames = 8,
        QuadsForStill = 150;

    static uint program,
        indices;
    static int viewPlace,
        sizePlace;

    /// How many draws the last frame took.
    public static int DrawCount { get; private set; }

    static void Show()
    {
        if (!Window.IsOpen || Costs.SkipsDevice)
            return;
        var gl = Window.Gl;
        if (program == 0)
            Build();
        // Reset before the photographs, so their draws count too.
        DrawCount = 0;
        BeginState(gl);
        // All pictures are taken before the screen's target is bound, since each one binds a
        // target of its own.
        foreach (var canvas in canvases)
            Photograph(gl, canvas);
        DeviceTarget.Of(Screen.Target).BeginPlain(withDepth: false);
        foreach (var canvas in canvases)
        {
            if (canvas.Batch.Count == 0 || canvas.Object.IsHidden)
                continue;
            var view = ViewOf(0, 0, Screen.Width, Screen.Height);
            // A canvas in the world replaces the screen's view with its own, and is left out when
            // it has none.
            if (canvas.IsInWorld && !canvas.FindView(out view))
                continue;
            // Not transposed: System.Numerics multiplies row vectors and stores by rows, which the
            // shader reads as columns for its column vectors.
            gl.UniformMatrix4(viewPlace, 1, false, (float*)&view);
            // A picture of an older version is passed over and the quads themselves are drawn
            // until Photograph has taken a new one.
            DrawBatch(gl, canvas.Batch.Still is { } still && still.Version == canvas.Batch.Version ? still.Quad : canvas.Batch);
        }
        gl.BindVertexArray(0);
        // The calls above went straight to gl, so what these two remember of the device no longer
        // holds.
        DeviceState.Forget();
        DeviceProgram.Forget();
        Costs.Mark("interface");
    }

    /// From pixels, y down, to what the device sees.
    static Matrix4x4 ViewOf(int left, int top, int width, int height) =>
        Matrix4x4.CreateScale(2f / width, -2f / height, 1) * Matrix4x4.CreateTranslation(-1 - 2f * left / width, 1 + 2f * top / height, 0);

    static void Photograph(GL gl, Canvas canvas)
    {
        var batch = canvas.Batch;
        // The version check keeps a resting canvas from being photographed again each frame. A
        // canvas with 149 quads is drawn directly, however long it rests.
        if (canvas.CleanFrames < RestingFrames || batch.Count < QuadsForStill || batch.Still?.Version == batch.Version)
            return;
        if (canvas.IsInWorld || batch.IsLive)
            return;
        var still = batch.Still ??= new Still();
        if (!still.Frame(batch))
            return;
        DeviceTarget.Of(still.Picture).Begin();
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        // The view covers just the picture's part of the canvas: with Left 100 and a width of 200,
        // x = 100 lands on -1 and x = 300 on 1.
        var view = ViewOf(still.Left, still.Top, still.Picture.Width, still.Picture.Height);
        gl.UniformMatrix4(viewPlace, 1, false, (float*)&view);
        DrawBatch(gl, batch);
    }

    static void BeginState(GL gl)
    {
        gl.UseProgram(program);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindSampler(0, 0);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.StencilTest);
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.CullFace);
        gl.ColorMask(true, true, true, true);
        gl.Enable(EnableCap.Blend);
        gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        // Colours come with their alpha already multiplied in. That lets a photograph, drawn over
        // clear black, be laid on the screen with the same blending.
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    static void DrawBatch(GL gl, Batch batch)
    {
        (batch.Copy ??= new BatchCopy(indices)).Bind(batch);
        var pages = batch.Pages.AsSpan(0, batch.Count);
        for (var from = 0; from < pages.Length; )
        {
            // Each quad has a page: 0 is the atlas, n is Textures[n - 1]. Pages 0 0 0 2 2 give two
            // draws, of three quads and of two. Order is kept, so equal pages that are apart stay
            // separate draws and overlaps come out right.
            var page = pages[from];
            var next = pages[from..].IndexOfAnyExcept(page);
            var count = next < 0 ? pages.Length - from : next;
            var texture = page == 0 ? Atlas.Texture : batch.Textures[page - 1];
            // What nobody has drawn yet holds whatever the device's memory held before.
            if (!texture.IsDestroyed && texture is not RenderTarget { Target: null })
            {
                gl.BindTexture(TextureTarget.Texture2D, DeviceTexture.Of(texture).Id);
                // Texture places are stored in fractions of a texel; this scale brings them to the
                // range 0 to 1 for the texture that is bound.
                gl.Uniform2(sizePlace, 1f / (texture.Width * InkVertex.TexelParts), 1f / (texture.Height * InkVertex.TexelParts));
                // A run of 70000 quads is split into draws of 65536 and 4464.
                for (var done = 0; done < count; done += MostQuads)
                {
                    var part = Math.Min(MostQuads, count - done);
                    // The indices count from 0, so the base vertex moves them to this part's first
                    // quad, at four vertices each.
                    var first = (from + done) * 4;
                    gl.DrawElementsBaseVertex(PrimitiveType.Triangles, (uint)(part * 6), DrawElementsType.UnsignedInt, null, first);
                    Costs.Count(part * 2);
                    DrawCount++;
                }
            }
            from += count;
        }
    }

    static void Build()
    {
        var gl = Window.Gl;
        program = gl.CreateProgram();
        foreach (var (source, type) in new[] { (VertexShader, ShaderType.VertexShader), (FragmentShader, ShaderType.FragmentShader) })
        {
            var part = gl.CreateShader(type);
            gl.ShaderSource(part, source);
            gl.CompileShader(part);
            if (gl.GetShaderInfoLog(part) is { Length: > 0 } log)
                Log.Warning($"The interface's shader: {log}");
            gl.AttachShader(program, part);
            // The device only marks it for deletion while it is attached, so linking below still
            // works.
            gl.DeleteShader(part);
        }
        gl.LinkProgram(program);
        (viewPlace, sizePlace) = (gl.GetUniformLocation(program, "view"), gl.GetUniformLocation(program, "texelSize"));
        gl.BindVertexArray(0);
        indices = gl.GenBuffer();
        // Two triangles for each quad, 0 1 2 and 2 1 3, which share the diagonal from 1 to 2. Quad
        // 1 gets 4 5 6 6 5 7.
        var corners = new uint[MostQuads * 6];
        for (uint i = 0; i < MostQuads; i++)
        for (var c = 0; c < 6; c++)
            corners[i * 6 + c] = i * 4 + (uint)"012213"[c] - '0';
        // Filled through the array target because the element binding belongs to a vertex array,
        // and none is bound here. A buffer filled this way can serve as indices later.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, indices);
        gl.BufferData<uint>(BufferTargetARB.ArrayBuffer, corners, BufferUsageARB.StaticDraw);
    }
}
