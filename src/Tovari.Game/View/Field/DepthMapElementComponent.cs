using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Lifts the picture of an element along the camera's up, by an amount that goes with its ground plan: then pictures of all
/// sizes stand in the right order before each other.
/// </summary>
public abstract class DepthMapElementComponent : UpdatableMonoBehaviour
{
    /// <summary>From the point that elements hang from up to their middle, on the screen.</summary>
    private const float MiddleLift = 2.437f;

    /// <summary>Carries the picture. Without it the component's own object does.</summary>
    [TemplateField] protected SceneObject? depthObject;

    public Transform DepthTransform => depthObject?.Transform ?? Transform;

    public Transform TransCache => Transform;

    public void InitializeMapElementConstant(MapElement mapElement) => UpdateMapElementPosition(mapElement);

    public void UpdateMapElementPosition(MapElement mapElement)
    {
        Lift(DepthTransform, Transform, GetLift(mapElement));
    }

    /// <summary>Puts a picture above its parent, or that of the component without one.</summary>
    internal static void Lift(Transform picture, Transform own, float lift)
    {
        if (GameEnvironment.GetMainCameraTransform() is { } camera && (picture.Parent ?? own.Parent) is { } below)
            picture.Position = below.Position + camera.Up * lift;
    }

    /// <summary>In units of the world.</summary>
    internal static float GetLift(MapElement mapElement, bool isSmall = true)
    {
        var lift = (mapElement.Height + 7) * 3.19f / 6;
        return (isSmall && (mapElement.Width, mapElement.Height) == (2, 2) ? lift * 1.76f : lift) - 1.5f;
    }

    /// <summary>From where the lift leaves a picture to the middle of its element's ground.</summary>
    internal static float GetWayToMiddle(MapElement mapElement) => MiddleLift - GetLift(mapElement);
}

/// <summary>Lifts any picture in the same way. Small camps stand as low as large buildings.</summary>
public class DepthComponent : Component
{
    public void InitializeMapElementConstant(MapElement mapElement, SceneObject? depthObject) => UpdateMapElementPosition(mapElement, depthObject);

    public void UpdateMapElementPosition(MapElement mapElement, SceneObject? depthObject)
        => DepthMapElementComponent.Lift(
            (depthObject ?? SceneObject).Transform, Transform, DepthMapElementComponent.GetLift(mapElement, mapElement.MapType != MapType.HQ));
}
