using System.Buffers.Binary;

namespace Harrowdeep.Packing;

/// Windows opens a console window with each program whose file asks for one. Players have no use for it, servers write their log there:
/// the packed game has a program for either, which differ in this mark alone.
static class WindowsProgram
{
    const string Servers = "HarrowdeepServer.exe";
    const int HeaderPlace = 0x3c,
        MarkInHeader = 0x5c;
    const ushort Windowed = 2;

    public static void Split(string folder, string players)
    {
        var path = Path.Combine(folder, players);
        var program = File.ReadAllBytes(path);
        File.WriteAllBytes(Path.Combine(folder, Servers), program);
        var header = BinaryPrimitives.ReadInt32LittleEndian(program.AsSpan(HeaderPlace));
        BinaryPrimitives.WriteUInt16LittleEndian(program.AsSpan(header + MarkInHeader), Windowed);
        File.WriteAllBytes(path, program);
    }
}
