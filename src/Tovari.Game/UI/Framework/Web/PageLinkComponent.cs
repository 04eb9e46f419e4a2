using Tovari.Engine;

namespace Tovari;

/// <summary>Finds out which link of a page was clicked.</summary>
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
