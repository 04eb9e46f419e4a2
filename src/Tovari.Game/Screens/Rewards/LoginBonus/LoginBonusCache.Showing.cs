namespace Tovari;

/// <summary>Shows them on the home screen, at the next moment that suits.</summary>
public partial class LoginBonusCache
{
    public void EnqueueNotify(LoginBonusNotify notify)
    {
        unknown.Add((PlayerId, notify));
        GetSetting(known =>
        {
            FindCampaigns(known);
            // Opening a window by hand empties the home screen's queue, and what has opened by itself may lead on to nothing: so it comes there
            // only when none is open.
            if (!Player.Instance!.TutorialData.IsNotOver)
                GameEnvironment.GetGameLogicComponent()!.StartCoroutine(SessionWaits.Until(static () => GUIFullScreenView.Count == 0, ShowAtHome));
        });
    }

    /// <summary>Has the home screen tell of every bonus, one after another.</summary>
    public void TryPerformLoginBonusResultView()
    {
        if (unknown.Count > 0)
            GetSetting(FindCampaigns);
        while (resultQueue.TryDequeue(out var waiting))
        {
            if (waiting.UserId == PlayerId)
                Show(waiting.Result);
        }
    }

    /// <summary>For a player who is at home already. The way home from a battle or the tutorial leads to it by itself.</summary>
    private void ShowAtHome()
    {
        if (!GameEnvironment.GetGameLogicComponent()!.IsBuildMode || Player.Instance!.TutorialData.IsNotOver)
            return;
        TryPerformLoginBonusResultView();
        BuildMainUIView.StartAutoPerform();
    }

    private static void Show(LoginBonusResult result)
    {
        Player.Instance!.QuestData.SynchronizeConditions(result.QuestConditions);
        if (result.LoginBonusUIType == LoginBonusUIType.Simple)
        {
            var message = new MessageBoxUIAction(result.Campaign.Title, $"{result.Campaign.Body}\n累計{result.TotalDayCount}日目");
            BuildMainUIView.AddPresent(message, message.View);
        }
        else if (result.LoginBonusUIType == LoginBonusUIType.Normal && !(result.Campaign.IsSpecial && result.Campaign.Prizes.Count < result.TotalDayCount))
        {
            var week = new LoginBonusUIAction(result);
            BuildMainUIView.AddPresent(week, week.View);
        }
    }
}
