using Tovari.Engine;

namespace Tovari;

/// <summary>The marks on targets of platoons, units and skills.</summary>
internal static class TargetMark
{
    /// <summary>
    /// Draws the mark of a building in front of it, because the building would hide a mark on the ground. Also works for hidden marks: the battle
    /// may end, and hide the field, while the player holds a card.
    /// </summary>
    public static void SetLayer(SceneObject mark, FieldElement? element) => mark.GetComponentInChildren<SpriteRenderer>(includeInactive: true)!
        .SortingLayer = element is MapElement ? VKSortingLayers.EFFECT : VKSortingLayers.BEHIND_EFFECT;
}
