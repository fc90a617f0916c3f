namespace Harrowdeep.Engine;

/// A named message as it arrives: its sender (0 = the server or the host's own client), its text and the text's size on the way.
public readonly record struct NetMessage(ulong From, string Name, string Text, int Bytes);
