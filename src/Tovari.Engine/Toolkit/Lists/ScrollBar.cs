using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A scroll bar: the widget on this object is the track, and a thumb on it shows which part of a list is visible. The thumb is hidden while
/// everything is visible. If the object has a collider, the player can scroll the list with the bar.
/// </summary>
public class ScrollBar : Component, IDragHandler
{
    private const float MinThumbLength = 24;

    /// <summary>Where the finger grabbed the thumb, relative to the thumb's middle.</summary>
    private Vector2 grabOffset;

    public Scrollable? List { get; set; }

    public Widget? Thumb { get; set; }

    private Widget? Track => SceneObject.GetComponent<Widget>();

    bool IDragHandler.AcceptsDrags => List is { AcceptsDrags: true } && Thumb.Exists() && Track != null;

    void IDragHandler.OnGrab()
    {
        grabOffset = Vector2.Zero;
        if (Thumb.Exists())
        {
            var place = InterfaceTouch.Current.GetPositionOn(Thumb.Transform);
            if (Vector2.Clamp(place, Thumb.Min, Thumb.Max) == place)
                grabOffset = place;
        }
        MoveThumbToFinger();
    }

    void IDragHandler.OnDrag(Vector2 pixels) => MoveThumbToFinger();

    void IDragHandler.OnRelease()
    {
    }

    /// <summary>Updates the thumb in every frame, because both the position and the contents of the list may have changed.</summary>
    protected override void OnLateUpdate()
    {
        if (!List.Exists() || !Thumb.Exists() || Track is not { } track)
            return;
        var share = List.VisibleShare;
        Thumb.Enabled = share < 1;
        var (start, travel) = ResizeThumb(List, Thumb, track, share);
        Thumb.Pivot = Pivot.Center;
        Thumb.Transform.Position = track.Transform.LocalToWorldPoint(new Vector3(start + travel * List.Position, 0));
    }

    /// <summary>Keeps the thumb under the finger. If the finger touched the track beside the thumb, the thumb's middle moves there.</summary>
    private void MoveThumbToFinger()
    {
        if (!List.Exists() || !Thumb.Exists() || Track is not { } track)
            return;
        var (start, travel) = ResizeThumb(List, Thumb, track, List.VisibleShare);
        var distance = InterfaceTouch.Current.GetPositionOn(track.Transform) - grabOffset - start;
        if (travel != Vector2.Zero)
            List.Position = Math.Clamp(Vector2.Dot(distance, travel) / travel.LengthSquared(), 0, 1);
    }

    /// <summary>Sets the thumb's length. Returns where the thumb's middle is at the start of the list, and how far it moves until the end.</summary>
    private static (Vector2 Start, Vector2 Travel) ResizeThumb(Scrollable list, Widget thumb, Widget track, float share)
    {
        var (min, max) = (track.Min, track.Max);
        var middle = (min + max) / 2;
        if (list.IsVertical)
        {
            var height = thumb.Height = Math.Max((max.Y - min.Y) * share, MinThumbLength);
            return (new Vector2(middle.X, max.Y - height / 2), new Vector2(0, min.Y - max.Y + height));
        }
        var width = thumb.Width = Math.Max((max.X - min.X) * share, MinThumbLength);
        return (new Vector2(min.X + width / 2, middle.Y), new Vector2(max.X - min.X - width, 0));
    }
}
