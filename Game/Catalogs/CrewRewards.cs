namespace Harrowdeep.Catalogs;

/// Crew that is won: by the winners of world events and by those who wore an admiral down.
public static class CrewRewards
{
    public static readonly string[] Common =
    [
        "deck_hands_1",
        "powder_boys_1",
        "lookout_1",
        "sailmaker_1",
        "helmsman_1",
        "carpenter_1",
        "bosun_1",
    ];

    public static readonly string[] Veteran = ["crown_mercenary_1", "seasoned_buccaneer_1", "master_gunner_1"];

    public static float EventChance = 0.35f;
    public static int EventDays = 2;
    public static float AdmiralMinShare = 0.1f; // of the admiral's damage
    public static float AdmiralLongShare = 0.25f; // from here on the longer contract
    public static int AdmiralDays = 3;
    public static int AdmiralLongDays = 7;
}
