using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows an arrow next to its target, on the side with the most room unless a direction is set.</summary>
public class TutorialArrowComponent : TutorialIndicatorComponent
{
    /// <summary>Distance of a large arrow from the edge of its target, in world units of the interface. The screen is 2 units high.</summary>
    private const float DIST_FROM_BORDER = 0.05f;

    private Direction4? forceDir;
    private bool isSmall;
    private SpriteWidget? arrowSprite;

    /// <summary>The direction in which the arrow points. An arrow that points left is on the right of its target.</summary>
    public Direction4 dir { get; private set; }

    public void SetParent(SceneObject parentObject, Direction4? forceDir, bool isSmall)
    {
        SetParent(parentObject);
        (this.forceDir, this.isSmall) = (forceDir, isSmall);
    }

    public void SetParent(VectorFixedPoint2 fieldPos, VectorFixedPoint2 size, Direction4? forceDir)
    {
        SetParent(fieldPos, size);
        this.forceDir = forceDir;
    }

    /// <param name="aspect">The screen's height divided by its width.</param>
    internal static Direction4 GetArrowDirection(Bounds target, float aspect)
    {
        var (center, half) = (target.Center, Vector3.Abs(target.Extents));
        // An arrow that points up is below its target, and so on. TakenSpace is how far the target reaches towards the side where the arrow would be:
        // 0 is the middle of the screen, 1 its edge. If several sides have the same space, the first one in this list is selected.
        (Direction4 Direction, float TakenSpace)[] sides =
        [
            (Direction4.Up, half.Y - center.Y),
            (Direction4.Right, aspect * (half.X - center.X)),
            (Direction4.Down, half.Y + center.Y),
            (Direction4.Left, aspect * (half.X + center.X)),
        ];
        return sides.MinBy(static side => side.TakenSpace).Direction;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        arrowSprite = SceneObject.GetComponentInChildren<SpriteWidget>(includeInactive: true);
        // Hidden until its position is known.
        arrowSprite?.SceneObject.SetActive(false);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Hides the arrow while its target is hidden.
        if (arrowSprite.Exists() && arrowSprite.SceneObject.ActiveSelf != IsTargetVisible)
            arrowSprite.SceneObject.SetActive(IsTargetVisible);
    }

    protected override void SetFromBounds()
    {
        base.SetFromBounds();
        dir = forceDir ?? GetArrowDirection(bounds, (float)Screen.Height / Screen.Width);
        var half = Vector3.Abs(bounds.Extents) + new Vector3(isSmall ? DIST_FROM_BORDER / 2 : DIST_FROM_BORDER);
        var (angle, offset) = dir switch
        {
            Direction4.Up => (180, new Vector3(0, -half.Y, 0)),
            Direction4.Down => (0, new Vector3(0, half.Y, 0)),
            Direction4.Left => (270, new Vector3(half.X, 0, 0)),
            _ => (90, new Vector3(-half.X, 0, 0)),
        };
        centerPos += offset;
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle * MathF.PI / 180);
    }
}
