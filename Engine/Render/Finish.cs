/*
 * Runs a chain of full-screen passes from a scene's light to a target. Draw lets Glow make its
 * blurred pictures first, if the grade asks for any, then sets the grade's values and runs the
 * last pass. All passes share one set of values and four scratch targets, so their order matters.
 */
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// Turns the light of a scene into the picture that people see: glow, exposure, tone curve, colour mood.
public static class Finish
{
    static readonly Property source = "_Source",
        step = "_Step",
        glow = "_Glow",
        wideGlow = "_WideGlow",
        glowing = "_Glowing";
    static readonly Properties values = new();
    static RenderTarget? quarter,
        quarterToo,
        small,
        smallToo;

    /// How sensitive the eye is.
    public static float Exposure { get; set; } = 0.86f;

    /// Darker corners, 0 to 1.
    public static float Vignette { get; set; } = 0.5f;

    static readonly Grade plain = new() { Glow = 0 },
        onScreen = new();

    /// What the player sees.
    internal static void DrawScreen(RenderTarget light)
    {
        onScreen.Glow = Quality.HasBloom ? 1 : 0;
        onScreen.Vignette = Vignette;
        Draw(light, Screen.Target, onScreen);
    }

    internal static void Draw(RenderTarget light, RenderTarget to, Grade? grade)
    {
        if (Costs.SkipsDevice)
        {
            Costs.Count(1);
            return;
        }
        DeviceState.Set(Blend.None);
        grade ??= plain;
        if (grade.Glow > 0)
            Glow(light);
        values.Set("_Exposure", Exposure * grade.Exposure);
        values.Set("_Vignette", grade.Vignette);
        values.Set("_Contrast", grade.Contrast);
        values.Set("_Saturation", grade.Saturation);
        values.Set(glowing, grade.Glow);
        Pass("Finish", light, to);
    }

    static void Glow(RenderTarget light)
    {
        Fit(ref quarter, light, 4);
        Fit(ref quarterToo, light, 4);
        Fit(ref small, light, 16);
        Fit(ref smallToo, light, 16);
        // A pass must not read the target that it writes, hence the pairs. Each size is blurred
        // across and then down. The quarter result ends in quarter, the wide one in smallToo, and
        // those two are handed to the last pass.
        Pass("Glow/Bright", light, quarter!, 1, 1);
        Pass("Glow/Blur", quarter!, quarterToo!, 1, 0);
        Pass("Glow/Blur", quarterToo!, quarter!, 0, 1);
        Pass("Glow/Blur", quarter!, smallToo!, 2, 0);
        Pass("Glow/Blur", smallToo!, small!, 1, 0);
        Pass("Glow/Blur", small!, smallToo!, 0, 1);
        values.Set(glow, quarter);
        values.Set(wideGlow, smallToo);
    }

    /// <summary>
    /// Made once and then fitted to the light at hand: one 1920 wide gives 480 for a quarter and
    /// 120 for a sixteenth.
    /// </summary>
    static void Fit(ref RenderTarget? target, RenderTarget light, int part)
    {
        target ??= new RenderTarget("Glow", 1, 1, TextureFormat.Half) { HasDepth = false };
        target.Resize(light.Width / part, light.Height / part);
    }

    static void Pass(string shader, RenderTarget from, RenderTarget to, float stepX = 0, float stepY = 0)
    {
        DeviceTarget.Of(to).BeginPlain(withDepth: false);
        values.Set(source, from);
        // Steps are given in pixels of the source and passed on as shares of its size: 2 pixels of
        // 480 are about 0.0042.
        values.Set(step, new System.Numerics.Vector2(stepX / from.Width, stepY / from.Height));
        FullScreen(Shader.Find(shader)!, values);
    }

    internal static void FullScreen(Shader shader, Properties? values)
    {
        var program = DeviceProgram.Of(shader);
        if (!program.IsUsable)
            return;
        program.Use(values);
        // Holds no attributes, but a core profile draws nothing without a vertex array bound. The
        // shader has to find the three corners from the vertex number.
        if (triangle == 0)
            triangle = Device.Gl.GenVertexArray();
        Device.Gl.BindVertexArray(triangle);
        Device.Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        Costs.Count(1);
    }

    static uint triangle;
}
