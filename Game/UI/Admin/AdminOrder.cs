namespace Harrowdeep.UI.Admin;

/// A button in a row of the admin's window, and the line it sends to the sea server. Some ask first whether one is sure.
readonly record struct AdminOrder(string Caption, string Line, bool Asks = false);
