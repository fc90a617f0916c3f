/*
 * Checks how shaders lay out their instance values and how materials find a shader, take its
 * defaults and are copied. Shaders are given as text, and making one registers it under the name
 * in its first line, by which a material then asks for it.
 */
namespace Harrowdeep.Tests.Engine.Render;

[Collection("Engine")]
public class ShaderTests
{
    [Fact]
    public void Values_of_instances_are_packed_without_crossing_a_vector()
    {
        var shader = new Shader(
            "#shader Test/Packed\n#instance _BaseColor 1 1 1 1\n#instance _Fill 0.5\n#instance _Wind 1 2 3\n#instance _Sway 0 1\n#vertex\nvoid main() { }\n#fragment\nvoid main() { }"
        );

        // Starts count in floats, four to a vector: _Fill takes float 4, the x of vector 1, and
        // _Wind floats 5 to 7, its yzw. _Sway opens vector 2.
        Assert.Equal([(0, 4), (4, 1), (5, 3), (8, 2)], shader.Instanced.Select(i => (i.Start, i.Length)));
        var text = shader.Source("vertex", "");
        Assert.Contains("#define _Fill iMore1.x", text);
        Assert.Contains("#define _Wind iMore1.yzw", text);
        // A value that fills its vector gets no suffix; the line break in the text proves it.
        Assert.Contains("#define _BaseColor iMore0\n", text);
    }

    [Fact]
    public void A_shader_that_is_missing_leaves_a_plain_material() => Assert.Equal("Unlit", new Material("Nobody/Made this").Shader.Name);

    [Fact]
    public void Materials_fall_back_to_their_shader_and_copies_stand_alone()
    {
        _ = new Shader(
            "#shader Test/Values\n#property _WaveHeight 0.42\n#vertex\nvoid main() { }\n#fragment\nuniform float _WaveHeight;\nvoid main() { }"
        );
        var water = new Material("Test/Values");
        Assert.True(water.Has("_WaveHeight"));
        Assert.False(water.Has("_WaveLength"));
        Assert.Equal(0.42f, water.Float("_WaveHeight"));

        var rows = new[] { Vector4.One };
        water.Set("_Ripples", rows);
        var copy = water.Copy();
        // The copy's value must not reach the material it came from, which still answers with the
        // shader's 0.42.
        copy.Set("_WaveHeight", 2);
        rows[0] = Vector4.Zero;
        Assert.Equal(0.42f, water.Float("_WaveHeight"));
        Assert.Equal(2, copy.Float("_WaveHeight"));
    }
}
