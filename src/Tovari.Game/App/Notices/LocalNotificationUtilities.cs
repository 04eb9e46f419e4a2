using Tovari.Engine;

namespace Tovari;

/// <summary>The numbers of notices of which there is only one.</summary>
public enum AlertId : byte
{
    EMPTY_ID,
    COMEBACK_ID,
    SCOREEVENT_RESOURCE_MAX,
}

/// <summary>Plans the notices that bring players back: a building is finished, a resource is full, nobody was here for a week.</summary>
public static class LocalNotificationUtilities
{
    private static readonly TimeSpan COMEBACK_SPAN = TimeSpan.FromDays(7);
    private static readonly TimeSpan COMEBACK_REGISTER_SPAN = TimeSpan.FromMinutes(10);

    /// <summary>Null: everything is planned as usual, and nothing shown.</summary>
    public static INoticeDevice? Device
    {
        get => Own.Device;
        set => Own.Device = value;
    }

    /// <summary>Whether there is a player who wants notices. His session knows.</summary>
    internal static Func<bool> IsWanted { get; set; } = static () => true;

    private static State Own => World.Current.State<State>();

    /// <summary>The player's record must count on.</summary>
    internal static event Action? NumberTaken;

    /// <summary>Gives the number back; 0 plans nothing.</summary>
    public static int Register(int alertId, string alertBody, TimeSpan timeSpan)
    {
        if (alertId == 0)
            return 0;
        if (timeSpan <= TimeSpan.Zero)
            throw new ArgumentException("Schedule local notification: timeSpan <= TimeSpan.Zero");
        LogService.LogOnClient($"デバイス通知生成 id:{alertId} body:{alertBody} time:{timeSpan}");
        Device?.Show(alertId, alertBody, (int)timeSpan.TotalSeconds);
        return alertId;
    }

    public static void TryRegister(AlertId alertId, string alertBody, TimeSpan timeSpan)
    {
        if (alertId != AlertId.EMPTY_ID && IsWanted())
            Register((int)alertId, alertBody, timeSpan);
    }

    /// <summary>Takes the player's next number; 0 when he wants no notices.</summary>
    public static int TryRegister(string alertBody, TimeSpan timeSpan)
    {
        if (!IsWanted() || GameEnvironment.GetCurrentPlayer() is not { } player)
            return 0;
        var id = Register(player.AlertIdAllocator.AlertSequence, alertBody, timeSpan);
        NumberTaken?.Invoke();
        return id;
    }

    /// <summary>For when the element's construction or upgrade is over. The element keeps the number, 0 for none.</summary>
    public static int TryRegister(MapElement mapElement)
    {
        var span = GetTimeSpan(mapElement);
        return span <= TimeSpan.Zero || mapElement.MapType is MapType.HQ or MapType.Obstacle or MapType.Decoration
            ? 0
            : TryRegister(GetAlertBody(mapElement), span);
    }

    /// <summary>The element's work ends sooner than it was announced.</summary>
    public static void Hasten(MapElement mapElement)
    {
        var left = mapElement.GetRemainingBuildTime();
        if (left > TimeSpan.Zero && IsWanted())
            Register(mapElement.BuildAlertId, GetAlertBody(mapElement), left);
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

    /// <summary>Keeps the reminder a week ahead for as long as somebody plays.</summary>
    public static void TryRegisterComebackAlert()
    {
        if (GameEnvironment.GetCurrentPlayer() is not { TutorialData.IsNotOver: false })
            return;
        var now = DateTime.Now;
        if (now - Own.LastUpdateComebackNotifyDate < COMEBACK_REGISTER_SPAN)
            return;
        Unregister(AlertId.COMEBACK_ID);
        TryRegister(AlertId.COMEBACK_ID, UIStrings.Get("COMEBACK"), COMEBACK_SPAN);
        Own.LastUpdateComebackNotifyDate = now;
    }

    public static void UnRegisterScoreEvent() => Unregister(AlertId.SCOREEVENT_RESOURCE_MAX);

    /// <summary>For every change of the resource. After the event's end a full one is worth nothing.</summary>
    public static void TryRegisterScoreEventResourceMax(IEventPlayer? eventPlayer)
    {
        UnRegisterScoreEvent();
        if (eventPlayer == null || eventPlayer.ChallengeResource.IsMax())
            return;
        var remaining = eventPlayer.ChallengeResource.GetRemainingTimeToMax();
        if (TimeService.GetCurrentServerTime() + remaining < ((IEndDate)eventPlayer.EventMaster).EndDate)
            TryRegister(AlertId.SCOREEVENT_RESOURCE_MAX, UIStrings.Get("SCORE_EVENT_NOTIFICATION_RESOURCE_MAX"), remaining);
    }

    /// <summary>What is left of a construction; for a building that stands, what its next level takes.</summary>
    public static TimeSpan GetTimeSpan(MapElement mapElement)
        => !mapElement.IsCreated() ? mapElement.GetRemainingBuildTime()
        : mapElement.GetUpgradeMaster() is { } next ? MapElementExtensions.GetTotalBuildTime(next)
        : TimeSpan.Zero;

    public static string GetAlertBody(MapElement mapElement)
        => UIStrings.Get(mapElement.IsCreated() ? "LEVEL_UPGRADED_2" : "BUILDING_FINISHED", NameUtils.GetElementDisplayName(mapElement));

    private class State
    {
        public INoticeDevice? Device { get; set; }

        public DateTime LastUpdateComebackNotifyDate { get; set; }
    }
}
