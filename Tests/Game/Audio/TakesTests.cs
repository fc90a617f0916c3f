/*
 * Registers one, two or four clips for the same sound and draws 200 times from Takes, to see that
 * all get played and none follows itself.
 */
using Harrowdeep.Audio;

namespace Harrowdeep.Tests.Game.Audio;

[Collection("Engine")]
public sealed class TakesTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    public void No_recording_sounds_twice_in_a_row_and_each_has_its_turn(int count)
    {
        string[] names = [.. Enumerable.Range(1, count).Select(static i => i == 1 ? "Audio/Knock" : $"Audio/Knock_{i}")];
        foreach (var name in names)
            BuiltIn.Add(name, new AudioClip(name, new float[10], 48000));
        var takes = new Takes("Knock");
        var heard = Enumerable.Range(0, 200).Select(_ => takes.Next()!.Name).ToArray();
        foreach (var name in names)
            BuiltIn.Remove(name);
        Assert.Equal(names, heard.Distinct().Order());
        // A single clip has to repeat. Otherwise each draw is paired with the next one, 199 pairs
        // in all.
        if (count > 1)
            Assert.DoesNotContain(heard.Zip(heard[1..]), static pair => pair.First == pair.Second);
        // With its clips removed, a name gives null instead of a clip.
        Assert.Null(new Takes("Knock").Next());
    }
}
