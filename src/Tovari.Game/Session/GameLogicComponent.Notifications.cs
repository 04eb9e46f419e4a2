namespace Tovari;

public partial class GameLogicComponent
{
    private static readonly Action<object> Nothing = static _ => { };

    private readonly Dictionary<Type, Action<object>> notificationReceiverDictionary = [];

    /// <summary>How the operator reaches this device while the game is closed. Null when he can't.</summary>
    internal string? DeviceToken { get; private set; }

    /// <summary>Adds a handler for notices of exactly this class. One that is added twice runs twice.</summary>
    public void RegisterNotificationReceiver(Type notificationType, Action<object> action)
    {
        CheckNotificationDictionary(notificationType);
        notificationReceiverDictionary[notificationType] += action;
    }

    /// <summary>Makes the handler the only one for notices of this class.</summary>
    internal void ReplaceNotificationReceiver<T>(Action<T> handler)
    {
        UnregisterNotificationReceiver(typeof(T));
        RegisterNotificationReceiver(typeof(T), notice => handler((T)notice));
    }

    /// <summary>Removes one registration of the handler, the latest.</summary>
    public void UnregisterNotificationReceiver(Type notificationType, Action<object> action)
    {
        CheckNotificationDictionary(notificationType);
        notificationReceiverDictionary[notificationType] = notificationReceiverDictionary[notificationType] - action ?? Nothing;
    }

    public void UnregisterNotificationReceiver(Type notificationType) => notificationReceiverDictionary.Remove(notificationType);

    public void UnregisterNotificationReceiverAll() => notificationReceiverDictionary.Clear();

    /// <summary>Hands a notice of the server to its handlers, in the order in which they came. Without any it is dropped.</summary>
    public void ProcessNotificationOnce(object? notification)
    {
        if (notification != null)
            notificationReceiverDictionary.GetValueOrDefault(notification.GetType())?.Invoke(notification);
    }

    /// <summary>A quest would be complete by this machine's count of the play time. With a server its count decides.</summary>
    public void OnPreCompleted(QuestCondition timeCondition)
    {
        if (timeCondition.ConditionType != QuestConditionType.PlayTime)
            return;
        var quests = Player.Instance!.QuestData;
        if (UseNetwork())
            OnAnswered(ExecuteQuestService(new SyncPlayTimeCommand()), time => timeCondition.SyncTime(quests, time));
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
        // Before that the login tells it.
        if (IsFinishedLogin)
            ExecuteServerService(new RegisterDeviceTokenCommand(ApplicationUtils.GetPlatformType(), deviceToken));
    }

    public void OnRegisterDeviceTokenFailed(string error) => LogService.LogOnClient("デバイストークン取得失敗: " + error);

    public void CheckNotificationDictionary(Type notificationType) => notificationReceiverDictionary.TryAdd(notificationType, Nothing);
}
