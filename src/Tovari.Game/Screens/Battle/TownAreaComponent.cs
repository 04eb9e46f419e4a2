using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The part of the screen that a battle's display leaves free. It shows the whole town there, and offers the way back once
/// the player has lost sight of it.
/// </summary>
public class TownAreaComponent : UpdatableMonoBehaviour
{
    private const float GlideRate = 0.93f;

    /// <summary>Roofs and what floats above them reach so far over the ground, in units of the world.</summary>
    private const float RoofHeight = 8;

    /// <summary>How far the view may have moved, as a part of its height, or changed its size.</summary>
    private const float LostAt = 0.3f;

    /// <summary>The view settles somewhat below the largest size.</summary>
    private const float RoomToPull = 1.06f;

    [TemplateField] public Widget? area;
    [TemplateField] private VKUIBaseButtonComponent wayBack;

    private FieldComponent? field;
    private (float Aspect, Vector2 Free) shownIn;

    /// <param name="field">With all its buildings.</param>
    public void Initialize(FieldComponent field)
    {
        this.field = field;
        wayBack.ClickEvent += _ => Show();
        Show();
    }

    public override void FastUpdate()
    {
        if (!field.Exists() || GameEnvironment.GetFieldCamera() is not { } camera || GameEnvironment.GetCameraPinch() is not { } pinch)
            return;
        // In a window of another shape the bars cover other parts.
        if ((camera.Aspect, area!.Max - area.Min) != shownIn)
            Show();
        var (size, middle) = Frame(camera, pinch);
        // Some towns are wider than what the player sees of his own.
        pinch.MaxZoom = MathF.Max(CameraPinch.UsualMaxZoom, size * RoomToPull);
        var away = (camera.WorldToViewport(middle) - new Vector3(0.5f)) with { Z = 0 };
        // In the tutorial the tale leads the view.
        var isLed = Player.Instance is { TutorialData.IsNotOver: true };
        wayBack.SceneObject.SetActive(!isLed && !pinch.TargetMode && (away.Length() > LostAt || camera.Size < size * (1 - LostAt)));
    }

    protected override void OnCreate() => wayBack.SceneObject.SetActive(false);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (GameEnvironment.GetCameraPinch() is { } pinch)
            pinch.MaxZoom = CameraPinch.UsualMaxZoom;
    }

    private void Show()
    {
        if (GameEnvironment.GetFieldCamera() is not { } camera || GameEnvironment.GetCameraPinch() is not { } pinch)
            return;
        var (size, middle) = Frame(camera, pinch);
        shownIn = (camera.Aspect, area!.Max - area.Min);
        GameEnvironment.GetCameraSwipe()?.CenterOn(middle);
        pinch.ZoomTo(size, null, GlideRate);
    }

    /// <returns>The size of the view, and the point that must lie in its middle for the town to fill the free part.</returns>
    private (float Size, Vector3 Middle) Frame(Camera camera, CameraPinch pinch)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var toCamera = camera.WorldToCamera;
        foreach (var element in field!.Field.CreatedMapElements)
        {
            if (element is Obstacle or HQ)
                continue;
            var (a, b) = (element.GetLeftTopPosition(), element.GetBottomRightPosition());
            foreach (var corner in (ReadOnlySpan<VectorFixedPoint2>)[a, b, new(a.x, b.y), new(b.x, a.y)])
            {
                var seen = Vector3.Transform(field.GetWorldPositionFromFixedPointPosition(corner), toCamera);
                low = Vector2.Min(low, new Vector2(seen.X, seen.Y));
                high = Vector2.Max(high, new Vector2(seen.X, seen.Y + (element is Wall ? 0 : RoofHeight)));
            }
        }
        var ui = GameEnvironment.GetNGUICamera()!;
        var left = ui.WorldToViewport(area!.Transform.TransformPoint(new Vector3(area.Min, 0)));
        var right = ui.WorldToViewport(area.Transform.TransformPoint(new Vector3(area.Max, 0)));
        var (free, town) = (right - left, high - low);
        var size = MathF.Max(town.X / free.X / camera.Aspect, town.Y / free.Y) / 2;
        size = MathF.Max(size, pinch.DefaultOrthographicSize);
        // The free part lies beside the middle of the screen.
        var off = (left + right) / 2 - new Vector3(0.5f);
        var middle = (low + high) / 2 - new Vector2(off.X * camera.Aspect, off.Y) * size * 2;
        return (size, Vector3.Transform(new Vector3(middle, 0), Matrix4x4.CreateFromQuaternion(camera.Transform.Rotation)) + camera.Transform.Position);
    }
}
