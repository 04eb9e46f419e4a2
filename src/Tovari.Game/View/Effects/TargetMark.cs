using Tovari.Engine;

namespace Tovari;

/// <summary>Sets the layer of the marks that show the targets of platoons, units and skills.</summary>
internal static class TargetMark
{
    /// <summary>
    /// Draws the mark of a building in front of the building, which would hide a mark on the ground. Works for inactive marks, too: the field can
    /// be hidden while the player is dragging a card.
    /// </summary>
    public static void SetLayer(SceneObject mark, FieldElement? element) => mark.GetComponentInChildren<SpriteRenderer>(includeInactive: true)!
        .SortingLayer = element is MapElement ? VKSortingLayers.EFFECT : VKSortingLayers.BEHIND_EFFECT;
}
