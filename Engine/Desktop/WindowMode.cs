namespace Harrowdeep.Engine;

public enum WindowMode
{
    Windowed,

    /// The whole display at its own size, as a window without borders.
    Borderless,

    /// The display switched to the wanted size, for this program alone.
    Exclusive,
}
