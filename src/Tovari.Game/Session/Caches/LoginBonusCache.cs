using Tovari.Engine;

namespace Tovari;

/// <summary>The login bonuses that the server has given and the player hasn't seen yet.</summary>
public class LoginBonusCache
{
    private readonly Queue<(LoginBonusCampaign Campaign, LoginBonusNotify Notice)> resultQueue = [];
    private LoginBonusSetting? setting;

    public static LoginBonusCache Instance => World.Current.State<LoginBonusCache>();

    /// <summary>The campaigns may change until the next login. What was given stays to be shown.</summary>
    public void Clear() => setting = null;

    public void EnqueueNotify(LoginBonusNotify notify) => GetSetting(known =>
    {
        if (known.Campaigns.TryGetValue(notify.LoginBonusId, out var campaign))
            resultQueue.Enqueue((campaign, notify));
        else
            LogService.LogError($"[LoginBonus] 知らないログボがきたー id:{notify.LoginBonusId}, days:{notify.DayCount}");
    });

    /// <summary>Has the home screen tell of every bonus, one after another.</summary>
    public void TryPerformLoginBonusResultView()
    {
        while (resultQueue.TryDequeue(out var result))
        {
            var (campaign, notice) = result;
            Player.Instance!.QuestData.SynchronizeConditions(notice.QuestData);
            if (notice.LoginBonusUIType == LoginBonusUIType.None)
                continue;
            var text = $"{campaign.Body}\n累計{notice.DayCount}日目";
            if (campaign.GetPrize(notice.DayCount) is { } prize)
                text += $"\n{prize.Data.ProductName}×{prize.Amount.InitializeAmount}獲得！";
            var message = new MessageBoxUIAction(campaign.Title, text);
            BuildMainUIView.AddAutoPerform(message, message.View);
        }
    }

    private void GetSetting(Action<LoginBonusSetting> callback)
    {
        if (setting != null)
        {
            callback(setting);
            return;
        }
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.WhenAnswered(session.ExecutePlayerService(new GetLoginBonusSettingCommand()), answer => callback(setting = answer));
    }
}
