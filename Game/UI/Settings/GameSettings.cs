/*
 * The settings' getters go through B or F, which look first at the overrides from the command
 * line, then in the cache and last in the store, where the default beside the getter stands in for
 * a missing value. The setters write to the store by SetB or SetF and end in Save, which empties
 * the cache, calls Apply in the class's other part unless headless, and then raises Changed, so
 * that listeners read the new values. Whoever changes the store directly must call
 * ReloadFromStore, or the cached values stay in use.
 */
using System.Globalization;

namespace Harrowdeep.UI.Settings;

/// The player's settings: typed values with defaults, stored under "Harrowdeep.Set." and their short key.
/// Any write is saved at once and applied to window, picture and interface.
public static partial class GameSettings
{
    /// <summary>
    /// Stored values lie under this prefix and CloudSettings.Synced tests for the same text:
    /// changed here alone, it would leave the old values unread and the new ones unsynced.
    /// </summary>
    const string P = "Harrowdeep.Set.";

    /// <summary>
    /// A short key must be spelt alike in its list and in its property. DeclaredKeys knows only
    /// what these lists hold; displayW and displayH are in none of them.
    /// </summary>
    public static readonly string[] GeneralKeys = ["dmgNumbers", "tooltips", "hitDir", "quitOnLeave", "playIntro"];
    public static readonly string[] ControlKeys = ["dblAttack", "edgeScroll"];
    public static readonly string[] SoundKeys = ["sfxOn", "musicOn", "sfxVol", "musicVol", "ambVol", "muteBg"];

    // csharpier-ignore
    public static readonly string[] GraphicsKeys =
    [
        "minFx", "fpsLimitOn", "fpsLimit", "vsync", "uiScale", "renderScale", "smoothCam", "reflections", "hideOwnPlate", "hideOtherPlates",
        "hideOwnShip", "creatureAnim", "attackFx", "fog", "waterAnim", "trails", "birds", "ambient",
    ];

    /// All others are switches.
    static readonly string[] numbers = ["fpsLimit", "uiScale", "renderScale", "sfxVol", "musicVol", "ambVol"];

    /// <summary>
    /// By short key, with switches as 0 or 1. Reading fills it, defaults included; a write never
    /// updates an entry but empties the whole.
    /// </summary>
    static readonly Dictionary<string, float> cache = [];
    static Dictionary<string, float>? overrides;

    /// After every save and every reload.
    public static event Action? Changed;

    // General
    // csharpier-ignore-start
    public static bool ShowDamageNumbers { get => B("dmgNumbers", true);       set => SetB("dmgNumbers", value); }
    public static bool ShowTooltips      { get => B("tooltips", true);         set => SetB("tooltips", value); }
    public static bool ShowHitDirection  { get => B("hitDir", true);           set => SetB("hitDir", value); }
    public static bool QuitOnLeave       { get => B("quitOnLeave", false);     set => SetB("quitOnLeave", value); }
    public static bool PlayIntro         { get => B("playIntro", true);        set => SetB("playIntro", value); }

    // Controls
    public static bool DoubleClickAttack { get => B("dblAttack", true);        set => SetB("dblAttack", value); }
    public static bool EdgeScroll        { get => B("edgeScroll", false);      set => SetB("edgeScroll", value); }

    // Sound
    public static bool EffectsOn         { get => B("sfxOn", true);            set => SetB("sfxOn", value); }
    public static bool MusicOn           { get => B("musicOn", true);          set => SetB("musicOn", value); }
    public static float EffectsVolume    { get => F("sfxVol", 1);              set => SetF("sfxVol", value); }
    public static float MusicVolume      { get => F("musicVol", 1);            set => SetF("musicVol", value); }
    public static float AmbienceVolume   { get => F("ambVol", 1);              set => SetF("ambVol", value); }
    public static bool MuteInBackground  { get => B("muteBg", false);          set => SetB("muteBg", value); }

    // Graphics
    public static bool MinimalEffects    { get => B("minFx", false);           set => SetB("minFx", value); }
    public static bool FpsLimitOn        { get => B("fpsLimitOn", Phone);      set => SetB("fpsLimitOn", value); }
    /// <summary>
    /// The limits hold on reading only: a stored 500 stays in the store and is read as 360, and an
    /// override of 10 gives 30.
    /// </summary>
    public static int FpsLimit           { get => Math.Clamp((int)MathF.Round(F("fpsLimit", Phone ? 30 : 140)), 30, 360); set => SetF("fpsLimit", value); }
    public static bool VSync             { get => B("vsync", true);            set => SetB("vsync", value); }
    /// <summary>
    /// Zero or less means that the player chose no scale, and HudCanvas.UsualScale takes its place.
    /// Either way the result is held between 0.75 and 1.35, so a stored 2 gives 1.35.
    /// </summary>
    public static float UiScale          { get => Math.Clamp(F("uiScale", 0) is > 0 and var chosen ? chosen : HudCanvas.UsualScale, 0.75f, 1.35f); set => SetF("uiScale", value); }
    public static float RenderScale      { get => Math.Clamp(F("renderScale", Phone ? 0.7f : 1), 0.5f, 1); set => SetF("renderScale", value); }
    public static bool SmoothCamera      { get => B("smoothCam", true);        set => SetB("smoothCam", value); }
    public static bool Reflections       { get => B("reflections", !Phone);    set => SetB("reflections", value); }
    public static bool HideOwnPlate      { get => B("hideOwnPlate", false);    set => SetB("hideOwnPlate", value); }
    public static bool HideOtherPlates   { get => B("hideOtherPlates", false); set => SetB("hideOtherPlates", value); }
    public static bool HideOwnShip       { get => B("hideOwnShip", false);     set => SetB("hideOwnShip", value); }
    public static bool CreatureAnimation { get => B("creatureAnim", true);     set => SetB("creatureAnim", value); }
    public static bool AttackEffects     { get => B("attackFx", true);         set => SetB("attackFx", value); }
    public static bool FogOfWar          { get => B("fog", true);              set => SetB("fog", value); }
    public static bool AnimatedWater     { get => B("waterAnim", true);        set => SetB("waterAnim", value); }
    public static bool ShipTrails        { get => B("trails", true);           set => SetB("trails", value); }
    public static bool Birds             { get => B("birds", true);            set => SetB("birds", value); }
    public static bool AmbientEffects    { get => B("ambient", true);          set => SetB("ambient", value); }
    // csharpier-ignore-end

