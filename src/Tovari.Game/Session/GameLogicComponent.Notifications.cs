namespace Tovari;

public partial class GameLogicComponent
{
    private static readonly Action<object> EmptyHandler = static _ => { };

    private readonly Dictionary<Type, Action<object>> notificationReceiverDictionary = [];

    /// <summary>Push token of this device; null if there is none yet, or if push notifications can't reach the device.</summary>
    internal string? DeviceToken { get; private set; }

    /// <summary>Adds a handler for notifications of exactly this class. A handler that is added twice is called twice.</summary>
    public void RegisterNotificationReceiver(Type notificationType, Action<object> action)
    {
        CheckNotificationDictionary(notificationType);
        notificationReceiverDictionary[notificationType] += action;
    }

    /// <summary>Replaces all handlers for notifications of this class.</summary>
    internal void ReplaceNotificationReceiver<T>(Action<T> handler)
    {
        UnregisterNotificationReceiver(typeof(T));
        RegisterNotificationReceiver(typeof(T), notice => handler((T)notice));
    }

    /// <summary>Removes the latest registration of the handler.</summary>
    public void UnregisterNotificationReceiver(Type notificationType, Action<object> action)
    {
        CheckNotificationDictionary(notificationType);
        notificationReceiverDictionary[notificationType] = notificationReceiverDictionary[notificationType] - action ?? EmptyHandler;
    }

    public void UnregisterNotificationReceiver(Type notificationType) => notificationReceiverDictionary.Remove(notificationType);

    public void UnregisterNotificationReceiverAll() => notificationReceiverDictionary.Clear();

    /// <summary>Passes a notification from the server to its handlers, in the order of their registration. Without handlers it is ignored.</summary>
    public void ProcessNotificationOnce(object? notification)
    {
        if (notification != null)
            notificationReceiverDictionary.GetValueOrDefault(notification.GetType())?.Invoke(notification);
    }

    /// <summary>Called when this client has counted enough play time for a condition of a quest. With a server, the server's count decides.</summary>
    public void OnPreCompleted(QuestCondition timeCondition)
    {
        if (timeCondition.ConditionType != QuestConditionType.PlayTime)
            return;
        var quests = Player.Instance!.QuestData;
        if (UseNetwork())
            WhenAnsweredWithoutBlocking(ExecuteQuestService(new SyncPlayTimeCommand()), time => timeCondition.SyncTime(quests, time));
        else
            timeCondition.SyncTime(quests, quests.GetGlobalCount(timeCondition.ConditionId));
    }

    public void OnRegisterDeviceToken(string? deviceToken)
    {
        if (string.IsNullOrEmpty(deviceToken))
            return;
        LogService.LogOnClient("デバイストークン取得: " + deviceToken);
        if (deviceToken == DeviceToken)
            return;
        DeviceToken = deviceToken;
        // Before the login there is no need to send the token: the login contains it.
        if (IsFinishedLogin)
            ExecuteServerService(new RegisterDeviceTokenCommand(ApplicationUtils.GetPlatformType(), deviceToken));
    }

    public void OnRegisterDeviceTokenFailed(string error) => LogService.LogOnClient("デバイストークン取得失敗: " + error);

    /// <summary>Ensures that the dictionary contains an entry for the class.</summary>
    public void CheckNotificationDictionary(Type notificationType) => notificationReceiverDictionary.TryAdd(notificationType, EmptyHandler);
}
