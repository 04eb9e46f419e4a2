using Tovari.Engine;

namespace Tovari;

/// <summary>Turns red while the player holds a building where it can't stand.</summary>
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

/// <summary>The ground under a building that is chosen, cell by cell.</summary>
public class GridPlaneSpriteComponent : PlacementSpriteComponent
{
    [TemplateField] private SpriteRenderer grid;
    [TemplateField] private Sprite panelNomalSprite;
    [TemplateField] private Sprite panelRedSprite;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Only whoever looks for a place must see it through the picture.
        if (comp?.MapElement?.CanMove() == false)
            grid.SortingLayer = VKSortingLayers.FLOOR;
    }

    protected override void SetSprite(bool canPuttable) => grid.Sprite = canPuttable ? panelNomalSprite : panelRedSprite;
}
