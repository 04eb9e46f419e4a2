using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A bar that reports changes of its value, such as a volume. With a collider on its object, the player can set the value by touch.
/// </summary>
public class Slider : ProgressBar, IDragHandler
{
    private readonly HandlerList<float> changed = new();

    /// <summary>Raised with the new value after the bar was updated. Not raised for equal values.</summary>
    public event Action<float> Changed
    {
        add => changed.Add(value);
        remove => changed.Remove(value);
    }

    bool IDragHandler.AcceptsDrags => Bar.Exists() && SceneObject.GetComponent<BoxCollider>() != null;

    void IDragHandler.OnGrab() => SetValueFromFinger();

    void IDragHandler.OnDrag(Vector2 pixels) => SetValueFromFinger();

    void IDragHandler.OnRelease()
    {
    }

    protected override void OnChanged() => changed.Raise(Value);

    private void SetValueFromFinger()
    {
        if (!Bar.Exists())
            return;
        var share = (InterfaceTouch.Current.GetPositionOn(Bar.Transform) - Bar.Min) / (Bar.Max - Bar.Min);
        Value = Bar.FillSide switch
        {
            SpriteFill.FromRight => 1 - share.X,
            SpriteFill.FromBottom => share.Y,
            SpriteFill.FromTop => 1 - share.Y,
            _ => share.X,
        };
    }
}
