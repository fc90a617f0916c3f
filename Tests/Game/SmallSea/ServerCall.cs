using System.Runtime.CompilerServices;
using Harrowdeep.Ships;

namespace Harrowdeep.Tests.Game;

/// One call that a sea server takes from clients, written by hand: with values that no client's interface would allow.
sealed record ServerCall(uint Type, int Number, string Name, float Rate, string[] Arguments)
{
    /// All that there are, numbered as in a process without tests.
    public static ServerCall[] All { get; } = Find();

    /// The first of these are the ends of what a number can say, the last no numbers at all.
    public const int Extremes = 4,
        Wrong = 2;

    /// Kinds of an order stand in a byte, and are tried one by one.
    const int Orders = 24;

    public int Variants => Arguments.Contains("byte") ? 2 * Orders : Extremes;

    /// By the name of its method alone.
    public static ServerCall Named(string method) => Array.Find(All, call => call.Name.EndsWith("." + method, StringComparison.Ordinal))!;

    static ServerCall[] Find()
    {
        RuntimeHelpers.RunModuleConstructor(typeof(ShipMotor).Module.ModuleHandle);
        NetType[] types = [.. NetConfig.Types.Where(static type => !type.Name.StartsWith("Harrowdeep.Tests.", StringComparison.Ordinal))];
        return
        [
            .. from type in types.Index()
            from call in type.Item.ServerCalls.Index()
            let signature = call.Item.Signature.TrimEnd(')').Split('(')
            select new ServerCall(
                (uint)type.Index,
                call.Index,
                $"{type.Item.Name.Split('.')[^1]}.{signature[0]}",
                call.Item.Rate,
                signature[1].Split(", ", StringSplitOptions.RemoveEmptyEntries)
            ),
        ];
    }

    /// The packet in which a client sends it for its ship, with values that no honest one would name.
    public byte[] Packet(ulong ship, int variant, bool isWrong = false)
    {
        var arguments = new NetWriter();
        foreach (var argument in Arguments)
            Write(arguments, argument.Split(':'), variant, isWrong);
        if (isWrong && Arguments.Length == 0)
            arguments.Write(variant);
        return Packet(ship, arguments);
    }

    /// An honest one. The server would drop it without a word if an argument were missing, so that fails here.
    public byte[] Packet(ulong ship, Action<NetWriter> writeArguments)
    {
        var arguments = new NetWriter();
        writeArguments(arguments);
        var reader = new NetReader(arguments.Written);
        foreach (var argument in Arguments)
            Read(ref reader, argument.Split(':'));
        Assert.True(reader.IsWhole, $"{Name} takes other arguments: {string.Join(", ", Arguments)}");
        return Packet(ship, arguments);
    }

    byte[] Packet(ulong ship, NetWriter arguments)
    {
        var body = new NetWriter();
        body.Write(ship);
        body.Write(Type);
        body.Write(Number);
        body.Append(arguments.Written);
        var packet = new NetWriter();
        packet.Write((byte)NetWorld.Note.Call);
        packet.Write((ulong)body.Length);
        packet.Append(body.Written);
        return packet.Written.ToArray();
    }

    // csharpier-ignore
    static object? Read(ref NetReader from, string[] type) => type[0] switch
    {
        "bool"                       => from.Bool(),
        "byte"                       => from.Byte(),
        "int"                        => from.Int32(),
        "uint"                       => from.UInt32(),
        "long"                       => from.Int64(),
        "ulong"                      => from.UInt64(),
        "float"                      => from.Single(),
        "string"                     => from.Text(int.Parse(type[1])),
        "System.Numerics.Vector3"    => from.Vector3(),
        "System.Numerics.Quaternion" => from.Quaternion(),
        _                            => throw new NotSupportedException($"{type[0]} can't be read here yet"),
    };

    static void Write(NetWriter to, string[] type, int variant, bool isWrong)
    {
        var isHigh = variant % 2 == 0;
        var number = isWrong
            ? isHigh
                ? float.NaN
                : float.NegativeInfinity
            : variant < 2
                ? isHigh
                    ? float.MaxValue
                    : float.MinValue
                : isHigh
                    ? 1e30f
                    : -1e30f;
        switch (type[0])
        {
            case "bool":
                to.Write(isHigh);
                break;
            case "byte":
                to.Write(isWrong ? (byte)255 : (byte)(variant / 2));
                break;
            case "int":
                to.Write(isHigh ? int.MaxValue : int.MinValue);
                break;
            case "uint":
                to.Write(isHigh ? uint.MaxValue : 0);
                break;
            case "long":
                to.Write(isHigh ? long.MaxValue : long.MinValue);
                break;
            case "ulong":
                to.Write(isHigh ? ulong.MaxValue : 1);
                break;
            case "float":
                to.Write(number);
                break;
            case "string":
                to.Write(
                    isWrong ? new string('W', int.Parse(type[1]) + 1)
                    : variant < 2 ? new string('W', int.Parse(type[1]))
                    : "pdr8"
                );
                break;
            case "System.Numerics.Vector3":
                to.Write(new Vector3(number));
                break;
            case "System.Numerics.Quaternion":
                to.Write(new Quaternion(number, number, number, number));
                break;
            default:
                throw new NotSupportedException($"No extreme value is known for {type[0]}");
        }
    }
}
