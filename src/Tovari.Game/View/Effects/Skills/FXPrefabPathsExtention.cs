/*
 * Turns an ability's area shape and logic type into the path of its effect template, without
 * loading anything; during the tutorial the shape alone decides.
 */
namespace Tovari;

/// <summary>Selects the effect that shows the area of a general's ability.</summary>
public static class FXPrefabPathsExtention
{
    public static string GetAbilityEffectPath(HQ hq) => GetAbilityEffectPath(hq.HqAbilityType);

    /// <summary>Returns the path of the effect; empty if there is no ability. The tutorial has its own templates.</summary>
    public static string GetAbilityEffectPath(HqAbilityType? type)
    {
        if (type == null)
            return "";
        // Checked before the logic type, so a fan with AttackDown gets HQ_RAGE_FAN_TUTORIAL here
        // but HQ_DEBUF_FAN once the tutorial is over. A circle throws in this branch.
        if (GameEnvironment.GetCurrentPlayer() is { TutorialData.IsNotOver: true })
        {
            return type.GeometryType switch
            {
                HqAbilityGeometryType.Fan => FXPrefabPaths.HQ_RAGE_FAN_TUTORIAL,
                HqAbilityGeometryType.Line => FXPrefabPaths.HQ_RAGE_STRAIGHT_TUTORIAL,
                _ => throw new InvalidOperationException($"Unexpected Tutorial HqAbilityGeometryType : {type.GeometryType} !!"),
            };
        }
        // A new shape needs two arms, one for each result of isDebuf, or it throws for the missing
        // one.
        return (type.GeometryType, isDebuf(type.LogicType)) switch
        {
            (HqAbilityGeometryType.Circle, false) => FXPrefabPaths.HQ_RAGE_CIRCLE,
            (HqAbilityGeometryType.Fan, false) => FXPrefabPaths.HQ_RAGE_FAN,
            (HqAbilityGeometryType.Line, false) => FXPrefabPaths.HQ_RAGE_STRAIGHT,
            (HqAbilityGeometryType.Circle, true) => FXPrefabPaths.HQ_DEBUF_CIRCLE,
            (HqAbilityGeometryType.Fan, true) => FXPrefabPaths.HQ_DEBUF_FAN,
            (HqAbilityGeometryType.Line, true) => FXPrefabPaths.HQ_DEBUF_STRAIGHT,
            _ => throw new InvalidOperationException(
                $"Unexpected HqAbilityGeometryType : {type.GeometryType}, HqAbilityLogicType: {type.LogicType} !!!"),
        };
    }

    /// <summary>
    /// Every logic type except AttackDown counts as false and gets an HQ_RAGE template, so a newly
    /// added type does so without an exception.
    /// </summary>
    public static bool isDebuf(HqAbilityLogicType type) => type == HqAbilityLogicType.AttackDown;
}
