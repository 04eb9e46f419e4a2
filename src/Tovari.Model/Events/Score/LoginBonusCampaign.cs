namespace Tovari;

/// <summary>Pays the player for each day on which he logs in. The server decides who has earned what.</summary>
[WireType]
public class LoginBonusCampaign
{
    public int Id { get; set; }

    public string Title { get; set; } = "";

    public string Body { get; set; } = "";

    public DateTime StartTimestamp { get; set; }

    /// <summary>The first moment after the campaign.</summary>
    public DateTime EndTimestamp { get; set; }

    /// <summary>Days until the prizes begin anew, or end if the campaign is special.</summary>
    public int DayCount { get; set; }

    public bool IsSpecial { get; set; }

    /// <summary>By day, from 1.</summary>
    public Dictionary<int, List<ItemSet>> Prizes { get; set; } = [];

    /// <summary>Higher ones come first.</summary>
    public int Priority { get; set; }

    public LoginBonusUIType LoginBonusUIType { get; set; }

    /// <param name="day">The player's day in the campaign, from 1.</param>
    /// <returns>Null for a day without a prize.</returns>
    public ItemSet.Content? GetPrize(int day)
    {
        if (day < 1 || DayCount < 1 || IsSpecial && day > DayCount)
            return null;
        var prize = Prizes.GetValueOrDefault((day - 1) % DayCount + 1)?.FirstOrDefault()?.Contents.FirstOrDefault();
        return prize is { Amount.InitializeAmount: > 0 } ? prize : null;
    }
}

[WireType]
public class LoginBonusSetting
{
    public Dictionary<int, LoginBonusCampaign> Campaigns { get; set; } = [];
}

[WireType]
public class GetLoginBonusSettingCommand : ServiceFunctionCommand<LoginBonusSetting, PlayerService>
{
    public override LoginBonusSetting Execute(PlayerService service) => service.GetLoginBonusSetting();
}
