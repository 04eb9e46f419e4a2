using Tovari.Engine;

namespace Tovari;

/// <summary>Takes the touches of a page and tells which link they hit.</summary>
public class PageLinkComponent : Component, IClickHandler
{
    [TemplateField] private Label? text;

    public event Action<string>? LinkClicked;

    void IClickHandler.OnClick()
    {
        if (text.Exists() && text.Layout.LinkAt(InterfaceTouch.Current.PlaceOn(text.Transform)) is { } address)
            LinkClicked?.Invoke(address);
    }
}
