/*
 * Chooses the pictures of a building site or an upgrade when Initialize is called. Initialize
 * first places the pictures through the base class, then sets their layers, and loads the sprites
 * last. For a trap in battle it stops before loading, so the renderers keep the sprites they had.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the scaffolding of a new building.</summary>
public class UnderConstructionSpriteComponent : ConstructionSpriteComponent
{
    [TemplateField] private SpriteRenderer fenceSpriteRenderer;
    [TemplateField] private SpriteRenderer floorSpriteRenderer;

    public SpriteRenderer FenceSpriteRenderer => fenceSpriteRenderer;

    public SpriteRenderer FloorSpriteRenderer => floorSpriteRenderer;

    public override void Initialize(MapElement mapElement)
    {
        PlacePictures(mapElement);
        (fenceSpriteRenderer.SortingLayer, floorSpriteRenderer.SortingLayer) = (VKSortingLayers.DEFAULT, VKSortingLayers.FLOOR);
        if (IsHidden(mapElement))
            return;
        // A width of 6 loads Site_03_New here and Yard_06 below.
        fenceSpriteRenderer.Sprite = LoadConstructionSprite("New", mapElement);
        // Traps have no yard around them.
        if (!MapElementExtensions.IsTrap(mapElement))
            floorSpriteRenderer.Sprite = Load($"Textures/Stocks:Yard_{mapElement.Width:00}");
    }
}

/// <summary>Shows the parts that are added to the picture of a building during an upgrade.</summary>
public class UpgradeSpriteComponent : ConstructionSpriteComponent
{
    [TemplateField] private SpriteRenderer spriteRenderer;

    public SpriteRenderer SpriteRenderer => spriteRenderer;

    public override void Initialize(MapElement mapElement)
    {
        PlacePictures(mapElement);
        (spriteRenderer.SortingLayer, spriteRenderer.SortingOrder) = (VKSortingLayers.DEFAULT, -1);
        // Barracks of any width get Site_02_Upgrade, other buildings with a width of 8 get
        // Site_04_Upgrade.
        if (!IsHidden(mapElement))
            spriteRenderer.Sprite = LoadConstructionSprite("Upgrade", mapElement);
    }
}
