/*
 * Compiles a shader's source into a device program and feeds it values before a draw. Of builds
 * the surface or the shadow variant and stores it in the shader's slot; building also lists the
 * program's uniforms with their locations and texture units. Use makes the program current and
 * goes through that list, and Send picks each value from the block, the material, the global sheet
 * or the shader's defaults. The current program is shared by all instances, so code that switches
 * programs elsewhere has to call Forget before the next Use.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Harrowdeep.Engine;

/// A shader built for the device, with the places of its values found once.
sealed unsafe class DeviceProgram
{
    /// <summary>
    /// One value the program asks for. Unit is the texture unit, or -1 for what is not a texture;
    /// Last and IsSet remember what was sent, so that an equal value is not sent again.
    /// </summary>
    struct Uniform
    {
        public int Number,
            Place,
            Length,
            Unit;
        public UniformType Type;
        public Vector4 Last;
        public bool IsSet;
    }

    static readonly Texture white = new("White", 1, 1, [255, 255, 255, 255], TextureFormat.Raw),
        noShadow = new("No shadow", 1, 1, [255, 255, 255, 255], TextureFormat.Depth);
    static readonly uint[] bound = new uint[32];
    static DeviceProgram? current;

    readonly Shader shader;
    readonly uint id;
    readonly Uniform[] uniforms = [];

    DeviceProgram(Shader shader, uint id)
    {
        (this.shader, this.id) = (shader, id);
        if (id != 0)
            uniforms = FindUniforms();
    }

    public bool IsUsable => id != 0;

    /// The program that paints the surface, or the one that only measures its depth for shadows.
    public static DeviceProgram Of(Shader shader, bool forShadows = false)
    {
        ref var slot = ref forShadows ? ref shader.ShadowProgram : ref shader.Program;
        if (slot is DeviceProgram known)
            return known;
        // The defines are fixed at build time, so a filled slot keeps its variant. A failed build
        // fills the slot too, which keeps it from being tried and logged again at each draw.
        var made = Build(shader, (forShadows ? "#define SHADOW\n" : "") + (Quality.IsPlain ? "#define PLAIN\n" : ""));
        slot = made;
        return made;
    }

    /// Forgets textures and programs that others may have bound meanwhile.
    public static void Forget()
    {
        current = null;
        Array.Clear(bound);
    }

    /// Ready to draw with these values: the block's first, then the material's, then everybody's.
    public void Use(Properties? material, Properties? block = null)
    {
        if (current != this)
        {
            Device.Gl.UseProgram(id);
            current = this;
        }
        for (var i = 0; i < uniforms.Length; i++)
            Send(ref uniforms[i], material, block);
    }

    void Send(ref Uniform to, Properties? material, Properties? block)
    {
        var value = Vector4.Zero;
        object? more = null;
        // The first sheet that has the number wins, even when its entry holds no texture where one
        // is wanted; then the white or no-shadow texture is bound, and the next sheet is not
        // asked. Without a default the value is zero.
        if (
            !Take(block, to.Number, ref value, ref more)
            && !Take(material, to.Number, ref value, ref more)
            && !Take(Globals.Sheet, to.Number, ref value, ref more)
        )
            shader.Defaults.TryGetValue(to.Number, out value);
        if (to.Unit >= 0)
        {
            // Shadows are looked up in depths only: of a colour nobody knows what comes.
            BindTexture(to.Unit, more as Texture ?? (to.Type == UniformType.Sampler2DShadow ? noShadow : white));
            return;
        }
        if (more is Vector4[] rows)
        {
            SendRows(to, rows);
            return;
        }
        // Uniforms belong to the program and outlast a switch to another one, so the remembered
        // value still holds. IsSet lets the first value through even when it is zero, like the
        // initial Last.
        if (to.IsSet && to.Last == value)
            return;
        (to.IsSet, to.Last) = (true, value);
        var gl = Device.Gl;
        switch (to.Type)
        {
            case UniformType.Float:
                gl.Uniform1(to.Place, value.X);
                break;
            case UniformType.Int:
                gl.Uniform1(to.Place, (int)value.X);
                break;
            case UniformType.FloatVec2:
                gl.Uniform2(to.Place, value.X, value.Y);
                break;
            case UniformType.FloatVec3:
                gl.Uniform3(to.Place, value.X, value.Y, value.Z);
                break;
            case UniformType.FloatVec4:
                gl.Uniform4(to.Place, value.X, value.Y, value.Z, value.W);
                break;
        }
    }

    static bool Take(Properties? from, int number, ref Vector4 value, ref object? more)
    {
        if (from == null || from.Find(number) is not (var at and >= 0))
            return false;
        (value, more) = (from.Entries[at].Value, from.Entries[at].More);
        return true;
    }

    static void SendRows(in Uniform to, Vector4[] rows)
    {
        fixed (Vector4* from = rows)
        {
            // A matrix takes four vectors, so rows must have at least that many. An array sends no
            // more than the shader declared: 10 rows for a length of 8 send 8.
            if (to.Type == UniformType.FloatMat4)
                Device.Gl.UniformMatrix4(to.Place, 1, false, (float*)from);
            else if (to.Type == UniformType.FloatVec4)
                Device.Gl.Uniform4(to.Place, (uint)Math.Min(rows.Length, to.Length), (float*)from);
        }
    }

    public static void BindTexture(int unit, Texture texture)
    {
        var gl = Device.Gl;
        // The unit is chosen first because DeviceTexture.Of may bind the texture to upload it, and
        // would otherwise replace what another unit holds.
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        var id = DeviceTexture.Of(texture.IsDestroyed ? white : texture).Id;
        gl.BindTexture(TextureTarget.Texture2D, id);
        bound[unit] = id;
    }

    static DeviceProgram Build(Shader shader, string defines)
    {
        try
        {
            var gl = Device.Gl;
            var id = gl.CreateProgram();
            foreach (var (part, type) in new[] { ("vertex", ShaderType.VertexShader), ("fragment", ShaderType.FragmentShader) })
            {
                var stage = gl.CreateShader(type);
                gl.ShaderSource(stage, shader.Source(part, defines));
                gl.CompileShader(stage);
                if (gl.GetShader(stage, ShaderParameterName.CompileStatus) == 0)
                    throw new InvalidDataException($"{part}: {gl.GetShaderInfoLog(stage)}");
                gl.AttachShader(id, stage);
                gl.DeleteShader(stage);
            }
            gl.LinkProgram(id);
            if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0)
                throw new InvalidDataException(gl.GetProgramInfoLog(id));
            return new DeviceProgram(shader, id);
        }
        catch (InvalidDataException e)
        {
            Log.Error($"The shader \"{shader.Name}\" cannot be used on this device, its surfaces stay away: {e.Message}");
            return new DeviceProgram(shader, 0);
        }
    }

    Uniform[] FindUniforms()
    {
        var gl = Device.Gl;
        // Uniform1 writes to the program in use, so this one must be active for the units below.
        // The switch went past Use, hence current is cleared to make the next Use bind again.
        gl.UseProgram(id);
        current = null;
        if (gl.GetUniformBlockIndex(id, "View") is var block && block != uint.MaxValue)
            gl.UniformBlockBinding(id, block, ViewBlock.Binding);
        var list = new List<Uniform>();
        var unit = 0;
        for (uint i = 0, n = (uint)gl.GetProgram(id, ProgramPropertyARB.ActiveUniforms); i < n; i++)
        {
            var name = gl.GetActiveUniform(id, i, out var length, out var type);
            var place = gl.GetUniformLocation(id, name);
            if (place < 0)
                continue;
            // Particle sheets sit at one fixed unit and stay out of the list, so Send does not
            // touch them.
            if (type is UniformType.Sampler2DArray)
            {
                gl.Uniform1(place, ParticleSheets.Unit);
                continue;
            }
            // The device reports an array as "name[0]"; without the ending, its number matches the
            // property set under the plain name.
            var found = new Uniform
            {
                Number = new Property(name.Replace("[0]", "")).Number,
                Place = place,
                Length = length,
                Type = type,
                Unit = -1,
            };
            // Textures get units in the order found, 0, 1, 2 and so on. The number is written to
            // the program once here; Send only binds textures to it.
            if (type is UniformType.Sampler2D or UniformType.Sampler2DShadow)
                gl.Uniform1(place, found.Unit = unit++);
            list.Add(found);
        }
        return [.. list];
    }
}
