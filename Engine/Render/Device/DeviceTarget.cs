/*
 * Lets a scene be drawn into a render target, with several samples a pixel where asked and
 * possible. Of finds or rebuilds the frame buffers for the target's size, Begin binds the one to
 * draw into, and BeginPlain or Resolve brings the result into the plain buffer, whose picture is
 * the target's own texture. isResolved carries the state between them: Begin clears it when
 * samples are in use, and the first resolve sets it. CopyDepth reads the plain buffer, so a
 * sampled depth has to be resolved first.
 */
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// The frame buffers behind a render target: the plain one, and one with several samples a pixel that is resolved into it.
sealed class DeviceTarget : Device.Copy
{
    uint samplesColour,
        samplesDepth,
        depth;
    int width,
        height,
        samples;
    bool isResolved = true,
        hasSamples;
    TextureFormat format;
    string name = "";

    DeviceTarget(RenderTarget owner)
        : base(owner) => Device.Keep(this);

    public uint Plain { get; private set; }
    uint Sampled { get; set; }

    public static DeviceTarget Of(RenderTarget target)
    {
        var copy = target.Target ??= new DeviceTarget(target);
        if (copy.width != target.Width || copy.height != target.Height || copy.samples != target.Samples)
            copy.Build(target);
        return copy;
    }

    /// Binds what a scene is drawn into.
    public void Begin()
    {
        var gl = Device.Gl;
        // Made at the first scene and not in Build, so a target that no scene is drawn into spends
        // no memory on samples.
        if (samples > 1 && !hasSamples)
            BuildSamples();
        isResolved = Sampled == 0;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Sampled != 0 ? Sampled : Plain);
        gl.Viewport(0, 0, (uint)width, (uint)height);
    }

    /// Binds the plain buffer; what was drawn with samples is in it.
    public void BeginPlain(bool withDepth)
    {
        Resolve(withDepth);
        Device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, Plain);
        Device.Gl.Viewport(0, 0, (uint)width, (uint)height);
    }

    public void Resolve(bool withDepth)
    {
        if (isResolved)
            return;
        // Only the first call after Begin copies, so that call decides whether depth comes along.
        isResolved = true;
        CopyTo(Plain, Sampled, ClearBufferMask.ColorBufferBit | (withDepth ? ClearBufferMask.DepthBufferBit : 0));
    }

    /// The depth so far as a texture, for soft edges.
    public void CopyDepth(RenderTarget to)
    {
        to.Resize(width, height);
        CopyTo(Of(to).Plain, Plain, ClearBufferMask.DepthBufferBit);
        // CopyTo has bound other buffers for reading and drawing; this puts the plain one back for
        // what is drawn next.
        Device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, Plain);
    }

    void CopyTo(uint to, uint from, ClearBufferMask what)
    {
        var gl = Device.Gl;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        // Resolving samples needs rectangles of equal size on both sides, and depth can be copied
        // with Nearest only.
        gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, what, BlitFramebufferFilter.Nearest);
    }

    public override void Free()
    {
        var gl = Device.Gl;
        gl.DeleteFramebuffer(Plain);
        if (depth != 0)
            gl.DeleteRenderbuffer(depth);
        if (Sampled != 0)
        {
            gl.DeleteFramebuffer(Sampled);
            gl.DeleteRenderbuffer(samplesColour);
            gl.DeleteRenderbuffer(samplesDepth);
        }
        // Cleared because Build frees and then fills the same object again; with hasSamples false,
        // the next Begin makes samples of the new size. The texture is left alone, as it belongs
        // to DeviceTexture.
        Plain = 0;
        Sampled = 0;
        samplesColour = 0;
        samplesDepth = 0;
        depth = 0;
        hasSamples = false;
        isResolved = true;
    }

    void Build(RenderTarget target)
    {
        var gl = Device.Gl;
        if (Plain != 0)
            Free();
        width = target.Width;
        height = target.Height;
        samples = target.Samples;
        format = target.Format;
        name = target.Name;
        var texture = DeviceTexture.Of(target).Id;
        Plain = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Plain);
        if (target.Format == TextureFormat.Depth)
        {
            gl.FramebufferTexture2D(
                FramebufferTarget.Framebuffer,
                FramebufferAttachment.DepthAttachment,
                TextureTarget.Texture2D,
                texture,
                0
            );
            // A depth target has no colour, and the device must be told that there is none to draw
            // or read.
            gl.DrawBuffer(DrawBufferMode.None);
            gl.ReadBuffer(ReadBufferMode.None);
            return;
        }
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture, 0);
        if (target.HasDepth)
            depth = Attach(FramebufferAttachment.DepthAttachment, InternalFormat.DepthComponent24, 0);
        Check();
    }

    void BuildSamples()
    {
        var gl = Device.Gl;
        // Set before the outcome is known, so a device that refuses is not asked again at each
        // Begin.
        hasSamples = true;
        Sampled = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Sampled);
        samplesColour = Attach(
            FramebufferAttachment.ColorAttachment0,
            format == TextureFormat.Half ? InternalFormat.Rgba16f : InternalFormat.Rgba8,
            samples
        );
        samplesDepth = Attach(FramebufferAttachment.DepthAttachment, InternalFormat.DepthComponent24, samples);
        if (!Check())
        {
            // With Sampled back at 0, Begin draws straight into the plain buffer.
            gl.DeleteFramebuffer(Sampled);
            Sampled = 0;
        }
    }

    uint Attach(FramebufferAttachment place, InternalFormat format, int samples)
    {
        var gl = Device.Gl;
        var buffer = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, format, (uint)width, (uint)height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
        return buffer;
    }

    bool Check()
    {
        var state = Device.Gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (state == GLEnum.FramebufferComplete)
            return true;
        Log.Warning($"The graphics device cannot draw into \"{name}\" ({state}); the picture is plainer");
        return false;
    }
}
