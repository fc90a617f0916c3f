namespace Harrowdeep.UI.Admin;

/// A button in a row of the admin's window, and the command that it sends to the sea server. Some ask first whether one is sure.
readonly record struct AdminOrder(string Caption, string Command, bool Asks = false, bool Ends = false)
{
    /// Takes something from the sea.
    public static AdminOrder Ending(string caption, string command) => new(caption, command, Asks: true, Ends: true);
}
