namespace Harrowdeep.UI;

/// The look and sound of the front end, which the whole game's windows share. Fonts and clips are named by their paths.
public sealed class LoginArtConfig
{
    public string oceanMaterial = "",
        skyboxMaterial = "";
    public string[] contentShips = ["KeyArt/KA_Visual_elite_1", "KeyArt/KA_Visual_elite_10", "KeyArt/KA_Visual_elite_2"];
    public Colour sunColor = new(1, 0.62f, 0.36f);
    public float sunIntensity = 1.35f;
    public Colour fogColor = new(0.93f, 0.64f, 0.5f);
    public Colour horizonTint = new(0.3f, 0.36f, 0.5f, 0.75f);
    public string headingFont = "",
        bodyFont = "",
        bodyItalicFont = "";
    public string music = "",
        successSting = "";
    public float musicVolume = 0.55f;

    public static LoginArtConfig? Load() => Json.Read<LoginArtConfig>(GameRes.Load<TextAsset>("Login/LoginArtConfig")?.Text);
}
