using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>An object that is drawn larger while it is selected. No class implements this interface at the moment.</summary>
public interface ISelectedScale
{
    float SelectedScale { get; }
}

/// <summary>
/// A widget that always reports its corners as if its object were selected. This needs an <see cref="ISelectedScale"/> on the object.
/// </summary>
public class VKUIWidget : Widget
{
    private ISelectedScale? selectable;
    private bool hasSearchedSelectable;

    public override void GetWorldCorners(Span<Vector3> corners)
    {
        if (!hasSearchedSelectable)
            (selectable, hasSearchedSelectable) = (SceneObject.GetComponent<ISelectedScale>(), true);
        var scale = selectable == null ? 1 : selectable.SelectedScale / Transform.LocalScale.X;
        var (min, max, toWorld) = (Min * scale, Max * scale, Transform.LocalToWorld);
        corners[0] = Vector3.Transform(new Vector3(min, 0), toWorld);
        corners[1] = Vector3.Transform(new Vector3(min.X, max.Y, 0), toWorld);
        corners[2] = Vector3.Transform(new Vector3(max, 0), toWorld);
        corners[3] = Vector3.Transform(new Vector3(max.X, min.Y, 0), toWorld);
    }
}
