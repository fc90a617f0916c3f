/*
 * Compares the credits table with the packages that the build and the content project name, then
 * checks the licence texts beside the built game. It reads out/game in the repository, so the game
 * must have been built first, or reading its files throws.
 */
using System.Text.Json;
using Harrowdeep.Tests.Sea;

namespace Harrowdeep.Tests.Content;

/// Whoever gets the game gets the notices of all that is in it.
public class CreditsTests
{
    static readonly string credits = PathOf("CREDITS.md"),
        licences = PathOf("out/game/Licences");

    static string PathOf(string path) => Path.Combine(SeaProcess.Repository, path);

    [Fact]
    public void Every_package_that_ships_has_its_row()
    {
        // Takes the first cell of each table row and splits it into names: "| Foo, Bar (Baz) | MIT
        // |" yields Foo, Bar and Baz.
        var named = File.ReadLines(credits)
            .Where(static line => line.StartsWith("| "))
            .SelectMany(static row => row.Split('|')[1].Split(',', '(', ')', '[', ']'))
            .Select(static name => name.Trim())
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        var libraries = Names("out/game/Harrowdeep.deps.json", "libraries").Select(static name => name.Split('/')[0]);
        var works = Names("Content/package.json", "dependencies").Select(static name => name.Split('/')[^1].Replace('-', ' '));
        // The added dots make a row cover whole name parts: "Foo" covers "Foo.Bar" but not
        // "Foobar".
        Assert.DoesNotContain(libraries, name => !name.StartsWith("Harrowdeep") && !named.Any(n => $"{name}.".StartsWith($"{n}.")));
        Assert.DoesNotContain(works, name => !named.Contains(name));
    }

    [Fact]
    public void The_built_game_brings_the_list_and_the_texts_that_its_packages_bring()
    {
        Assert.Equal(File.ReadAllText(credits), File.ReadAllText(Path.Combine(licences, "CREDITS.md")));
        Assert.True(File.Exists(Path.Combine(licences, "Concentus/LICENSE")));
        foreach (var font in Names("Content/package.json", "dependencies").Where(static name => name.Contains("fonts")))
            Assert.Contains("SIL Open Font License", File.ReadAllText(Path.Combine(licences, font, "LICENSE_FONT")));
    }

    static List<string> Names(string file, string of)
    {
        using var document = JsonDocument.Parse(File.ReadAllText(PathOf(file)));
        return [.. document.RootElement.GetProperty(of).EnumerateObject().Select(static one => one.Name)];
    }
}
