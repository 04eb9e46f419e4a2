namespace Tovari;

/// <summary>Notices that the operator sends to every phone. None come to a desktop.</summary>
public static class RemoteNotificationUtilities
{
    public static void StartPushMessaging()
    {
    }

    /// <summary>Follows the player's switch for notices.</summary>
    public static void ApplyTopicsState()
    {
    }
}
