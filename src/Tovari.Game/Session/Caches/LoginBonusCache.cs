using Tovari.Engine;

namespace Tovari;

/// <summary>A login bonus that waits to be shown.</summary>
public readonly record struct LoginBonusResult(LoginBonusCampaign Campaign, int TotalDayCount, LoginBonusUIType LoginBonusUIType, QuestCondition[]? QuestConditions);

/// <summary>The login bonuses that the server has given and the player hasn't seen yet.</summary>
public partial class LoginBonusCache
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
