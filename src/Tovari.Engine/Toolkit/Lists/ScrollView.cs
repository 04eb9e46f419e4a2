using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Scrolls the contents of the clipped panel on its object: the panel moves in one direction and its clip rectangle in the other, so that the visible
/// area stays in place on the screen.
/// </summary>
public class ScrollView : Scrollable
{
    public Panel Panel => SceneObject.GetComponent<Panel>() ?? throw new InvalidOperationException($"{Name} has no panel to scroll");

    public override (Vector2 Min, Vector2 Max) View => (Panel.Min, Panel.Max);

    protected internal override Transform Frame => Transform;

    protected override float UnitsPerPixel
    {
        get
        {
            var camera = Panel.Root?.Camera ?? Camera.Main;
            return camera == null ? 1 : 2 * camera.Size / Math.Max(camera.PixelArea.Height, 1) / Transform.WorldScale.Y;
        }
    }

    protected override (Vector2 Min, Vector2 Max)? MeasureContents()
    {
        (Vector2 Min, Vector2 Max)? all = null;
        foreach (var child in Transform.Children)
        {
            if (child.SceneObject.ActiveSelf && Contents.Measure(child.SceneObject, Transform) is { } box)
                all = all is { } known ? (Vector2.Min(known.Min, box.Min), Vector2.Max(known.Max, box.Max)) : box;
        }
        return all;
    }

    protected override void MoveView(Vector2 distance)
    {
        Panel.ClipOffset += distance;
        Transform.LocalPosition -= new Vector3(distance, 0) * Transform.LocalScale;
    }
}
