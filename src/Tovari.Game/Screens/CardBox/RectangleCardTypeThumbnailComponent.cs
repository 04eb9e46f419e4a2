/*
 * Draws a card type from four widgets, or a blank sprite if there is none.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>A kind of card as a tall picture, or an empty frame.</summary>
public class RectangleCardTypeThumbnailComponent : Component
{
    [TemplateField]
    private TextureWidget cardTexture = null!;

    [TemplateField]
    private TextureWidget backgroundTexture = null!;

    [TemplateField]
    private SpriteWidget frameSprite = null!;

    [TemplateField]
    private SpriteWidget elementSprite = null!;

    [TemplateField]
    private SpriteWidget blankSprite = null!;

    /// <summary>
    /// Can be called repeatedly on the same object, since each call sets the visibility of both
    /// states.
    /// </summary>
    public void SetCardType(CardType? cardType)
    {
        foreach (var widget in (ReadOnlySpan<Widget>)[cardTexture, backgroundTexture, frameSprite, elementSprite])
            widget.Enabled = cardType != null;
        blankSprite.Enabled = cardType == null;
        // The widgets keep the previous type's textures here, but they are disabled and get new
        // ones before a type is shown again.
        if (cardType == null)
            return;
        cardTexture.Texture = UIUtils.GetThumbnailTexture(cardType);
        backgroundTexture.Texture = UIUtils.GetThumbnailBackgroundTexture(cardType);
        UIUtils.ShowFrame(frameSprite, cardType);
        elementSprite.SpriteName = UIUtils.ToBranchEmblemSpriteName(cardType);
    }
}
