using System.Runtime.InteropServices;

namespace Harrowdeep.Engine;

/// A corner as the device gets it: pixels, eighths of a texel, and a colour that already holds its own alpha.
[StructLayout(LayoutKind.Sequential)]
struct InkVertex
{
    public const int Size = 16,
        TexelParts = 8;

    public float X,
        Y;
    public ushort U,
        V;
    public uint Colour;

    public static ushort Texel(float at) => (ushort)(at * TexelParts + 0.5f);
}
