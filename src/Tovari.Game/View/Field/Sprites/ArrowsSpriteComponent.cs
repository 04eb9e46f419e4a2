using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows four arrows around the selected elements.</summary>
public class ArrowsSpriteComponent : PlacementSpriteComponent
{
    [TemplateField] private List<SpriteRenderer> upArrows = [];
    [TemplateField] private List<SpriteRenderer> downArrows = [];
    [TemplateField] private Sprite upArrowNormalSprite;
    [TemplateField] private Sprite downArrowNormalSprite;
    [TemplateField] private Sprite upArrowRedSprite;
    [TemplateField] private Sprite downArrowRedSprite;

    /// <summary>Distance between the edge of the selection and the centre of an arrow, in cells.</summary>
    [TemplateField] private float margin = 1.6f;

    /// <summary>Places the arrows around a selection. The component must be scaled so that a cell measures 1 local unit.</summary>
    /// <param name="width">Size of the selection along x, in cells.</param>
    /// <param name="height">Size of the selection along the field's y, in cells.</param>
    public void PlaceArrows(int width, int height)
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
