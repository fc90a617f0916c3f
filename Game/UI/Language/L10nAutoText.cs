namespace Harrowdeep.UI;

/// Lets code put English on screen: every text is shown in the player's language, at once and also after a change of language,
/// because the English stays with the text. What players wrote is marked and left alone.
public static class L10nAutoText
{
    [StartUp(LoadType.AfterFirstScene)]
    static void Init()
    {
        if (App.Headless)
            return;
        L10n.Changed += Install;
        Install();
    }

    /// English needs no translator at all.
    static void Install()
    {
        Font.Language = L10n.Code;
        Label.Translator = L10n.Code == "en" ? null : PieceTranslator.Translate;
    }
}
