namespace Harrowdeep.Engine;

/// A place in the atlas, and where its picture lies seen from the point it was drawn at.
readonly record struct Patch(int U, int V, int Width, int Height, int X = 0, int Y = 0);
