using Harrowdeep.Events.Crusade;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

/// The Crimson Crusade, Jolly Roger Day, and the designs that they give.
public class SpecialEvents
{
    static readonly string[] hd = ["--setting", "displayW=1280", "--setting", "displayH=720"];

    [Fact]
    public void A_crusader_is_found_fought_and_pays_whoever_sinks_her()
    {
        using var waters = new Waters();
        waters.Gunner("Anna", level: QuestCatalog.MaxLevel).Plays("--crusade-test", hd).Passes(within: 330);
    }

    [Fact]
    public void Jolly_Roger_Day_is_played_from_its_first_card_to_its_end()
    {
        using var waters = new Waters();
        waters.Gunner("Anna", level: QuestCatalog.MaxLevel).Plays("--jolly-test", hd).Passes(within: 330);
    }

    [Fact(Explicit = true)]
    public void Eight_designs_lie_side_by_side()
    {
        using var waters = new Waters();
        waters.Captain("Anna", outfit: static her => her.Lies(new(0, 0, 120))).Plays("--design-lineup").Shows(pictures: 2, within: 200);
        Assert.Equal(8, File.ReadLines(Path.Combine(waters.Folder, "Anna/lineup.json")).Count(static line => line.Contains("\"scale\"")));
    }

    [Fact(Explicit = true)]
    public void Only_her_owner_is_photographed_with_the_crusader()
    {
        using var waters = new Waters();
        Assert.Equal(
            "ok " + CrimsonCrusade.DesignId,
            Photograph(waters.Captain("Anna", outfit: static her => her.designs = [CrimsonCrusade.DesignId]), "Anna")
        );
        Assert.Equal("ok elite_1", Photograph(waters.Captain("Bert"), "Bert"));

        string Photograph(Sailor captain, string name)
        {
            captain.Plays($"--design-shot {CrimsonCrusade.DesignId}", hd).Shows(pictures: 4, within: 200);
            return File.ReadAllText(Path.Combine(waters.Folder, name, "design_shot.txt"));
        }
    }
}
