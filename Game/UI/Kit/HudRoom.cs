namespace Harrowdeep.UI;

/// What stands on the sea's screen. Who comes later in this list makes room for all before.
public enum HudPart
{
    Bars,
    Thumbs,
    Chart,
    Admin,
    Orders,
    ShipNames,
    Target,
    Chat,
    Events,
    Attackers,
    Quests,
    Feed,
    Countdown,
    Notices,
    BonusMap,
    Banner,
    OpenMenu,
    Invitation,
}

/// Knows who stands where on the sea's screen: whatever has a place takes it here, and asks how much room the others leave.
/// In units of the HUD, from the screen's lower left corner.
public static class HudRoom
{
    const float Gap = 10;

    sealed record Place(HudPart Part, Rect Rect)
    {
        public Vector2 Low,
            High;
    }

    static readonly List<Place> places = [];
    static long measuredAt = -1;

    public static void Take(HudPart part, Rect rect)
    {
        places.RemoveAll(static place => !place.Rect);
        places.Add(new(part, rect));
        measuredAt = -1;
    }

    /// Its lower left and its upper right corner.
    public static (Vector2 Low, Vector2 High) BoxOf(Rect rect) =>
        rect.NearestCanvas.OrNull() is { } canvas
            ? (canvas.FromScreen(rect.ToScreen(rect.LowerLeft)), canvas.FromScreen(rect.ToScreen(rect.UpperRight)))
            : default;

    public static bool IsFree(HudPart asking, Vector2 low, Vector2 high)
    {
        Measure();
        foreach (var place in places)
            if (Stands(place, asking) && place.Low.X < high.X && place.High.X > low.X && place.Low.Y < high.Y && place.High.Y > low.Y)
                return false;
        return true;
    }

    /// How far it is free from x to the left and to the right, everywhere between two heights.
    public static (float Left, float Right) Across(HudPart asking, float x, float low, float high) => Free(asking, 0, x, low, high);

    /// How far it is free from y down and up, everywhere between two edges.
    public static (float Floor, float Ceiling) Along(HudPart asking, float y, float left, float right) => Free(asking, 1, y, left, right);

    /// Where a strip between two heights is nearest to the middle of the screen: how far its own middle is from there, and how wide it can be.
    public static (float X, float Width) Middle(HudPart asking, float width, float low, float high)
    {
        var middle = HudCanvas.Whole.X / 2;
        var (left, right) = Across(asking, middle, low, high);
        width = Math.Min(width, right - left);
        return (Math.Max(left + width / 2, Math.Min(middle, right - width / 2)) - middle, width);
    }

    /// Puts something of that width there; smaller, where it finds too little room.
    public static void Centre(HudPart asking, Rect rect, float width, float low, float high)
    {
        var (x, room) = Middle(asking, width, low, high);
        rect.Position = rect.Position with { X = x };
        rect.Scale = new(room / Math.Max(width, 1));
    }

    static (float, float) Free(HudPart asking, int way, float from, float low, float high)
    {
        Measure();
        var (near, far, side) = (0f, HudCanvas.Whole[way], 1 - way);
        foreach (var place in places)
        {
            if (!Stands(place, asking) || place.Low[side] >= high || place.High[side] <= low)
                continue;
            if (place.Low[way] + place.High[way] < 2 * from)
                near = Math.Max(near, place.High[way] + Gap);
            else
                far = Math.Min(far, place.Low[way] - Gap);
        }
        return (near, far);
    }

    static bool Stands(Place place, HudPart asking) => place.Part < asking && place.High.X > place.Low.X;

    /// Once a frame at most, when somebody asks.
    static void Measure()
    {
        if (measuredAt == Clock.Frame)
            return;
        measuredAt = Clock.Frame;
        foreach (var place in places)
        {
            (place.Low, place.High) = place.Rect && place.Rect.Object.IsActive ? BoxOf(place.Rect) : default;
        }
    }
}
