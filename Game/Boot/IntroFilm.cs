namespace Harrowdeep.Boot;

/// Pictures of an installation's own for the opening: the file "intro.json" with its pictures in the shipped folder "Intro".
sealed record IntroFilm(IntroShot[] Shots, Texture? Title)
{
    sealed class Sheet
    {
        public Row[] shots = [];
        public string title = "";
    }

    sealed class Row
    {
        public string file = "",
            line = "";
        public float panX,
            panY;
    }

    static string Folder => Path.Combine(Folders.Data, "Intro");

    /// All or nothing: null when the file or one of its pictures is missing or damaged. A missing title alone is no harm.
    public static Task<IntroFilm?> Read() =>
        Task.Run(static () =>
        {
            var file = Path.Combine(Folder, "intro.json");
            try
            {
                if (!File.Exists(file) || !Json.TryRead<Sheet>(File.ReadAllText(file), out var sheet))
                    return null;
                if (sheet!.shots is not { Length: > 0 })
                    return null;
                var shots = Array.ConvertAll(sheet.shots, static row => new IntroShot(
                    row.file,
                    row.line ?? "",
                    new(row.panX, row.panY),
                    Picture(row.file)
                ));
                return shots.Any(static shot => !shot.Picture) ? null : new IntroFilm(shots, Picture(sheet.title));
            }
            catch (IOException)
            {
                return null;
            }
            catch (UnauthorizedAccessException)
            {
                return null;
            }
        });

    /// Unpacked here, away from the frames.
    static Texture? Picture(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        try
        {
            var picture = Texture.FromPng(name, File.ReadAllBytes(Path.Combine(Folder, Path.GetFileName(name))));
            picture.Unpack();
            return picture;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
