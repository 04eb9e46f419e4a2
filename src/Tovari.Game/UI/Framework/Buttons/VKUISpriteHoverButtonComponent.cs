/*
 * Shows one of four pictures, chosen by whether the button is enabled and whether it is pressed.
 * The IsEnabled setter and the press handler both choose a picture and pass it to SetSprite, which
 * does nothing without a renderer.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>A button whose picture is drawn by a <see cref="SpriteRenderer"/>. Raises click events even while it is disabled.</summary>
public class VKUISpriteHoverButtonComponent : VKUIElementComponent, IClickHandler, IPressHandler
{
    [TemplateField] private SpriteRenderer? spriteRenderer;
    [TemplateField] private Sprite? enableSprite;
    [TemplateField] private Sprite? disableSprite;
    [TemplateField] private Sprite? enablePressSprite;
    [TemplateField] private Sprite? disablePressSprite;

    public event Action<VKUIElementComponent> ClickEvent = static _ => { };

    public override bool IsEnabled
    {
        get => base.IsEnabled;
        set
        {
            base.IsEnabled = value;
            SetSprite(value ? enableSprite : disableSprite);
        }
    }

    protected override bool useFastUpdate => false;

    void IClickHandler.OnClick() => ClickEvent(this);

    void IPressHandler.OnPress(bool isDown)
    {
        // Both press pictures are required, even though a press shows only one. If either is
        // missing, presses leave the picture that IsEnabled has set.
        if (enablePressSprite == null || disablePressSprite == null)
            return;
        SetSprite(IsEnabled ? isDown ? enablePressSprite : enableSprite : isDown ? disablePressSprite : disableSprite);
    }

    private void SetSprite(Sprite? sprite)
    {
        if (spriteRenderer.Exists())
            spriteRenderer.Sprite = sprite;
    }
}
