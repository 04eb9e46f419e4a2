using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows the area of a general's ability or the path of a platoon as a strip on the ground. The strip leads from the component's grandparent to
/// the castle or to <see cref="ForceTargetPosition"/>.
/// </summary>
public class HQAbilityRectangleEffectComponent : HQAbilityEffectComponent
{
    private const float X_SCALE_COEFFICIENT_AREA = 0.2f;
    private const float Z_SCALE_COEFFICIENT_AREA = 0.04f;
    private const float X_SCALE_COEFFICIENT_OUTLINE = 0.194f;
    private const float X_POS_COEFFICIENT_OUTLINE = 2.463f;
    private const float Z_POS_COEFFICIENT_OUTLINE = 0.4976f;

    /// <summary>Square of the distance up to which movements are ignored, in world units.</summary>
    private const float MIN_SQUARED_MOVEMENT = 0.001f;

    /// <summary>The names of the objects with which the tutorial highlights the four sides of the outline, if the template has them.</summary>
    public static readonly string[] HighlightNames =
        ["straight_outline_top_effect", "straight_outline_under_effect", "straight_outline_left_effect", "straight_outline_right_effect"];

    [TemplateField] private SceneObject? outlineTop;
    [TemplateField] private SceneObject? outlineBottom;
    [TemplateField] private SceneObject? outlineLeft;
    [TemplateField] private SceneObject? outlineRight;

    /// <summary>The outline of the strip and, during the tutorial, the highlighted outline.</summary>
    private readonly List<Outline> outlines = [];

    private readonly List<SpriteRenderer> spriteRenderers = [];
    private Vector3? forcedTargetPosition;
    private (Vector3 Anchor, Vector3 Target)? previousPositions;
    private float areaScaleX;

    /// <summary>Sets the end of the strip, which is otherwise at the castle.</summary>
    public Vector3 ForceTargetPosition
    {
        set => forcedTargetPosition = value;
    }

    public override void Initialize(int rangeA, int rangeB)
    {
        (forcedTargetPosition, previousPositions, areaScaleX) = (null, null, rangeA * X_SCALE_COEFFICIENT_AREA);
        foreach (var part in (ReadOnlySpan<SceneObject?>)[area, areaParticle?.SceneObject])
            ChangeScale(part, scale => scale with { X = areaScaleX });
        outlines.Clear();
        outlines.Add(new Outline(outlineTop, outlineBottom, outlineLeft, outlineRight));
        if (Array.ConvertAll(HighlightNames, FindHighlight) is [{ } highlightTop, { } highlightBottom, { } highlightLeft, { } highlightRight])
            outlines.Add(new Outline(highlightTop, highlightBottom, highlightLeft, highlightRight));
        foreach (var (top, bottom, left, right) in outlines)
        {
            ChangeScale(top, scale => scale with { X = rangeA * X_SCALE_COEFFICIENT_OUTLINE });
            ChangeScale(bottom, scale => scale with { X = rangeA * X_SCALE_COEFFICIENT_OUTLINE });
            ChangePosition(left, position => position with { X = rangeA * X_POS_COEFFICIENT_OUTLINE });
            ChangePosition(right, position => position with { X = -rangeA * X_POS_COEFFICIENT_OUTLINE });
        }
        spriteRenderers.Clear();
        SceneObject.GetComponentsInChildren(spriteRenderers, includeInactive: true);
    }

    /// <summary>Sets the opacity, 0 to 1.</summary>
    public void SetValue(float alpha)
    {
        foreach (var sprite in spriteRenderers)
            sprite.Color = sprite.Color with { A = alpha };
    }

    public override void FastUpdate()
    {
        if (Transform.Parent?.Parent is not { } anchor || (forcedTargetPosition ?? CastleTransform?.Position) is not { } target)
            return;
        var start = anchor.Position;
        if (previousPositions is { } last && Vector3.DistanceSquared(start, last.Anchor) < MIN_SQUARED_MOVEMENT && Vector3.DistanceSquared(target, last.Target) < MIN_SQUARED_MOVEMENT)
            return;
        previousPositions = (start, target);
        var length = Vector3.Distance(start, target);
        var scaleZ = length * Z_SCALE_COEFFICIENT_AREA;
        foreach (var part in (ReadOnlySpan<SceneObject?>)[area, areaParticle?.SceneObject])
            ChangeScale(part, scale => scale with { Z = scaleZ });
        foreach (var (top, bottom, left, right) in outlines)
        {
            ChangeScale(left, scale => scale with { Z = scaleZ });
            ChangeScale(right, scale => scale with { Z = scaleZ });
            ChangePosition(top, position => position with { Z = length * Z_POS_COEFFICIENT_OUTLINE });
            ChangePosition(bottom, position => position with { Z = -length * Z_POS_COEFFICIENT_OUTLINE });
        }
        // Sets the position in world coordinates: the offset is parallel to the ground, but the parent can be tilted.
        Transform.Position = (start + target) / 2 + centerOffset;
        Transform.LookAt(target + centerOffset);
        ScaleParticleCount(scaleZ * areaScaleX);
    }

    private static void ChangeScale(SceneObject? part, Func<Vector3, Vector3> change)
    {
        if (part.Exists())
            part!.Transform.LocalScale = change(part.Transform.LocalScale);
    }

    private static void ChangePosition(SceneObject? part, Func<Vector3, Vector3> change)
    {
        if (part.Exists())
            part!.Transform.LocalPosition = change(part.Transform.LocalPosition);
    }

    private readonly record struct Outline(SceneObject? Top, SceneObject? Bottom, SceneObject? Left, SceneObject? Right);
}
