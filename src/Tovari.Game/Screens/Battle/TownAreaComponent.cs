using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The part of the screen that the controls of a battle or replay leave free. Moves the camera so that the whole town fits there, and shows the
/// button that restores this view.
/// </summary>
public class TownAreaComponent : UpdatableMonoBehaviour
{
    /// <summary>Speed of the zoom: about this share of the distance remains after each 1/50 s.</summary>
    private const float ZoomDamping = 0.93f;

    /// <summary>Height on the screen that the view leaves free for buildings and the icons above them, in world units.</summary>
    private const float RoofHeight = 8;

    /// <summary>The same for barracks with a card, which is shown in a bubble above the icon before the battle.</summary>
    private const float BubbleHeight = 15;

    /// <summary>The button that shows the town again appears when the view has moved by this share of the screen, or shrunk by this share.</summary>
    private const float MaxDeviationShare = 0.3f;

    /// <summary>
    /// The maximum size of the view is at least this multiple of the size that shows the whole town. Above 1, because the view springs back to
    /// slightly below its maximum.
    /// </summary>
    private const float ZoomMargin = 1.06f;

    [TemplateField] public Widget? area;

    /// <summary>
    /// The area into which the left corner of the town may extend. It begins further to the left than <see cref="area"/>, but covers only the height
    /// between the controls in the corners of the screen.
    /// </summary>
    [TemplateField] public Widget? side;

    [TemplateField] private VKUIBaseButtonComponent wayBack;

    private FieldComponent? field;

    /// <summary>The proportions of the window and the size of the free area for which <see cref="townView"/> was calculated.</summary>
    private (float Aspect, Vector2 Free) shownLayout;
    private (float Size, Vector3 Middle) townView;

    /// <param name="field">The field, whose buildings must already exist.</param>
    public void Initialize(FieldComponent field)
    {
        this.field = field;
        wayBack.ClickEvent += _ => ShowTown();
        ShowTown();
    }

    public override void FastUpdate()
    {
        if (!field.Exists() || GameEnvironment.GetFieldCamera() is not { } camera || GameEnvironment.GetCameraPinch() is not { } pinch)
            return;
        // The tutorial moves the camera itself.
        var isTutorial = Player.Instance is { TutorialData.IsNotOver: true };
        // If the proportions of the window change, the controls cover other parts of the field.
        if (!isTutorial && (camera.Aspect, area!.Max - area.Min) != shownLayout)
            ShowTown();
        var (size, middle) = townView;
        // Some towns need a larger view than the usual maximum.
        pinch.MaxZoom = MathF.Max(CameraPinch.DefaultMaxZoom, size * ZoomMargin);
        var offset = (camera.WorldToViewport(middle) - new Vector3(0.5f)) with { Z = 0 };
        wayBack.SceneObject.SetActive(!isTutorial && !pinch.TargetMode && (offset.Length() > MaxDeviationShare || camera.Size < size * (1 - MaxDeviationShare)));
    }

