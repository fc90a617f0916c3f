/*
 * Sets the device's blending, culling, depth and coverage switches for the next draw. Both forms
 * of Set end in the same comparison with the one remembered state, and an equal state costs no
 * device call. That holds only while nobody else touches these switches; after other code has,
 * Forget must come before the next Set.
 */
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// Blending, depth and culling, changed only where they differ.
static class DeviceState
{
    /// <summary>
    /// Null equals no state, so the first Set and the one after Forget send everything.
    /// </summary>
    static (Blend Blend, int From, int To, bool IsCulled, bool Writes, bool Tests, bool IsSoft)? last;

    /// Others may have changed the device's state.
    public static void Forget() => last = null;

    public static void Set(Material material)
    {
        var shader = material.Shader;
        // The factors count for Blend.Material only. Zeros for the others keep unread numbers out
        // of the comparison.
        var (from, to) = shader.Blend == Blend.Material ? ((int)material.Float("_SrcBlend"), (int)material.Float("_DstBlend")) : (0, 0);
        Set(shader.Blend, shader.IsCulled, shader.WritesDepth, shader.TestsDepth, from, to, shader.HasSoftEdges);
    }

    public static void Set(
        Blend blend,
        bool isCulled = false,
        bool writesDepth = false,
        bool testsDepth = false,
        int from = 0,
        int to = 0,
        bool hasSoftEdges = false
    )
    {
        var next = (blend, from, to, isCulled, writesDepth, testsDepth, hasSoftEdges);
        if (last == next)
            return;
        last = next;
        var gl = Device.Gl;
        Switch(EnableCap.Blend, blend != Blend.None);
        // With Blend.Material, factors 5 and 10 give the same pair as Blend.Alpha. Blend.None
        // lands in the last case too, but its pair is not sent.
        var (source, target) = blend switch
        {
            Blend.Alpha => (BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha),
            Blend.Premultiplied => (BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha),
            Blend.Additive => (BlendingFactor.One, BlendingFactor.One),
            _ => (Factor(from), Factor(to)),
        };
        // The picture's own alpha always adds up, so that targets can be laid over something else.
        if (blend != Blend.None)
            gl.BlendFuncSeparate(
                source,
                target,
                BlendingFactor.One,
                blend == Blend.Additive ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha
            );
        Switch(EnableCap.CullFace, isCulled);
        // Alpha decides how many samples of a pixel are covered and is then set to one, so that it
        // does not thin the edge a second time.
        Switch(EnableCap.SampleAlphaToCoverage, hasSoftEdges);
        Switch(EnableCap.SampleAlphaToOne, hasSoftEdges);
        Switch(EnableCap.DepthTest, testsDepth);
        // The device writes no depth while the test is off, so writesDepth needs testsDepth to
        // have an effect. Clearing depth obeys this mask as well.
        gl.DepthMask(writesDepth);
    }

    /// Materials name their factors by numbers.
    static BlendingFactor Factor(int number) =>
        number switch
        {
            0 => BlendingFactor.Zero,
            2 => BlendingFactor.DstColor,
            3 => BlendingFactor.SrcColor,
            4 => BlendingFactor.OneMinusDstColor,
            5 => BlendingFactor.SrcAlpha,
            6 => BlendingFactor.OneMinusSrcColor,
            7 => BlendingFactor.DstAlpha,
            8 => BlendingFactor.OneMinusDstAlpha,
            10 => BlendingFactor.OneMinusSrcAlpha,
            _ => BlendingFactor.One,
        };

    static void Switch(EnableCap what, bool on)
    {
        if (on)
            Device.Gl.Enable(what);
        else
            Device.Gl.Disable(what);
    }
}
