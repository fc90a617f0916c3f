namespace Harrowdeep.Audio;

/// Several recordings of one thing. The same one never sounds twice in a row: that is what the ear catches.
public sealed class Takes
{
    readonly AudioClip[] clips;
    int last;

    /// "Audio/Name", "Audio/Name_2", "Audio/Name_3" and so on, as many as there are.
    public Takes(string name)
    {
        var found = new List<AudioClip>();
        for (var path = "Audio/" + name; GameRes.Load<AudioClip>(path) is { } clip; path = $"Audio/{name}_{found.Count + 1}")
            found.Add(clip);
        clips = [.. found];
        // The first stroke shall not wait for them.
        Guard.Watch(
            Task.Run(() =>
            {
                foreach (var clip in clips)
                    clip.Prepare();
            }),
            $"Preparing {name}"
        );
    }

    /// Null where none was shipped.
    public AudioClip? Next()
    {
        if (clips.Length > 1)
            last = (last + 1 + Random.Shared.Next(clips.Length - 1)) % clips.Length;
        return clips.Length == 0 ? null : clips[last];
    }
}