    /// The window's size; 0 is the display's own.
    public static int DisplayW
    {
        get => (int)MathF.Round(F("displayW", 0));
        // Each of the two setters runs a whole Save, so SetDisplay raises Changed for the width,
        // then for the height, before it resizes the window.
        private set => SetF("displayW", value);
    }
    public static int DisplayH
    {
        get => (int)MathF.Round(F("displayH", 0));
        private set => SetF("displayH", value);
    }

    /// A phone or tablet, which gets lighter defaults.
    public static bool Phone { get; internal set; } = OperatingSystem.IsAndroid() || OperatingSystem.IsIOS();

    // What sounds multiply their own volume by.
    public static float EffectsGain => EffectsOn ? Math.Clamp(EffectsVolume, 0, 1) : 0;
    public static float MusicGain => MusicOn ? Math.Clamp(MusicVolume, 0, 1) : 0;
    /// <summary>
    /// Ambience hangs on the effects: with both volumes at 0.5 it gets 0.25, and with effects
    /// switched off it is silent whatever its own volume.
    /// </summary>
    public static float AmbienceGain => EffectsGain * Math.Clamp(AmbienceVolume, 0, 1);

    /// The full keys with the letter of their kind.
    public static IEnumerable<(string Key, char Type)> DeclaredKeys() =>
        from key in GeneralKeys.Concat(ControlKeys).Concat(SoundKeys).Concat(GraphicsKeys)
        select (P + key, numbers.Contains(key) ? 'f' : 'i');

    /// Back to the defaults, for one page of the settings window.
    public static void ResetAll(string[] keys)
    {
        // Keys are deleted, not overwritten, so that the getters fall back on defaults that may
        // depend on the device. One Save after the loop raises Changed once for the whole page.
        foreach (var key in keys)
            SettingsStore.DeleteKey(P + key);
        Save();
    }

    /// The stored values were changed from outside.
    public static void ReloadFromStore()
    {
        // The cache must go before Apply, which reads through the same getters and would put the
        // old values into effect again. Nothing is saved here: the caller has done that, as
        // CloudSettings does after taking over a fetched copy.
        cache.Clear();
        if (!App.Headless)
            Apply();
        Guard.Raise(Changed);
    }

    static bool B(string key, bool otherwise)
    {
        // An override wins over the cache and the store, and counts as on above 0.5. Setters still
        // store the player's choice, but it doesn't show during this run.
        if (Overridden(key, out var forced))
            return forced > 0.5f;
        // The default is cached like a stored value, so a later change of Phone shows only once
        // the cache is emptied.
        if (!cache.TryGetValue(key, out var value))
            cache[key] = value = SettingsStore.GetInt(P + key, otherwise ? 1 : 0);
        return value > 0.5f;
    }

    static float F(string key, float otherwise)
    {
        if (Overridden(key, out var forced))
            return forced;
        if (!cache.TryGetValue(key, out var value))
            cache[key] = value = SettingsStore.GetFloat(P + key, otherwise);
        return value;
    }

    static void SetB(string key, bool value)
    {
        // Switches are stored as whole numbers and the others as floats. DeclaredKeys must name
        // the same kind, so a new number also belongs in the numbers list.
        SettingsStore.SetInt(P + key, value ? 1 : 0);
        Save();
    }

    static void SetF(string key, float value)
    {
        SettingsStore.SetFloat(P + key, value);
        Save();
    }

    static void Save()
    {
        cache.Clear();
        SettingsStore.Save();
        if (!App.Headless)
            Apply();
        Guard.Raise(Changed);
    }

    /// `--setting uiScale=1.1` holds for this run, whatever is stored.
    static bool Overridden(string key, out float value) => (overrides ??= ReadOverrides()).TryGetValue(key, out value);

    static Dictionary<string, float> ReadOverrides()
    {
        var found = new Dictionary<string, float>();
        var arguments = CommandLine.All;
        // Stops one short of the end, because the value is the argument after the option: a last
        // "--setting" with nothing behind it is ignored.
        for (var i = 0; i + 1 < arguments.Count; i++)
        {
            if (arguments[i] != "--setting")
                continue;
            // "uiScale=1.1" becomes the short key uiScale with 1.1, read with a point whatever the
            // system's language. Switches need numbers too: "fog=0" works, "fog=false" is passed
            // over. If a key comes twice, the later one counts.
            var parts = arguments[i + 1].Split('=');
            if (parts.Length == 2 && float.TryParse(parts[1], NumberStyles.Float, CultureInfo.InvariantCulture, out var value))
                found[parts[0]] = value;
        }
        return found;
    }

    /// As after a fresh start, for tests that change arguments or folders.
    internal static void Forget()
    {
        cache.Clear();
        overrides = null;
    }
}
