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
    /// <summary>Between the ground plan and the middle of an arrow.</summary>
    private const float Gap = 4;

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

    /// <summary>Puts the arrows beside a selection that covers so many cells.</summary>
    public void Surround(int width, int height)
    {
        foreach (var arrow in upArrows.Concat(downArrows))
        {
            var (place, scale) = (arrow.Transform.LocalPosition, Transform.LocalScale.X);
            arrow.Transform.LocalPosition = new Vector3(
                MathF.Sign(place.X) * (width * FieldComponent.TILE_W / 2 + Gap) / scale, place.Y,
                MathF.Sign(place.Z) * (height * FieldComponent.TILE_H / 2 + Gap) / scale);
        }
    }

    protected override void SetSprite(bool canPuttable)
    {
        upArrows.ForEach(arrow => arrow.Sprite = canPuttable ? upArrowNormalSprite : upArrowRedSprite);
        downArrows.ForEach(arrow => arrow.Sprite = canPuttable ? downArrowNormalSprite : downArrowRedSprite);
    }
}
