using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Moves the picture of an element along the camera's up vector. The distance depends on the size of the element's ground, so that
/// pictures of all sizes are sorted correctly by depth.
/// </summary>
public abstract class DepthMapElementComponent : UpdatableMonoBehaviour
{
    /// <summary>From the origin of an element's view to the centre of the element, along the camera's up vector.</summary>
    private const float MiddleLift = 2.437f;

    /// <summary>The object that contains the picture; null for the component's own object.</summary>
    [TemplateField] protected SceneObject? depthObject;

    public Transform DepthTransform => depthObject?.Transform ?? Transform;

    public Transform TransCache => Transform;

    public void InitializeMapElementConstant(MapElement mapElement) => UpdateMapElementPosition(mapElement);

    public void UpdateMapElementPosition(MapElement mapElement)
    {
        Lift(DepthTransform, Transform, GetLift(mapElement));
    }

    /// <summary>Places a picture above its parent, or above the component's parent if it has none.</summary>
    internal static void Lift(Transform picture, Transform own, float lift)
    {
        if (GameEnvironment.GetMainCameraTransform() is { } camera && (picture.Parent ?? own.Parent) is { } below)
            picture.Position = below.Position + camera.Up * lift;
    }

    /// <summary>Returns how far the picture is moved up, in world units.</summary>
    internal static float GetLift(MapElement mapElement, bool isSmall = true)
    {
        var lift = (mapElement.Height + 7) * 3.19f / 6;
        return (isSmall && (mapElement.Width, mapElement.Height) == (2, 2) ? lift * 1.76f : lift) - 1.5f;
    }

    /// <summary>Returns the distance from the lifted picture to the centre of the element's ground, along the camera's up vector.</summary>
    internal static float GetOffsetToCenter(MapElement mapElement) => MiddleLift - GetLift(mapElement);
}

/// <summary>Moves any picture in the same way, except that a camp gets no extra lift for its small size.</summary>
public class DepthComponent : Component
{
    public void InitializeMapElementConstant(MapElement mapElement, SceneObject? depthObject) => UpdateMapElementPosition(mapElement, depthObject);

    public void UpdateMapElementPosition(MapElement mapElement, SceneObject? depthObject)
        => DepthMapElementComponent.Lift(
            (depthObject ?? SceneObject).Transform, Transform, DepthMapElementComponent.GetLift(mapElement, mapElement.MapType != MapType.HQ));
}
