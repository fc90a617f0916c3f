namespace Harrowdeep.Engine;

/// How a text is to be set.
readonly record struct TextStyle(Font Font, float Size, float LineSpacing, bool IsRich, bool IsBold, bool IsSlanted);
