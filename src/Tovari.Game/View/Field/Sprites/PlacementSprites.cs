using Tovari.Engine;

namespace Tovari;

/// <summary>A picture that turns red while the player holds a building where it can't be placed.</summary>
public abstract class PlacementSpriteComponent : Component
{
    protected MapElementComponent? comp;

    protected override void OnCreate()
    {
        comp = SceneObject.GetComponentInParent<MapElementComponent>(includeInactive: true);
        if (comp != null)
            comp.PuttableObserver += SetSprite;
    }

    protected override void OnDestroy()
    {
        if (comp != null)
            comp.PuttableObserver -= SetSprite;
    }

    protected abstract void SetSprite(bool canPuttable);
}

/// <summary>One tile of the ground shown under a selected building.</summary>
public class GridPlaneSpriteComponent : PlacementSpriteComponent
{
    [TemplateField] private SpriteRenderer grid;
    [TemplateField] private Sprite panelNomalSprite;
    [TemplateField] private Sprite panelRedSprite;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Elements that can't be moved don't need the ground in front of their picture.
        if (comp?.MapElement?.CanMove() == false)
            grid.SortingLayer = VKSortingLayers.FLOOR;
    }

    protected override void SetSprite(bool canPuttable) => grid.Sprite = canPuttable ? panelNomalSprite : panelRedSprite;
}
