namespace Tovari.Server;

/// <summary>Number of days with a login bonus and the last such day, by user id.</summary>
public sealed class LoginDays
{
    public Dictionary<long, LoginDay> ByUser { get; set; } = [];
}

public sealed record LoginDay(int Count, DateTime Last);

/// <summary>Grants login bonuses. The prizes are sent by letter and start again after the seventh bonus.</summary>
internal sealed class LoginBonuses(GameServer server)
{
    public static LoginBonusSetting Setting
    {
        get
        {
            var campaign = LoginBonusCampaign.CreateNormal(
                LoginBonusNotify.QUEST_LOGIN_BONUS_ID, "ログインボーナス", "今日も来てくれてありがとう！", new DateTime(2020, 1, 1), new DateTime(2100, 1, 1), 7, 0, LoginBonusUIType.Normal);
            for (var day = 1; day <= campaign.DayCount; day++)
                campaign.AddPrize(day, GetPrize(day));
            var setting = new LoginBonusSetting();
            setting.AddCampaign(campaign);
            return setting;
        }
    }

    /// <summary>Grants today's bonus if the user hasn't received it yet. Grants none on the day on which the account was created.</summary>
    public void GrantDailyBonus(Account account)
    {
        var days = server.GetState<LoginDays>().ByUser;
        var before = days.GetValueOrDefault(account.Id);
        var today = TimeService.UtcNow.Date;
        if (before?.Last == today || account.InstallTime.Date == today)
            return;
        var count = (before?.Count ?? 0) + 1;
        days[account.Id] = new LoginDay(count, today);
        server.Save<LoginDays>();
        var campaign = Setting.Campaigns[LoginBonusNotify.QUEST_LOGIN_BONUS_ID];
        if (campaign.TryGetPrizes(count, out var prizes))
            prizes.ForEach(prize => new Letters(server).Send(account, campaign.Title, $"{count}日目のログインボーナスです。", prize));
        account.Session?.Notify(new LoginBonusNotify { DayCount = count, LoginBonusId = campaign.Id, LoginBonusUIType = campaign.LoginBonusUIType });
    }

    private static ItemSet GetPrize(int day) => (day % 7) switch
    {
        1 => ItemSet.CreateByNotGemsResource(ResourceType.Wheat, 200),
        2 => ItemSet.CreateByNotGemsResource(ResourceType.Gold, 200),
        3 => ItemSet.CreateByFreeGems(20),
        4 => ItemSet.CreateByNotGemsResource(ResourceType.Milk, 100),
        5 => ItemSet.CreateByNotGemsResource(ResourceType.Wheat, 500),
        6 => ItemSet.CreateByCardType(Player.INITIAL_CARD_ID, 0, 0, 1),
        _ => ItemSet.CreateByFreeGems(100),
    };
}
