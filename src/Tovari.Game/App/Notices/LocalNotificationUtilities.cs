namespace Tovari;

/// <summary>The numbers of notices of which there is only one.</summary>
public enum AlertId : byte
{
    EMPTY_ID,
    COMEBACK_ID,
    SCOREEVENT_RESOURCE_MAX,
}

/// <summary>Notices that a phone shows while the game isn't running. A desktop has none: nothing is ever planned here.</summary>
public static class LocalNotificationUtilities
{
    /// <summary>The notice's number, to be kept by what it is about; 0 for none.</summary>
    public static int TryRegister(MapElement mapElement) => 0;

    public static void TryRegister(AlertId alertId, string alertBody, TimeSpan timeSpan)
    {
    }

    public static void Unregister(MapElement elem)
    {
    }

    public static void UnregisterAll()
    {
    }
}
