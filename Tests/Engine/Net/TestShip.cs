/*
 * Gives the network tests a component with synchronised values, lists, and calls in both
 * directions. The partial properties and calls get their bodies from the source generator, and
 * what arrives ends in the matching On methods. These write one line each to Diary, so the wording
 * and order of its lines are what a test can compare.
 */
namespace Harrowdeep.Tests;

public enum TestFlag : byte
{
    /// <summary>
    /// White is 0 and Black 7, so the numbers between them have no name and a value can't be
    /// mistaken for its position in the list.
    /// </summary>
    White,
    Black = 7,
}

/// A networked component with one of everything, and a diary of what happened to it.
public sealed partial class TestShip : NetComponent
{
    public readonly List<string> Diary = [];

    [NetValue]
    public partial float Hull { get; set; } = 100;

    [NetValue]
    public partial TestFlag Flag { get; set; }

    [NetValue(MaxBytes = 5)]
    public partial string Pennant { get; set; } = "";

    [NetValue]
    public partial string? Motto { get; set; }

    [NetValue]
    public partial Vector3 Course { get; set; }

    [NetValue(Owner)]
    public partial long Gold { get; set; }

    [NetValue]
    public partial NetList<int> Counts { get; }

    [NetValue(Owner)]
    public partial NetList<double> Ends { get; }

    [ServerCall("fire", 10, 20)]
    public partial void FireServerRpc(ulong target, uint life);

    [ServerCall]
    public partial void HailServerRpc([MaxBytes(8)] string text, TestFlag flag);

    [ClientCall]
    public partial void VolleyClientRpc(ulong target, float dealt, int hits, string? style);

    [ClientCall(Owner)]
    public partial void NoticeClientRpc(string text, bool isGood);

    [ClientCall]
    public partial void LogbookClientRpc(ToClient client, ReadOnlySpan<byte> page);

    protected override void OnSpawn()
    {
        Counts.Changed += change => Diary.Add($"count {change.Index} {change.Old}>{change.Now}");
        // With an empty Counts the line would end in a space, which TrimEnd removes: "spawn Ship
        // hull 100 gold 0 counts".
        Diary.Add($"spawn {Name} hull {Hull} gold {Gold} counts {string.Join(' ', Counts)}".TrimEnd());
    }

    protected override void OnDespawn() => Diary.Add("despawn");

    /// <summary>
    /// Such a method is optional: Flag or Course, for example, have none, and their changes leave
    /// no line.
    /// </summary>
    void OnHullChanged(float old, float now) => Diary.Add($"hull {old}>{now}");

    void OnGoldChanged(long old, long now) => Diary.Add($"gold {old}>{now}");

    void OnFireServerRpc(in Caller caller, ulong target, uint life) => Diary.Add($"fire by {caller.Client} at {target} {life}");

    void OnHailServerRpc(in Caller caller, string text, TestFlag flag) => Diary.Add($"hail by {caller.Client} {text} {flag}");

    /// <summary>
    /// Adds the Hull of this moment, which shows whether a value set before the call had arrived by
    /// then.
    /// </summary>
    void OnVolleyClientRpc(ulong target, float dealt, int hits, string? style) =>
        Diary.Add($"volley {target} {dealt} {hits} {style ?? "none"} with hull {Hull}");

    void OnNoticeClientRpc(string text, bool isGood) => Diary.Add($"notice {text} {isGood}");

    void OnLogbookClientRpc(ReadOnlySpan<byte> page) => Diary.Add($"page of {page.Length}");
}
