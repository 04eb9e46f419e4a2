using System.Diagnostics.CodeAnalysis;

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

    /// <summary>Its prizes begin anew after so many days.</summary>
    /// <param name="endTimestamp">Only its date counts: campaigns end at the time of day at which they began.</param>
    public static LoginBonusCampaign CreateNormal(
        int id, string title, string body, DateTime startTimestamp, DateTime endTimestamp, int prizeDayCount, int priority, LoginBonusUIType loginBonusUIType)
        => Create(id, title, body, startTimestamp, endTimestamp.Date + startTimestamp.TimeOfDay, prizeDayCount, false, priority, loginBonusUIType);

    /// <summary>Runs through its days once.</summary>
    public static LoginBonusCampaign CreateSpecial(
        int id, string title, string body, DateTime startTimestamp, int totalDayCount, int priority, LoginBonusUIType loginBonusUIType)
        => Create(id, title, body, startTimestamp, startTimestamp.AddDays(totalDayCount), totalDayCount, true, priority, loginBonusUIType);

    public bool IsEnded(DateTime datetime) => EndTimestamp <= datetime;

    public bool IsEnable(DateTime datetime) => StartTimestamp <= datetime && !IsEnded(datetime);

    /// <summary>From 1, in spans of 24 hours; −1 while the campaign isn't on.</summary>
    public int GetDayNumber(DateTime datetime) => IsEnable(datetime) ? (datetime - StartTimestamp).Days + 1 : -1;

    public void AddPrize(int dayCount, ItemSet prize)
    {
        if (dayCount < 0 || dayCount > DayCount)
            throw new ArgumentException($"無効なログインボーナス報酬です Id:{Id}, 有効期間:{DayCount}日間, 報酬対象:{dayCount}日目");
        if (!Prizes.TryGetValue(dayCount, out var prizes))
            Prizes.Add(dayCount, prizes = []);
        prizes.Add(prize);
    }

    /// <param name="dayCount">The player's day in the campaign.</param>
    public bool TryGetPrizes(int dayCount, [NotNullWhen(true)] out List<ItemSet>? prizes)
    {
        prizes = null;
        if (dayCount < 0 || IsSpecial && dayCount > DayCount)
            return false;
        // A campaign without days comes from a broken setting.
        return Prizes.TryGetValue(dayCount == 0 || DayCount < 1 ? 0 : (dayCount - 1) % DayCount + 1, out prizes);
    }

    /// <returns>What is shown of the day's prizes; null for a day without any.</returns>
    public ItemSet.Content? GetPrize(int dayCount)
        => TryGetPrizes(dayCount, out var prizes) && prizes.FirstOrDefault()?.Contents.FirstOrDefault() is { Amount.InitializeAmount: > 0 } prize ? prize : null;

    private static LoginBonusCampaign Create(
        int id, string title, string body, DateTime start, DateTime end, int dayCount, bool isSpecial, int priority, LoginBonusUIType type) => new()
    {
        Id = id, Title = title, Body = body, StartTimestamp = start, EndTimestamp = end, DayCount = dayCount, IsSpecial = isSpecial,
        Priority = priority, LoginBonusUIType = type,
    };
}

/// <summary>The more important campaign comes first, then the older one.</summary>
public class LoginBonusCampaignSorter : IComparer<LoginBonusCampaign>
{
    public int Compare(LoginBonusCampaign? x, LoginBonusCampaign? y) => (-x!.Priority, x.Id).CompareTo((-y!.Priority, y.Id));
}

[WireType]
public class LoginBonusSetting
{
    public Dictionary<int, LoginBonusCampaign> Campaigns { get; set; } = [];

    public void AddCampaign(LoginBonusCampaign campaign) => Campaigns.Add(campaign.Id, campaign);

    public List<LoginBonusCampaign> GetEnableCampaigns(DateTime datetime) => [.. Campaigns.Values.Where(campaign => campaign.IsEnable(datetime))];

    public List<LoginBonusCampaign> GetNotEndedCampaigns(DateTime datetime) => [.. Campaigns.Values.Where(campaign => !campaign.IsEnded(datetime))];
}

[WireType]
public class GetLoginBonusSettingCommand : ServiceFunctionCommand<LoginBonusSetting, PlayerService>
{
    public override LoginBonusSetting Execute(PlayerService service) => service.GetLoginBonusSetting();
}
