/*
 * Lays out the Sound page, where each switch and slider is bound to one value in GameSettings by a
 * getter and a setter. Volumes are shares from 0 to 1 and are stored unrounded; only Percent
 * rounds, for the text beside the slider.
 */
using Harrowdeep.UI.Login;
using static Harrowdeep.UI.Settings.SettingsParts;

namespace Harrowdeep.UI.Settings;

/// The page of what is heard.
public sealed partial class SettingsWindow
{
    void BuildSound(SettingsSheet at)
    {
        at.Heading("Sound settings");
        // csharpier-ignore-start
        at.Check("Effects on / off", () => GameSettings.EffectsOn, on => GameSettings.EffectsOn = on);
        at.Check("Music on / off",   () => GameSettings.MusicOn,   on => GameSettings.MusicOn = on);
        at.Skip(14);
        at.Slider("Effects volume",  0, 1, () => GameSettings.EffectsVolume,  v => GameSettings.EffectsVolume = v,  Percent);
        at.Slider("Music volume",    0, 1, () => GameSettings.MusicVolume,    v => GameSettings.MusicVolume = v,    Percent);
        // csharpier-ignore-end
        at.Skip(10);
        at.Heading("Mix");
        // The last argument ties this slider to the effects switch, as ambience is counted as a
        // share of the effects volume.
        at.Slider(
            "Ambience volume",
            0,
            1,
            () => GameSettings.AmbienceVolume,
            v => GameSettings.AmbienceVolume = v,
            Percent,
            () => GameSettings.EffectsOn
        );
        at.Note("Sea, wind, fog bells and birds, as a share of the effects volume.", LoginChrome.Italic, 19, Paper, 24, below: 4);
        at.Skip(30);
        at.Check("Mute while the game is in the background", () => GameSettings.MuteInBackground, on => GameSettings.MuteInBackground = on);
    }

    /// <summary>
    /// The Graphics page uses this too, with shares above 1: an interface scale of 1.35 gives "135
    /// %".
    /// </summary>
    static string Percent(float share) => $"{share * 100:0} %";
}
