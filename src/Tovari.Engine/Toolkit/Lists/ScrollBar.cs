using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Shows by a thumb on the widget of its object which part of a list is seen, and with a collider there moves the list.
/// The thumb hides while all is seen.
/// </summary>
public class ScrollBar : Component, IDragTaker
{
    private const float LeastThumb = 24;

    /// <summary>From the thumb's middle to where the finger took it.</summary>
    private Vector2 hold;

    public Scrollable? List { get; set; }

    public Widget? Thumb { get; set; }

    private Widget? Groove => SceneObject.GetComponent<Widget>();

    bool IDragTaker.TakesDrags => List is { TakesDrags: true } && Thumb.Exists() && Groove != null;

    void IDragTaker.OnGrab()
    {
        hold = Vector2.Zero;
        if (Thumb.Exists())
        {
            var place = InterfaceTouch.Current.PlaceOn(Thumb.Transform);
            if (Vector2.Clamp(place, Thumb.Min, Thumb.Max) == place)
                hold = place;
        }
        Follow();
    }

    void IDragTaker.OnDrag(Vector2 pixels) => Follow();

    void IDragTaker.OnLetGo()
    {
    }

    /// <summary>The contents may have changed as well as the place.</summary>
    protected override void OnLateUpdate()
    {
        if (!List.Exists() || !Thumb.Exists() || Groove is not { } groove)
            return;
        var share = List.ShownShare;
        Thumb.Enabled = share < 1;
        var (start, way) = Travel(List, Thumb, groove, share);
        Thumb.Pivot = Pivot.Center;
        Thumb.Transform.Position = groove.Transform.TransformPoint(new Vector3(start + way * List.Position, 0));
    }

    /// <summary>Keeps the thumb under the finger; one that touched the groove beside it brings its middle there.</summary>
    private void Follow()
    {
        if (!List.Exists() || !Thumb.Exists() || Groove is not { } groove)
            return;
        var (start, way) = Travel(List, Thumb, groove, List.ShownShare);
        var gone = InterfaceTouch.Current.PlaceOn(groove.Transform) - hold - start;
        if (way != Vector2.Zero)
            List.Position = Math.Clamp(Vector2.Dot(gone, way) / way.LengthSquared(), 0, 1);
    }

    /// <summary>Gives the thumb its length; from where its middle goes, and how far.</summary>
    private static (Vector2 Start, Vector2 Way) Travel(Scrollable list, Widget thumb, Widget groove, float share)
    {
        var (min, max) = (groove.Min, groove.Max);
        var middle = (min + max) / 2;
        if (list.IsUpright)
        {
            var height = thumb.Height = Math.Max((max.Y - min.Y) * share, LeastThumb);
            return (new Vector2(middle.X, max.Y - height / 2), new Vector2(0, min.Y - max.Y + height));
        }
        var width = thumb.Width = Math.Max((max.X - min.X) * share, LeastThumb);
        return (new Vector2(min.X + width / 2, middle.Y), new Vector2(max.X - min.X - width, 0));
    }
}
