using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A picture of a resource that flies to the display of the player's resources, for example from the building where it was collected.
/// </summary>
public class CollectedPictureComponent : Component
{
    private const string TemplatePath = GUITemplatePaths.PATH + "/Panels/Build/CollectedPicture";

    /// <summary>Template of the panel that contains all pictures of one flight.</summary>
    private const string FlightTemplatePath = GUITemplatePaths.PATH + "/Panels/Build/CollectedFlight";

    private const int MinPictures = 3;
    private const int MaxPictures = 9;

    /// <summary>How far the pictures move apart before they fly to the display: the maximum distance from the start, in UI units.</summary>
    private const float SpreadDistance = 46;

    private const float SpreadSeconds = 0.3f;
    private const float FlightSeconds = 0.45f;

    /// <summary>Seconds between the moments at which two successive pictures leave for the display.</summary>
    private const float SecondsBetweenDepartures = 0.045f;

    /// <summary>
    /// Angle between the directions of two successive pictures, in radians. This value (the golden angle) spreads any number of them evenly.
    /// </summary>
    private const float AngleStep = 2.4f;

    /// <summary>Shows pictures that fly from a position on the field. Does nothing if there is no main camera.</summary>
    /// <param name="share">0 for the fewest pictures, 1 for the most. For collected resources: their share of the building's capacity.</param>
    public static void ShowFromField(Vector3 from, ResourceType type, float share)
    {
        if (GameEnvironment.GetMainCamera() is { } camera)
            ShowFromUI(GameEnvironment.GetNGUICamera()!.ScreenToWorld(camera.WorldToScreen(from)), type, share);
    }

    /// <summary>Shows pictures that fly from a position in the UI.</summary>
    /// <inheritdoc cref="ShowFromField"/>
    public static void ShowFromUI(Vector3 start, ResourceType type, float share)
    {
        if (GUIViewNGUI.UITargetObject is not { } screen
            || screen.GetComponentsInChildren<ResourceAmountComponent>().FindLast(shown => shown.type == type) is not { } resourceDisplay)
            return;
        var count = MinPictures + (int)((MaxPictures - MinPictures) * Math.Clamp(share, 0, 1));
        var flight = Resources2.LoadAndInstantiatePrefab(FlightTemplatePath, screen.Transform);
        var template = Resources2.LoadPrefab(TemplatePath, allowNull: false)!;
        for (var i = 0; i < count; i++)
        {
            var picture = Scene.Instantiate(template, flight.Transform);
            picture.GetComponent<SpriteWidget>()!.SpriteName = UIUtils.ResourceTypeToSpriteName(type);
            picture.Transform.LocalPosition = flight.Transform.WorldToLocalPoint(start) with { Z = 0 };
            picture.GetComponent<CollectedPictureComponent>()!.Start(i, resourceDisplay.Transform, isLast: i == count - 1);
        }
        flight.SetLayerRecursively(VKLayers.FRONT_LAYER);
    }

    private void Start(int number, Transform resourceDisplay, bool isLast)
    {
        StartCoroutine(Run());

        IEnumerator Run()
        {
            var (sin, cos) = MathF.SinCos(number * AngleStep);
            var offset = new Vector3(cos, sin * 0.7f, 0) * SpreadDistance * (0.5f + number % 3 * 0.25f);
            TweenPosition.Begin(SceneObject, SpreadSeconds, Transform.LocalPosition + offset).Ease = Ease.CubicOut;
            yield return new WaitSeconds(SpreadSeconds + number * SecondsBetweenDepartures);
            var target = Transform.Parent!.WorldToLocalPoint(resourceDisplay.Position) with { Z = 0 };
            TweenPosition.Begin(SceneObject, FlightSeconds, target).Ease = Ease.CubicIn;
            yield return new WaitSeconds(FlightSeconds);
            Scene.Destroy(isLast ? Transform.Parent!.SceneObject : SceneObject);
        }
    }
}
