namespace Tovari;

/// <summary>Shows login bonuses on the home screen.</summary>
public partial class LoginBonusCache
{
    public void EnqueueNotify(LoginBonusNotify notify)
    {
        bonusesWaitingForCampaigns.Add((PlayerId, notify));
        GetSetting(known =>
        {
            EnqueueWaitingBonuses(known);
            // Waits until no window is open. Otherwise the bonus might never be shown: the home screen clears its queue when the player opens a
            // window, and stops reading the queue once it has opened the last entry.
            if (!Player.Instance!.TutorialData.IsNotOver)
                GameEnvironment.GetGameLogicComponent()!.StartCoroutine(SessionRoutines.WaitUntil(static () => GUIFullScreenView.Count == 0, ShowIfAtHome));
        });
    }

    /// <summary>Adds the windows for new bonuses to the queue of the home screen.</summary>
    public void TryPerformLoginBonusResultView()
    {
        if (bonusesWaitingForCampaigns.Count > 0)
            GetSetting(EnqueueWaitingBonuses);
        while (resultQueue.TryDequeue(out var entry))
        {
            if (entry.UserId == PlayerId)
                QueueWindow(entry.Result);
        }
    }

    /// <summary>Shows the bonuses if the player is on the home screen. If he isn't, the home screen shows them when he returns there.</summary>
    private void ShowIfAtHome()
    {
        if (!GameEnvironment.GetGameLogicComponent()!.IsBuildMode || Player.Instance!.TutorialData.IsNotOver)
            return;
        TryPerformLoginBonusResultView();
        BuildMainUIView.StartAutoPerform();
    }

    /// <summary>Updates the quests that the login has advanced, and queues the window for the bonus. Some bonuses have no window.</summary>
    private static void QueueWindow(LoginBonusResult result)
    {
        Player.Instance!.QuestData.SynchronizeConditions(result.QuestConditions);
        if (result.LoginBonusUIType == LoginBonusUIType.Simple)
        {
            var message = new MessageBoxUIAction(result.Campaign.Title, $"{result.Campaign.Body}\n累計{result.TotalDayCount}日目");
            BuildMainUIView.QueueGift(message, message.View);
        }
        else if (result.LoginBonusUIType == LoginBonusUIType.Normal && !(result.Campaign.IsSpecial && result.Campaign.Prizes.Count < result.TotalDayCount))
        {
            var week = new LoginBonusUIAction(result);
            BuildMainUIView.QueueGift(week, week.View);
        }
    }
}
