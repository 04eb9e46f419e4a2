using Tovari.Engine;

namespace Tovari;

/// <summary>Fixed ids for notifications of which there is never more than one. EMPTY_ID stands for no notification.</summary>
public enum AlertId : byte
{
    EMPTY_ID,
    COMEBACK_ID,
    SCOREEVENT_RESOURCE_MAX,
}

/// <summary>
/// Schedules notifications that remind players of the game: when a building is finished, when the resource for event battles is full, or after a week
/// without playing.
/// </summary>
public static class LocalNotificationUtilities
{
    private static readonly TimeSpan COMEBACK_SPAN = TimeSpan.FromDays(7);
    private static readonly TimeSpan COMEBACK_REGISTER_SPAN = TimeSpan.FromMinutes(10);

    /// <summary>Schedules the notifications on this device. If null, ids are assigned as usual, but no notification appears.</summary>
    public static INoticeDevice? Device
    {
        get => CurrentState.Device;
        set => CurrentState.Device = value;
    }

    internal static Func<bool> AreNotificationsEnabled { get; set; } = static () => true;

    private static State CurrentState => World.Current.State<State>();

    /// <summary>Raised when the player's next notification id has been used, so that the session increases it.</summary>
    internal static event Action? NextIdUsed;

    /// <summary>Schedules a notification and returns its id. Does nothing for id 0.</summary>
    public static int Register(int alertId, string alertBody, TimeSpan timeSpan)
    {
        if (alertId == 0)
            return 0;
        if (timeSpan <= TimeSpan.Zero)
            throw new ArgumentException("Schedule local notification: timeSpan <= TimeSpan.Zero");
        LogService.LogOnClient($"デバイス通知生成 id:{alertId} body:{alertBody} time:{timeSpan}");
        Device?.Schedule(alertId, alertBody, (int)timeSpan.TotalSeconds);
        return alertId;
    }

    public static void TryRegister(AlertId alertId, string alertBody, TimeSpan timeSpan)
    {
        if (alertId != AlertId.EMPTY_ID && AreNotificationsEnabled())
            Register((int)alertId, alertBody, timeSpan);
    }

    /// <summary>
    /// Schedules a notification with the player's next id and returns this id. Returns 0 if there is no player or he wants no notifications.
    /// </summary>
    public static int TryRegister(string alertBody, TimeSpan timeSpan)
    {
        if (!AreNotificationsEnabled() || GameEnvironment.GetCurrentPlayer() is not { } player)
            return 0;
        var id = Register(player.AlertIdAllocator.AlertSequence, alertBody, timeSpan);
        NextIdUsed?.Invoke();
        return id;
    }

    /// <summary>
    /// Schedules a notification for the end of an element's construction or upgrade. Returns its id, or 0 if there is no notification.
    /// </summary>
    public static int TryRegister(MapElement mapElement)
    {
        var span = GetTimeSpan(mapElement);
        return span <= TimeSpan.Zero || mapElement.MapType is MapType.HQ or MapType.Obstacle or MapType.Decoration
            ? 0
            : TryRegister(GetAlertBody(mapElement), span);
    }

    /// <summary>Reschedules the notification of an element whose construction or upgrade ends earlier than planned.</summary>
    public static void Reschedule(MapElement mapElement)
    {
        var remaining = mapElement.GetRemainingBuildTime();
        if (remaining > TimeSpan.Zero && AreNotificationsEnabled())
            Register(mapElement.BuildAlertId, GetAlertBody(mapElement), remaining);
    }

    public static void Unregister(int alertId)
    {
        if (alertId == 0)
            return;
        LogService.LogOnClient($"デバイス通知削除 id:{alertId}");
        Device?.Cancel(alertId);
    }

    public static void Unregister(AlertId alertId) => Unregister((int)alertId);

    public static void Unregister(MapElement elem) => Unregister(elem.BuildAlertId);

    public static void UnregisterAll() => Device?.CancelAll();

    /// <summary>Schedules the notification that appears after a week without playing. Regular calls during the game postpone it.</summary>
    public static void TryRegisterComebackAlert()
    {
        if (GameEnvironment.GetCurrentPlayer() is not { TutorialData.IsNotOver: false })
            return;
        var now = DateTime.Now;
        if (now - CurrentState.LastUpdateComebackNotifyDate < COMEBACK_REGISTER_SPAN)
            return;
        Unregister(AlertId.COMEBACK_ID);
        TryRegister(AlertId.COMEBACK_ID, UIStrings.Get("COMEBACK"), COMEBACK_SPAN);
        CurrentState.LastUpdateComebackNotifyDate = now;
    }

    public static void UnRegisterScoreEvent() => Unregister(AlertId.SCOREEVENT_RESOURCE_MAX);

    /// <summary>
    /// Reschedules the notification that the resource for event battles is full. Schedules none if the resource won't be full before the end of the
    /// event, because it is worthless after that.
    /// </summary>
    public static void TryRegisterScoreEventResourceMax(IEventPlayer? eventPlayer)
    {
        UnRegisterScoreEvent();
        if (eventPlayer == null || eventPlayer.ChallengeResource.IsMax())
            return;
        var remaining = eventPlayer.ChallengeResource.GetRemainingTimeToMax();
        if (TimeService.GetCurrentServerTime() + remaining < ((IEndDate)eventPlayer.EventMaster).EndDate)
            TryRegister(AlertId.SCOREEVENT_RESOURCE_MAX, UIStrings.Get("SCORE_EVENT_NOTIFICATION_RESOURCE_MAX"), remaining);
    }

    /// <summary>
    /// Returns the remaining time of a construction. For an existing building, returns the duration of the upgrade to its next level, or zero if
    /// there is none.
    /// </summary>
    public static TimeSpan GetTimeSpan(MapElement mapElement)
        => !mapElement.IsCreated() ? mapElement.GetRemainingBuildTime()
        : mapElement.GetUpgradeMaster() is { } next ? MapElementExtensions.GetTotalBuildTime(next)
        : TimeSpan.Zero;

    public static string GetAlertBody(MapElement mapElement)
        => UIStrings.Get(mapElement.IsCreated() ? "LEVEL_UPGRADED_2" : "BUILDING_FINISHED", NameUtils.GetElementDisplayName(mapElement));

    private class State
    {
        public INoticeDevice? Device { get; set; }

        /// <summary>When the game last tried to schedule the notification that appears after a week without playing.</summary>
        public DateTime LastUpdateComebackNotifyDate { get; set; }
    }
}
