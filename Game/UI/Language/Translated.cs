namespace Harrowdeep.UI;

/// A text in the player's language, and how many of its letters are still English.
readonly record struct Translated(string Text, int Left);
