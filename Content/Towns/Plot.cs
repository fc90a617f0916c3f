namespace Harrowdeep.Content;

/// Where a house stands, half its width and depth, how high its walls are, and its turn in degrees (0 faces the sea).
readonly record struct Plot(float X, float Z, float Width, float Depth, float Height, float Turn = 0);
