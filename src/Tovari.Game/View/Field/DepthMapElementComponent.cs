using Tovari.Engine;

namespace Tovari;

/// <summary>Moves the picture of an element along the camera's up vector. The distance depends on the size of the element's ground.</summary>
public abstract class DepthMapElementComponent : UpdatableMonoBehaviour
{
    /// <summary>Distance from the origin of an element's view to the element's centre, along the camera's up vector, in world units.</summary>
    private const float CenterHeight = 2.437f;

    /// <summary>The object that contains the picture; null if the component's own object contains it.</summary>
    [TemplateField] protected SceneObject? depthObject;

    public Transform DepthTransform => depthObject?.Transform ?? Transform;

    public Transform TransCache => Transform;

    public void InitializeMapElementConstant(MapElement mapElement) => UpdateMapElementPosition(mapElement);

    public void UpdateMapElementPosition(MapElement mapElement)
    {
        RaisePicture(DepthTransform, Transform, GetLift(mapElement));
    }

    /// <summary>Places the picture above its parent, or above the parent of the component if the picture has none.</summary>
    internal static void RaisePicture(Transform picture, Transform component, float lift)
    {
        if (GameEnvironment.GetMainCameraTransform() is { } camera && (picture.Parent ?? component.Parent) is { } parent)
            picture.Position = parent.Position + camera.Up * lift;
    }

    /// <summary>Returns how far the picture of the element is moved up, in world units.</summary>
    internal static float GetLift(MapElement mapElement, bool addsHeightIfSmall = true)
    {
        var lift = (mapElement.Height + 7) * 3.19f / 6;
        return (addsHeightIfSmall && (mapElement.Width, mapElement.Height) == (2, 2) ? lift * 1.76f : lift) - 1.5f;
    }

    /// <summary>
    /// Returns the offset from the raised picture to the centre of the element's ground, along the camera's up vector, in world units.
    /// </summary>
    internal static float GetOffsetToCenter(MapElement mapElement) => CenterHeight - GetLift(mapElement);
}

/// <summary>
/// Raises any picture as <see cref="DepthMapElementComponent"/> does, except that headquarters don't get the additional height for 2×2 elements.
/// </summary>
public class DepthComponent : Component
{
    public void InitializeMapElementConstant(MapElement mapElement, SceneObject? depthObject) => UpdateMapElementPosition(mapElement, depthObject);

    public void UpdateMapElementPosition(MapElement mapElement, SceneObject? depthObject)
        => DepthMapElementComponent.RaisePicture(
            (depthObject ?? SceneObject).Transform, Transform, DepthMapElementComponent.GetLift(mapElement, mapElement.MapType != MapType.HQ));
}
