using Tovari.Engine;

namespace Tovari;

/// <summary>Other players are only on a server. Whoever looks for them without one is told so.</summary>
public static class OnlineOnly
{
    public const string Reason = "通信して遊ぶときに使えます。";

    /// <summary>There is a server. What needs one looks closed otherwise.</summary>
    public static bool IsOpen => GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true;

    /// <summary>True without a server, and then the player has been told.</summary>
    public static bool Refuses()
    {
        if (IsOpen)
            return false;
        new NotificationLabelUIAction(Reason, UIUtils.WARNING_COLOR).Perform();
        return true;
    }

    /// <summary>A button that looks closed without a server, and then tells why.</summary>
    public static GUIControllerInfo GetDoor(string name, Action<SceneObject> open) => new()
    {
        Name = name,
        Enabled = IsOpen,
        CallDisableButtonEvent = true,
        ClickEvent = button =>
        {
            if (!Refuses())
                open(button.SceneObject);
        },
    };

    /// <summary>What an empty list says.</summary>
    public static string GetEmptyText(string emptyText) => IsOpen ? emptyText : Reason;
}
