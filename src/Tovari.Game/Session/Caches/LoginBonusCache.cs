using Tovari.Engine;

namespace Tovari;

/// <summary>A login bonus that the player has received.</summary>
public readonly record struct LoginBonusResult(LoginBonusCampaign Campaign, int TotalDayCount, LoginBonusUIType LoginBonusUIType, QuestCondition[]? QuestConditions);

/// <summary>Caches the campaigns for login bonuses, and stores received bonuses until they are passed to the home screen.</summary>
public partial class LoginBonusCache
{
    /// <summary>Bonuses for the home screen, with the id of the player who received them, because another player may use this machine next.</summary>
    private readonly Queue<(long UserId, LoginBonusResult Result)> resultQueue = [];

    /// <summary>Bonuses whose campaign hasn't been loaded yet.</summary>
    private readonly List<(long UserId, LoginBonusNotify Notice)> bonusesWaitingForCampaigns = [];

    private LoginBonusSetting? setting;

    public static LoginBonusCache Instance => World.Current.State<LoginBonusCache>();

    private static long PlayerId => Player.Instance!.Id;

    /// <summary>Loads the campaigns in advance.</summary>
    public void Create() => GetSetting(static _ => { });

    /// <summary>Clears the campaigns, which may change until the next login. The stored bonuses are kept.</summary>
    public void Clear() => setting = null;

    /// <summary>Passes the campaigns to the callback, which is never called without a server or if the request fails.</summary>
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

    private void EnqueueWaitingBonuses(LoginBonusSetting loadedSetting)
    {
        foreach (var (userId, notice) in bonusesWaitingForCampaigns)
        {
            if (loadedSetting.Campaigns.TryGetValue(notice.LoginBonusId, out var campaign))
                resultQueue.Enqueue((userId, new LoginBonusResult(campaign, notice.DayCount, notice.LoginBonusUIType, notice.QuestData)));
            else
                LogService.LogError($"[LoginBonus] 知らないログボがきたー id:{notice.LoginBonusId}, days:{notice.DayCount}");
        }
        bonusesWaitingForCampaigns.Clear();
    }
}
