namespace Harrowdeep.Tools;

/// One page of the gallery. `[Order(n)]` gives it its place.
public abstract class GalleryPage
{
    public virtual string Name => GetType().Name;

    /// How fast its time runs; 0 holds a moment still.
    public virtual double Pace => 1;

    public abstract void Build(Stage stage);

    /// Steps that write figures into the capture's folder, or null.
    public virtual IEnumerator<Wait>? Measure(string folder) => null;

    /// Its figures matter, not its picture in every size.
    public virtual bool IsMeasure => false;
}
