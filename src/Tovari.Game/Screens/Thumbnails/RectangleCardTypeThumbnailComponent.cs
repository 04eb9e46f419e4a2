/*
 * Switches one thumbnail between two looks: four widgets that together draw the card type, and one
 * blank sprite for null. Each call enables one group and disables the other, so the same thumbnail
 * can be set repeatedly.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a card type as a tall picture, or the back of a card if the type is null.</summary>
public class RectangleCardTypeThumbnailComponent : Component
{
    [TemplateField] private TextureWidget cardTexture;
    [TemplateField] private TextureWidget backgroundTexture;
    [TemplateField] private SpriteWidget frameSprite;
    [TemplateField] private SpriteWidget elementSprite;
    [TemplateField] private SpriteWidget blankSprite;

    public void SetCardType(CardType? cardType)
    {
        foreach (var widget in (ReadOnlySpan<Widget>)[cardTexture, backgroundTexture, frameSprite, elementSprite])
            widget.Enabled = cardType != null;
        blankSprite.Enabled = cardType == null;
        // The four widgets keep their old pictures, which don't show because they were disabled
        // above.
        if (cardType == null)
            return;
        cardTexture.Texture = UIUtils.GetThumbnailTexture(cardType);
        backgroundTexture.Texture = UIUtils.GetThumbnailBackgroundTexture(cardType);
        UIUtils.SetFrame(frameSprite, cardType);
        elementSprite.SpriteName = UIUtils.ToBranchEmblemSpriteName(cardType);
    }
}
