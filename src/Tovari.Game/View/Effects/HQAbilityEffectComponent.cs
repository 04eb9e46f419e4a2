using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The area that a camp's ability works in. Fans and strips point at the castle, or where they are told to.</summary>
public class HQAbilityEffectComponent : UpdatableMonoBehaviour
{
    private const float MOVED = 0.001f;

    private Transform? anchor;
    private Vector3 lastAnchor;
    private Vector3 lastGoal;
    private Vector3? forcedTargetPosition;

    public HqAbilityGeometryType Shape { get; set; }

    /// <summary>World units to the edge of the template's picture.</summary>
    public float DrawnRange { get; set; } = 10;

    /// <summary>In place of the castle.</summary>
    public Vector3 ForceTargetPosition
    {
        set => forcedTargetPosition = value;
    }

    private Vector3? Goal => forcedTargetPosition
        ?? (GameEnvironment.GetFieldComponent() is { Field.Castle: { } castle } view ? view.GetWorldPositionFromFixedPointPosition(castle.Position) : null);

    /// <summary>Null for a camp without an ability.</summary>
    public static string? GetPath(HqAbilityType? ability)
    {
        if (ability == null)
            return null;
        var shape = ability.GeometryType switch
        {
            HqAbilityGeometryType.Circle => "CIRCLE",
            HqAbilityGeometryType.Fan => "FAN",
            HqAbilityGeometryType.Line => "STRAIGHT",
            _ => throw new InvalidOperationException(
                $"Unexpected HqAbilityGeometryType : {ability.GeometryType}, HqAbilityLogicType: {ability.LogicType} !!!"),
        };
        var kind = ability.LogicType == HqAbilityLogicType.AttackDown ? "Debuf" : "RAGE";
        return $"Effects/Battle/HQ_RAGE/HQ_{kind}_{shape}.prefab";
    }

    /// <param name="range">Cells: the radius of a circle or fan, half of a strip's width.</param>
    /// <param name="second">No shape has a use for it.</param>
    public void Initialize(int range, int second)
    {
        (anchor, lastAnchor, forcedTargetPosition) = (Transform.Parent, new Vector3(float.NaN), null);
        var scale = range * FieldComponent.TILE_W / DrawnRange;
        Transform.LocalScale = new Vector3(scale, 1, scale);
        FastUpdate();
    }

    public override void FastUpdate()
    {
        if (Shape == HqAbilityGeometryType.Circle || !anchor.Exists() || Goal is not { } goal)
            return;
        var start = anchor!.Position;
        if (Vector3.DistanceSquared(start, lastAnchor) < MOVED && Vector3.DistanceSquared(goal, lastGoal) < MOVED)
            return;
        (lastAnchor, lastGoal) = (start, goal);
        Transform.LookAt(goal with { Y = Transform.Position.Y });
        // A strip reaches all the way.
        if (Shape == HqAbilityGeometryType.Line)
            Transform.LocalScale = Transform.LocalScale with { Z = Vector3.Distance(start, goal) / DrawnRange };
    }
}
