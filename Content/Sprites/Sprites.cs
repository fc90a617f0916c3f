/*
 * Joins the table of wanted pictures with the code that paints them. Read turns the table into
 * rows, and a row finds its painter by its key, which In builds from a folder and a name. The
 * build step paints every row that has a painter's name and adds the PNG to the output.
 */
using System.Text.RegularExpressions;

namespace Harrowdeep.Content;

/// The interface's pictures. sprites.txt lists every key with its size and use; here is who paints it.
static partial class Sprites
{
    public const string Table = "Content/Sprites/sprites.txt";

    /// A picture that the game asks for. Without a painter here it is rendered from a scene or a model.
    public sealed record Row(string Key, int Width, int Height, int Border, string Maker, string Use)
    {
        /// <summary>
        /// A maker in brackets is no painter, so such rows must be filtered out before Paint, which
        /// throws for a key without one.
        /// </summary>
        public bool IsPainted => !Maker.StartsWith('(');
        public bool IsModel => Maker == "(model)";

        /// <summary>
        /// The caller must dispose the painting.
        /// </summary>
        public Painting Paint()
        {
            var painting = new Painting(Width, Height, Border);
            painters.Value[Key](painting);
            return painting;
        }
    }

    /// <summary>
    /// Built once, at first use, even when several threads ask together. Keys must be unique across
    /// the groups, or ToDictionary throws. The slice [..1] files the first ammunition icon under
    /// Econ as well, so that array's order matters.
    /// </summary>
    static readonly Lazy<Dictionary<string, Action<Painting>>> painters = new(() =>
        new[]
        {
            In("HudV2/Bar/", AmmunitionIcons.All),
            In("HudV2/Bar/", ItemIcons.All),
            In("HudV2/Bar/", BuffIcons.All),
            In("HudV2/Bar/", CommandIcons.All),
            In("HudV2/Econ/", GunIcons.All),
            In("HudV2/Econ/", FittingIcons.All),
            In("HudV2/Econ/", AmmunitionIcons.All[..1]),
            In("HudV2/Ranks/", Medals.All),
            In("HudV2/Crew/", CrewPortraits.All),
            In("HudV3/", CrewPortraits.Ashore),
            In("HudV3/", MenuIcons.All),
            In("HudV3/", MenuIcons.Events),
            In("HudV3/Mobile/", MenuIcons.Touch),
            In("", Frames.All),
            In("", Backdrops.All),
            In("", Ornaments.All),
            In("", Lights.All),
            In("", Heraldry.All),
        }
            .SelectMany(group => group)
            .ToDictionary(p => p.Key, p => p.Value)
    );

    public static IEnumerable<string> Painted => painters.Value.Keys;

    /// <summary>
    /// Reads the file anew on each call. Cells are parted by two or more spaces, so a use may hold
    /// single ones; "64x32" becomes width 64 and height 32.
    /// </summary>
    public static Row[] Read() =>
        [
            .. File.ReadLines(Repository.PathOf(Table))
                .Where(line => line.Length > 0 && line[0] != '#')
                .Select(line => Gap().Split(line))
                .Select(cell => (cell, Size: cell[1].Split('x')))
                .Select(r => new Row(r.cell[0], int.Parse(r.Size[0]), int.Parse(r.Size[1]), int.Parse(r.cell[2]), r.cell[3], r.cell[4])),
        ];

    /// <summary>
    /// Step.All finds this method by its mark. Painters run in parallel, so they must not share
    /// changing state.
    /// </summary>
    [Step("sprites", Table, Outlines.Package, Painting.Letters)]
    static void Make(Output output) => Parallel.ForEach(Read().Where(row => row.IsPainted), row =>
        {
            using var painting = row.Paint();
            output.Add(row.Key, "texture", painting.Png());
        });

    static IEnumerable<KeyValuePair<string, Action<Painting>>> In(string folder, (string Name, Action<Painting> Paint)[] pictures) =>
        pictures.Select(p => KeyValuePair.Create(folder + p.Name, p.Paint));

    [GeneratedRegex(" {2,}")]
    private static partial Regex Gap();
}
