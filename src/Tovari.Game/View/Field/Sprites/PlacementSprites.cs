using Tovari.Engine;

namespace Tovari;

/// <summary>Base class for the marks of selected elements. They turn red while the elements can't be placed at their current position.</summary>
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

/// <summary>One panel of the grid that is shown under a selected building.</summary>
public class GridPlaneSpriteComponent : PlacementSpriteComponent
{
    [TemplateField] private SpriteRenderer grid;
    [TemplateField] private Sprite panelNomalSprite;
    [TemplateField] private Sprite panelRedSprite;

    protected override void OnCreate()
    {
        base.OnCreate();
        // For elements that can't be moved, the grid is drawn behind their picture.
        if (comp?.MapElement?.CanMove() == false)
            grid.SortingLayer = VKSortingLayers.FLOOR;
    }

    protected override void SetSprite(bool canPuttable) => grid.Sprite = canPuttable ? panelNomalSprite : panelRedSprite;
}
