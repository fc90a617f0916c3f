namespace Harrowdeep.Engine;

/// What a packet is about: the low bits of its first byte.
enum PacketKind : byte
{
    /// Belongs to networked objects.
    Objects,

    /// A named message.
    Message,

    /// Server to client: you are in, and this is your number.
    Welcome,

    /// The last word to the other side, with the reason. Who reads it leaves.
    Goodbye,
    AskTime,
    TellTime,

    /// Server to client: a named message that was packed.
    PackedMessage,
}

/// A packet's first byte: its kind, the lane of a long text, and whether more pieces follow.
readonly record struct PacketMark(byte Value)
{
    public const int Lanes = 8;
    const byte KindBits = 0x0f;
    const int LaneShift = 4;
    const byte MoreBit = 0x80;

    public PacketMark(PacketKind kind, int lane = 0, bool more = false)
        : this((byte)((byte)kind | lane << LaneShift | (more ? MoreBit : 0))) { }

    public PacketKind Kind => (PacketKind)(Value & KindBits);
    public int Lane => Value >> LaneShift & Lanes - 1;
    public bool More => (Value & MoreBit) != 0;
}
