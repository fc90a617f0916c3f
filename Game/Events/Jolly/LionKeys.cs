using System.Globalization;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Events.Jolly;

/// The sale of Lion Keys: on the holiday, and so many a day for each captain.
public static class LionKeys
{
    public const int PerDay = 50;

    static string Today => JollyCalendar.Today.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// Why he can't buy so many now, or null.
    public static string? Refusal(ProfileData buyer, int count)
    {
        if (!JollyRogerDay.Active)
            return "Lion Keys are sold on Jolly Roger Day only.";
        var left = Math.Max(0, PerDay - BoughtToday(buyer));
        return count <= left ? null : $"At most {PerDay} Lion Keys a day ({left} left).";
    }

    /// Once they are paid.
    public static void Count(ProfileData buyer, int count)
    {
        buyer.lionKeysBought = BoughtToday(buyer) + count;
        buyer.lionKeysDay = Today;
    }

    static int BoughtToday(ProfileData buyer) => buyer.lionKeysDay == Today ? buyer.lionKeysBought : 0;
}
