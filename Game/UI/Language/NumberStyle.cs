/*
 * Builds one culture and makes it the default of the process, so that formatting without a named
 * culture, as in `Line`, groups thousands as `Full` does.
 */
using System.Globalization;

namespace Harrowdeep.UI;

/// How the whole program writes numbers: a space between thousands, a point before decimals.
public static class NumberStyle
{
    public static readonly CultureInfo Culture = MakeCulture();

    [StartUp(LoadType.Registration)]
    public static void Apply()
    {
        CultureInfo.DefaultThreadCurrentCulture = Culture;
        CultureInfo.CurrentCulture = Culture;
    }

    /// 1234567 gives "1 234 567".
    public static string Full(double value) => value.ToString("N0", Culture);

    /// <summary>
    /// Not left to the double overload, which can't hold every whole number above 2^53.
    /// </summary>
    public static string Full(long value) => value.ToString("N0", Culture);

    static CultureInfo MakeCulture()
    {
        // The invariant culture itself is read-only; its clone can be changed.
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        culture.NumberFormat.NumberGroupSeparator =
            culture.NumberFormat.CurrencyGroupSeparator =
            culture.NumberFormat.PercentGroupSeparator =
                " ";
        return CultureInfo.ReadOnly(culture);
    }
}
