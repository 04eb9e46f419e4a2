/*
 * Animates a widget's size through X and Y of the vector; the setter ignores Z.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>Changes width and height of the widget on the object.</summary>
public sealed class TweenSize : VectorTween
{
    public override Vector3 Value
    {
        // Without a widget, the size reads as zero and the setter does nothing.
        get => new(SceneObject.GetComponent<Widget>()?.Size ?? Vector2.Zero, 0);
        set
        {
            if (SceneObject.GetComponent<Widget>() is { } widget)
                widget.Size = new Vector2(value.X, value.Y);
        }
    }

    public static TweenSize Begin(SceneObject it, float seconds, Vector2 to) => Begin<TweenSize>(it, seconds, new Vector3(to, 0));
}
