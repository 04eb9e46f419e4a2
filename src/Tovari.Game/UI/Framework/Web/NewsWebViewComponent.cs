using System.Globalization;
using Tovari.Engine;

namespace Tovari;

/// <summary>Lets the news lead to the screens that they tell of.</summary>
public class NewsWebViewComponent : Component, IVKUIWebViewEventHandler
{
    public void OnReceivedMessage(VKUIWebViewComponent webView, WebViewMessage message)
    {
        if (message.Path != "transition" || !int.TryParse(message.Args.GetValueOrDefault("type"), CultureInfo.InvariantCulture, out var type))
            return;
        // The page comes from outside, and some actions do more than open a menu.
        if (!VKUIActionCallerComponent.IsOpenToPages(type))
            return;
        VKUIActionCallerComponent.Perform((int)UIActionType.CloseAllWindowUIAction, SceneObject);
        VKUIActionCallerComponent.Perform(type, SceneObject);
    }
}
