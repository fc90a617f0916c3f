namespace Harrowdeep.Engine;

/// A part of a picture, in its pixels from the top left.
public readonly record struct PixelArea(float Left, float Top, float Width, float Height);