    protected override void OnCreate() => wayBack.SceneObject.SetActive(false);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (GameEnvironment.GetCameraPinch() is { } pinch)
            pinch.MaxZoom = CameraPinch.DefaultMaxZoom;
    }

    private void ShowTown()
    {
        if (GameEnvironment.GetFieldCamera() is not { } camera || GameEnvironment.GetCameraPinch() is not { } pinch)
            return;
        townView = GetTownView(camera, pinch);
        shownLayout = (camera.Aspect, area!.Max - area.Min);
        GameEnvironment.GetCameraSwipe()?.CenterOn(townView.Middle);
        pinch.ZoomTo(townView.Size, null, ZoomDamping);
    }

    /// <returns>Size and centre of the view in which the town fits into the free part of the screen.</returns>
    private (float Size, Vector3 Middle) GetTownView(Camera camera, CameraPinch pinch)
    {
        var town = GetTownCorners(camera);
        var free = GetViewportArea(area!);
        var (size, middle) = FitTown(town, free, camera, pinch);
        if (side.Exists())
        {
            // On the screen, a town is shaped like a diamond. Its left corner may extend into the side area, between the controls in the corners of
            // the screen.
            var sideArea = GetViewportArea(side);
            for (var sideShare = 0.1f; sideShare <= 1; sideShare += 0.1f)
            {
                var widerArea = (free.Low with { X = float.Lerp(free.Low.X, sideArea.Low.X, sideShare) }, free.High);
                var (smallerSize, center) = FitTown(town, widerArea, camera, pinch);
                if (smallerSize >= size || !town.TrueForAll(point => IsFree(ToViewport(point, smallerSize, center, camera))))
                    break;
                (size, middle) = (smallerSize, center);
            }

            bool IsFree(Vector2 point) => point.X >= free.Low.X || point.Y >= sideArea.Low.Y && point.Y <= sideArea.High.Y;
        }
        return (size, Vector3.Transform(new Vector3(middle, 0), Matrix4x4.CreateFromQuaternion(camera.Transform.Rotation)) + camera.Transform.Position);
    }

    /// <summary>Returns the corners of everything that must be visible, on the ground and at the height of the roof, in camera coordinates.</summary>
    private List<Vector2> GetTownCorners(Camera camera)
    {
        var town = new List<Vector2>();
        var toCamera = camera.WorldToCamera;
        foreach (var element in field!.Field.CreatedMapElements)
        {
            if (element is Obstacle or HQ)
                continue;
            var height = element switch { Wall => 0, IBarrack { HasCard: true } => BubbleHeight, _ => RoofHeight };
            Add(element.GetLeftTopPosition(), element.GetBottomRightPosition(), height);
        }
        // A replay must also show the attacker's headquarters, which may stand outside the town.
        if (field is { GameLogicComponent.IsReplayMode: true, Field.BattlePlayer.EventRecorder: { } inputs })
        {
            var (map, rooms) = (field.Field.Map, HQ.GetBaseRooms());
            foreach (var hqCreation in inputs.Events<HQCreationEvent>())
            {
                var corner = map.GetLeftTopFixedPointPositionFromMapPosition(map.GetEvenPos(hqCreation.Pos));
                Add(corner, corner + new VectorFixedPoint2(rooms.GetLength(1), rooms.GetLength(0)), RoofHeight);
            }
        }
        return town;

        void Add(VectorFixedPoint2 a, VectorFixedPoint2 b, float height)
        {
            foreach (var corner in (ReadOnlySpan<VectorFixedPoint2>)[a, b, new(a.x, b.y), new(b.x, a.y)])
            {
                var cameraPosition = Vector3.Transform(field.GetWorldPositionFromFixedPointPosition(corner), toCamera);
                town.Add(new Vector2(cameraPosition.X, cameraPosition.Y));
                town.Add(new Vector2(cameraPosition.X, cameraPosition.Y + height));
            }
        }
    }

    /// <returns>The corners of the widget in viewport coordinates, 0 to 1.</returns>
    private static (Vector2 Low, Vector2 High) GetViewportArea(Widget widget)
    {
        var ui = GameEnvironment.GetNGUICamera()!;
        var low = ui.WorldToViewport(widget.Transform.LocalToWorldPoint(new Vector3(widget.Min, 0)));
        var high = ui.WorldToViewport(widget.Transform.LocalToWorldPoint(new Vector3(widget.Max, 0)));
        return (new Vector2(low.X, low.Y), new Vector2(high.X, high.Y));
    }

    /// <summary>
    /// Returns the size (half of the height) and the centre of the smallest view in which the town fits into a part of the screen. The size is at
    /// least the default one.
    /// </summary>
    private static (float Size, Vector2 Middle) FitTown(List<Vector2> town, (Vector2 Low, Vector2 High) targetArea, Camera camera, CameraPinch pinch)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var point in town)
            (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
        var neededViewSize = (high - low) / (targetArea.High - targetArea.Low);
        var size = MathF.Max(MathF.Max(neededViewSize.X / camera.Aspect, neededViewSize.Y) / 2, pinch.DefaultOrthographicSize);
        // Moves the town to the centre of the target area, which isn't the centre of the screen.
        var offset = (targetArea.Low + targetArea.High) / 2 - new Vector2(0.5f);
        return (size, (low + high) / 2 - offset * new Vector2(camera.Aspect, 1) * size * 2);
    }

    /// <summary>Converts camera coordinates to viewport coordinates, 0 to 1, as if the view already had the given size and centre.</summary>
    private static Vector2 ToViewport(Vector2 point, float size, Vector2 middle, Camera camera)
        => (point - middle) / (new Vector2(camera.Aspect, 1) * size * 2) + new Vector2(0.5f);
}
