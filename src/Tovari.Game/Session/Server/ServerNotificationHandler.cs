/*
 * Connects the server's notifications to the session, its dialogs and the player's data. The
 * registration is split into three methods because the handlers need different things to exist:
 * the maintenance notice works before the login, the connection handlers after it, and the player
 * handlers need the loaded record. The object keeps no state besides the session, so each step can
 * use a new instance.
 */
namespace Tovari;

internal sealed class ServerNotificationHandler(GameLogicComponent session)
{
    /// <summary>Called before the login, because the server can also announce a maintenance while the player has to wait for his login.</summary>
    public void RegisterMaintenanceHandler() => session.ReplaceNotificationReceiver<MaintenanceNotify>(notice =>
    {
        session.IsMaintenanceCountdown = true;
        var message = $"{notice.Minutes}分後にメンテナンスを実施いたします。今しばらくお待ちください。";
        var notification = new NotificationLabelUIAction(message, UIUtils.WARNING_COLOR);
        // Has to be set before the notification is handed over, so that the announcement isn't
        // closed together with a screen.
        notification.View.ClosesWithScreen = false;
        session.ShowNotificationAfterLoad(notification);
    });

    /// <summary>Called after the login.</summary>
    public void RegisterConnectionHandlers()
    {
        session.ReplaceNotificationReceiver<DisconnectionNotify>(notice =>
        {
            // The hash tells which connection the notice is about. A notice about another one is
            // ignored, so that it doesn't end this session.
            if (!session.IsAboutOtherConnection(notice.Hash))
                session.CreateDisconnectionDialog();
        });
        session.ReplaceNotificationReceiver<PleaseSendClientLogNotify>(static _ => ClientLogManager.SendLog());
        session.ReplaceNotificationReceiver<DesyncNotify>(notice =>
        {
            LogService.LogError($"DesyncNotify[error:{notice.Details}]");
            session.ShowRestartDialog("情報", "同期ズレが発生しています。", native: false, isMaint: false);
        });
        session.ReplaceNotificationReceiver<NeedRefleshFriendListNotify>(static _ => FriendCache.Instance.Refresh());
        session.ReplaceNotificationReceiver<NeedRefleshTimeLineNotify>(static _ => TimeLineCache.GetOwn().Refresh());
    }

    /// <summary>Called after the player's record was loaded, because the handlers use it.</summary>
    public void RegisterPlayerHandlers()
    {
        session.ReplaceNotificationReceiver<LoginBonusNotify>(static notice => GameLogicComponent.Screens.EnqueueLoginBonus(notice));
        // The notice carries only the type of the conditions. Their values are requested from the
        // server and arrive later in SynchronizeQuestConditions.
        session.ReplaceNotificationReceiver<UpdateQuestConditionNotify>(
            notice => SynchronizeQuestConditions(session.ExecuteQuestService(new GetQuestConditionsCommand(notice.Type))));
        session.ReplaceNotificationReceiver<NeedApplyQuestConditionQueueNotify>(
            _ => SynchronizeQuestConditions(session.ExecuteQuestService(new ApplyQuestUpdateQueueCommand())));
        session.ReplaceNotificationReceiver<ActivateStoryNotify>(notice =>
        {
            // The database is null until the server's answer with it has arrived. An activation
            // before that is only logged.
            if (session.StoryDatabase is { } stories)
                stories.TryAddAvailableEventStory(notice.ParentId, notice.StoryId);
            else
                LogService.LogWarning("ストーリーの有効化に失敗しました。");
        });
    }

    /// <summary>
    /// Shared by both quest notifications. The player can go on while the answer is under way, and
    /// Player.Instance is read only when it arrives, so the record must exist by then.
    /// </summary>
    private void SynchronizeQuestConditions(IFunctionFuture<QuestConditionData[]>? answer)
        => session.WhenAnsweredWithoutBlocking(answer, static counts => Player.Instance!.QuestData.SynchronizeConditions(counts));
}
