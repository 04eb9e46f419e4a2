using Tovari.Engine;

namespace Tovari;

/// <summary>Disables features that need a server, and shows the player why.</summary>
public static class OnlineFeatures
{
    public const string OfflineMessage = "通信して遊ぶときに使えます。";

    /// <summary>Whether the game uses a server.</summary>
    public static bool AreAvailable => GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true;

    /// <summary>Returns whether there is no server, and shows the player a message if so.</summary>
    public static bool WarnIfOffline()
    {
        if (AreAvailable)
            return false;
        new NotificationLabelUIAction(OfflineMessage, UIUtils.WARNING_COLOR).Perform();
        return true;
    }

    /// <summary>Returns a button that looks disabled without a server; a tap then shows why.</summary>
    public static GUIControllerInfo GetButton(string name, Action<SceneObject> onClick) => new()
    {
        Name = name,
        Enabled = AreAvailable,
        CallDisableButtonEvent = true,
        ClickEvent = button =>
        {
            if (!WarnIfOffline())
                onClick(button.SceneObject);
        },
    };

    /// <summary>Returns the text for an empty list. Without a server it explains that one is needed.</summary>
    public static string GetEmptyText(string emptyText) => AreAvailable ? emptyText : OfflineMessage;
}
