namespace Harrowdeep.Content;

/// Where a picture is seen from. Flat ones see without perspective: the sun does, for its shadows.
readonly struct Eye
{
    readonly Vector3 right,
        up;
    readonly float scale;
    readonly bool isFlat,
        isMirrored;

    public readonly Vector3 Place,
        Ahead;
    public readonly int Width,
        Height;

    Eye(Vector3 place, Vector3 ahead, int width, int height, float scale, bool isFlat, bool isMirrored)
    {
        Place = place;
        Ahead = Vector3.Normalize(ahead);
        Width = width;
        Height = height;
        this.scale = scale;
        this.isFlat = isFlat;
        this.isMirrored = isMirrored;
        right = Vector3.Normalize(Vector3.Cross(MathF.Abs(Ahead.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY, Ahead));
        up = Vector3.Cross(Ahead, right);
    }

    /// The angle is the picture's height in degrees.
    public static Eye At(Vector3 place, Vector3 target, float angle, int width, int height) =>
        new(place, target - place, width, height, height / 2f / MathF.Tan(angle * MathF.PI / 360), isFlat: false, isMirrored: false);

    /// Along the sunlight, over a stretch of sea.
    public static Eye OfSun(Vector3 towardsSun, Vector3 middle, float half, int pixels) =>
        new(middle + towardsSun * half * 2, -towardsSun, pixels, pixels, pixels / 2f / half, isFlat: true, isMirrored: false);

    /// Sees what the water shows: the world upside down.
    public Eye Mirrored() => new(Place, Ahead, Width, Height, scale, isFlat, isMirrored: true);

    public Eye Larger(int times) => new(Place, Ahead, Width * times, Height * times, scale * times, isFlat, isMirrored);

    /// Pixels from the top left, and nearness: greater is nearer, 0 or less is out of sight.
    public Vector3 See(Vector3 point)
    {
        if (isMirrored)
            point.Y = -point.Y;
        var way = point - Place;
        var (x, y, far) = (Vector3.Dot(way, right) * scale, Vector3.Dot(way, up) * scale, Vector3.Dot(way, Ahead));
        if (isFlat)
            return new(Width / 2f + x, Height / 2f - y, 1e4f - far);
        return far < 0.3f ? default : new(Width / 2f + x / far, Height / 2f - y / far, 1 / far);
    }

    public Vector3 Ray(float x, float y) => Vector3.Normalize(Ahead * scale + right * (x - Width / 2f) - up * (y - Height / 2f));

    /// Metres that one pixel covers at a distance.
    public float PixelAt(float far) => far / scale;

    public bool IsFlat => isFlat;
}
