using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a finger that repeatedly drags something onto the field.</summary>
public class TutorialDragComponent : Component
{
    // The times are shares of one repetition, from 0 to 1.
    private const float ZOOM_IN_TIME = 0.083333336f;
    private const float MOVE_START_TIME = 0.12f;
    private const float MOVE_END_TIME = 0.46f;
    private const float ZOOM_OUT_TIME = 0.53f;
    private const float DISAPPEAR_TIME = 0.58555335f;
    private const float MAX_SCALE = 2;
    private const float CURVING_FACTOR = 0.15f;

    // start, end and curveOffset are in the coordinates of the interface. worldTargetPos is on the field, because the camera may move during the
    // animation.
    private Vector3 start;
    private Vector3 end;

    /// <summary>−4 times the offset of the finger's curved path from the straight line, halfway between start and end.</summary>
    private Vector3 curveOffset;
    private Vector3 worldTargetPos;
    private float iterationStartTime;
    private float curTime;
    private SpriteWidget? sprite;

    /// <summary>The object that is dragged. Its position is read in every frame, because it changes with the size of the window.</summary>
    public SceneObject? DraggedObject { get; set; }

    /// <summary>Duration of one repetition, in seconds; 0 until the animation starts.</summary>
    public float totalTime { get; private set; }

    public void Initialize(float iterationTime, float startX, float startY, float startZ, float endX, float endY, float endZ)
    {
        (totalTime, start, worldTargetPos) = (iterationTime, new Vector3(startX, startY, startZ), new Vector3(endX, endY, endZ));
        AdjustFinalCoordinates();
    }

    public void AdjustFinalCoordinates()
    {
        if (DraggedObject.Exists())
            start = DraggedObject.Transform.Position;
        if (GameEnvironment.GetMainCamera() is not { } field || GameEnvironment.GetNGUICamera() is not { } ui)
            return;
        end = ui.ScreenToWorld(field.WorldToScreen(worldTargetPos) with { Z = 0 }) with { Z = 0 };
        curveOffset = -4 * CURVING_FACTOR * new Vector3(MathF.Abs(end.Y - start.Y), MathF.Abs(start.X - end.X), 0);
    }

    /// <summary>
    /// Returns the state of the animation at a time between 0 and 1: the finger's progress on its path, how far it has shrunk from double to normal
    /// size, and how far it has faded out, each from 0 to 1.
    /// </summary>
    internal static (float Progress, float Shrinkage, float Fade) GetPhase(float t) => t switch
    {
        >= DISAPPEAR_TIME => (1, 1, 1),
        <= ZOOM_IN_TIME => (0, t / ZOOM_IN_TIME, 0),
        <= MOVE_START_TIME => (0, 1, 0),
        >= ZOOM_OUT_TIME when (t - ZOOM_OUT_TIME) / (DISAPPEAR_TIME - ZOOM_OUT_TIME) is var fade => (1, 1 - fade, fade),
        >= MOVE_END_TIME => (1, 1, 0),
        _ => ((t - MOVE_START_TIME) / (MOVE_END_TIME - MOVE_START_TIME), 1, 0),
    };

    protected override void OnCreate() => sprite = SceneObject.GetComponentInChildren<SpriteWidget>(includeInactive: true);

    protected override void OnUpdate()
    {
        if (totalTime <= 0)
            return;
        AdjustFinalCoordinates();
        curTime += Time.Delta;
        iterationStartTime += totalTime * MathF.Floor((curTime - iterationStartTime) / totalTime);
        var (progress, shrinkage, fade) = GetPhase((curTime - iterationStartTime) / totalTime);
        (progress, shrinkage, fade) = (InterpolateUtils.SmoothStepBase(progress), InterpolateUtils.SmoothStepBase(shrinkage), InterpolateUtils.SmoothStepBase(fade));
        Transform.Position = Vector3.Lerp(start, end, progress) + (progress * progress - progress) * curveOffset;
        Transform.LocalScale = new Vector3(shrinkage + (1 - shrinkage) * MAX_SCALE);
        if (sprite.Exists())
            sprite.Alpha = 1 - fade;
    }
}
