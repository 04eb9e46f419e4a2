using System.Globalization;
using Tovari.Engine;

namespace Tovari;

/// <summary>Opens screens of the game from links in the news.</summary>
public class NewsWebViewComponent : Component, IVKUIWebViewEventHandler
{
    public void OnReceivedMessage(VKUIWebViewComponent webView, WebViewMessage message)
    {
        if (message.Path != "transition" || !int.TryParse(message.Args.GetValueOrDefault("type"), CultureInfo.InvariantCulture, out var type))
            return;
        // The page can come from the server, so its links may only open menus.
        if (!VKUIActionCallerComponent.IsAllowedInNewsPages(type))
            return;
        VKUIActionCallerComponent.Perform((int)UIActionType.CloseAllWindowUIAction, SceneObject);
        VKUIActionCallerComponent.Perform(type, SceneObject);
    }
}
