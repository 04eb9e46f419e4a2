using Tovari.Engine;

namespace Tovari;

/// <summary>Raises an event when the player clicks a link on a page.</summary>
public class PageLinkComponent : Component, IClickHandler
{
    [TemplateField] private Label? text;

    public event Action<string>? LinkClicked;

    void IClickHandler.OnClick()
    {
        if (text.Exists() && text.Layout.FindLinkAt(InterfaceTouch.Current.GetPositionOn(text.Transform)) is { } address)
            LinkClicked?.Invoke(address);
    }
}
