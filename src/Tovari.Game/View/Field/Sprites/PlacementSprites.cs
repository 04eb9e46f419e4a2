using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Turns red while the player holds a building where it can't stand.</summary>
public abstract class PlacementSpriteComponent : Component
{
    private MapElementComponent? comp;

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
    [TemplateField]
    private SpriteRenderer grid = null!;

    [TemplateField]
    private Sprite panelNomalSprite = null!;

    [TemplateField]
    private Sprite panelRedSprite = null!;

    protected override void SetSprite(bool canPuttable) => grid.Sprite = canPuttable ? panelNomalSprite : panelRedSprite;
}

/// <summary>The four arrows around it.</summary>
public class ArrowsSpriteComponent : PlacementSpriteComponent
{
    [TemplateField]
    private List<SpriteRenderer> upArrows = [];

    [TemplateField]
    private List<SpriteRenderer> downArrows = [];

    [TemplateField]
    private Sprite upArrowNormalSprite = null!;

    [TemplateField]
    private Sprite downArrowNormalSprite = null!;

    [TemplateField]
    private Sprite upArrowRedSprite = null!;

    [TemplateField]
    private Sprite downArrowRedSprite = null!;

    /// <summary>Cells between the building and the middle of an arrow.</summary>
    [TemplateField]
    private float margin = 1.6f;

    /// <summary>Puts the arrows outside of what is chosen, at a scale at which a cell measures 1.</summary>
    /// <param name="width">In cells, along x.</param>
    /// <param name="height">In cells, along the field's y.</param>
    public void Surround(int width, int height)
    {
        var (x, z) = (width / 2f + margin, height / 2f + margin);
        (upArrows[0].Transform.LocalPosition, upArrows[1].Transform.LocalPosition) = (new Vector3(x, 0, 0), new Vector3(0, 0, z));
        (downArrows[0].Transform.LocalPosition, downArrows[1].Transform.LocalPosition) = (new Vector3(-x, 0, 0), new Vector3(0, 0, -z));
    }

    protected override void SetSprite(bool canPuttable)
    {
        upArrows.ForEach(arrow => arrow.Sprite = canPuttable ? upArrowNormalSprite : upArrowRedSprite);
        downArrows.ForEach(arrow => arrow.Sprite = canPuttable ? downArrowNormalSprite : downArrowRedSprite);
    }
}
