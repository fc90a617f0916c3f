namespace Harrowdeep;

/// The scenes by the names that `Content/Scenes` gives them.
public static class GameScenes
{
    public const string FrontEnd = "FrontEnd",
        Ocean = "Ocean";
}
