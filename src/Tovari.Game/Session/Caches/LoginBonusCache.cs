using Tovari.Engine;

namespace Tovari;

/// <summary>A login bonus that waits to be shown.</summary>
public readonly record struct LoginBonusResult(LoginBonusCampaign Campaign, int TotalDayCount, LoginBonusUIType LoginBonusUIType, QuestCondition[]? QuestConditions);

/// <summary>The login bonuses that the server has given and the player hasn't seen yet.</summary>
public class LoginBonusCache
{
    /// <summary>With whose they are: the next player on this machine has nothing to do with them.</summary>
    private readonly Queue<(long UserId, LoginBonusResult Result)> resultQueue = [];

    /// <summary>Those whose campaign isn't known yet.</summary>
    private readonly List<(long UserId, LoginBonusNotify Notice)> unknown = [];

    private LoginBonusSetting? setting;

    public static LoginBonusCache Instance => World.Current.State<LoginBonusCache>();

    private static long PlayerId => Player.Instance!.Id;

    /// <summary>Asks for the campaigns before the first bonus comes.</summary>
    public void Create() => GetSetting(static _ => { });

    /// <summary>The campaigns may change until the next login. What was given stays to be shown.</summary>
    public void Clear() => setting = null;

    /// <summary>Without a server there are none, and the callback never runs.</summary>
    public void GetSetting(Action<LoginBonusSetting> callback)
    {
        if (setting != null)
        {
            callback(setting);
            return;
        }
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.WhenAnswered(session.ExecutePlayerService(new GetLoginBonusSettingCommand()), answer => callback(setting = answer));
    }

    public void EnqueueNotify(LoginBonusNotify notify)
    {
        unknown.Add((PlayerId, notify));
        GetSetting(known =>
        {
            FindCampaigns(known);
            if (Player.Instance!.TutorialData.IsNotOver)
                return;
            if (GUIViewNGUI.GetFirstView<BuildMainUIView>() != null && !GUIStackableView.IsWindowStackEmpty)
            {
                // Opening a window by hand empties the home screen's queue, so it comes there only when none is open.
                GameEnvironment.GetGameLogicComponent()!.StartCoroutine(SessionWaits.Until(static () => GUIFullScreenView.Count == 0, ShowAtHome));
                return;
            }
            TryPerformLoginBonusResultView();
            // A popup that is open leads on to it when it closes.
            if (GUIFullScreenView.Count == 0)
                BuildMainUIView.StartAutoPerform();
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

    private void FindCampaigns(LoginBonusSetting known)
    {
        foreach (var (userId, notice) in unknown)
        {
            if (known.Campaigns.TryGetValue(notice.LoginBonusId, out var campaign))
                resultQueue.Enqueue((userId, new LoginBonusResult(campaign, notice.DayCount, notice.LoginBonusUIType, notice.QuestData)));
            else
                LogService.LogError($"[LoginBonus] 知らないログボがきたー id:{notice.LoginBonusId}, days:{notice.DayCount}");
        }
        unknown.Clear();
    }
}
