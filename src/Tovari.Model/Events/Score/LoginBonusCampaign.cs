using System.Diagnostics.CodeAnalysis;

namespace Tovari;

/// <summary>A campaign that rewards the player for logging in. The server decides which prizes he has earned.</summary>
[WireType]
public class LoginBonusCampaign
{
    public int Id { get; set; }

    public string Title { get; set; } = "";

    public string Body { get; set; } = "";

    public DateTime StartTimestamp { get; set; }

    /// <summary>The first moment after the campaign.</summary>
    public DateTime EndTimestamp { get; set; }

    /// <summary>Number of days after which the prizes start again, or the campaign ends if it is special.</summary>
    public int DayCount { get; set; }

    public bool IsSpecial { get; set; }

    /// <summary>Prizes by day, counted from 1.</summary>
    public Dictionary<int, List<ItemSet>> Prizes { get; set; } = [];

    /// <summary>Sort key. Campaigns with higher values come first.</summary>
    public int Priority { get; set; }

    public LoginBonusUIType LoginBonusUIType { get; set; }

    /// <summary>Creates a campaign whose prizes start again after <paramref name="prizeDayCount"/> days.</summary>
    /// <param name="endTimestamp">Only the date is used: the campaign ends at the time of day at which it started.</param>
    public static LoginBonusCampaign CreateNormal(
        int id, string title, string body, DateTime startTimestamp, DateTime endTimestamp, int prizeDayCount, int priority, LoginBonusUIType loginBonusUIType)
        => Create(id, title, body, startTimestamp, endTimestamp.Date + startTimestamp.TimeOfDay, prizeDayCount, false, priority, loginBonusUIType);

    /// <summary>Creates a campaign whose prizes don't repeat.</summary>
    public static LoginBonusCampaign CreateSpecial(
        int id, string title, string body, DateTime startTimestamp, int totalDayCount, int priority, LoginBonusUIType loginBonusUIType)
        => Create(id, title, body, startTimestamp, startTimestamp.AddDays(totalDayCount), totalDayCount, true, priority, loginBonusUIType);

    public bool IsEnded(DateTime datetime) => EndTimestamp <= datetime;

    public bool IsEnable(DateTime datetime) => StartTimestamp <= datetime && !IsEnded(datetime);

    /// <summary>Returns the day of the campaign, counted from 1 in periods of 24 hours; −1 if the campaign isn't running.</summary>
    public int GetDayNumber(DateTime datetime) => IsEnable(datetime) ? (datetime - StartTimestamp).Days + 1 : -1;

    public void AddPrize(int dayCount, ItemSet prize)
    {
        if (dayCount < 0 || dayCount > DayCount)
            throw new ArgumentException($"無効なログインボーナス報酬です Id:{Id}, 有効期間:{DayCount}日間, 報酬対象:{dayCount}日目");
        if (!Prizes.TryGetValue(dayCount, out var prizes))
            Prizes.Add(dayCount, prizes = []);
        prizes.Add(prize);
    }

    /// <param name="dayCount">The player's login day in the campaign, counted from 1.</param>
    public bool TryGetPrizes(int dayCount, [NotNullWhen(true)] out List<ItemSet>? prizes)
    {
        prizes = null;
        if (dayCount < 0 || IsSpecial && dayCount > DayCount)
            return false;
        // DayCount is checked to prevent a division by zero.
        return Prizes.TryGetValue(dayCount == 0 || DayCount < 1 ? 0 : (dayCount - 1) % DayCount + 1, out prizes);
    }

    /// <returns>The first prize of the day, which the game shows; null for a day without prizes.</returns>
    public ItemSet.Content? GetDisplayedPrize(int dayCount)
        => TryGetPrizes(dayCount, out var prizes) && prizes.FirstOrDefault()?.Contents.FirstOrDefault() is { Amount.InitializeAmount: > 0 } prize ? prize : null;

    private static LoginBonusCampaign Create(
        int id, string title, string body, DateTime start, DateTime end, int dayCount, bool isSpecial, int priority, LoginBonusUIType type) => new()
    {
        Id = id, Title = title, Body = body, StartTimestamp = start, EndTimestamp = end, DayCount = dayCount, IsSpecial = isSpecial,
        Priority = priority, LoginBonusUIType = type,
    };
}

/// <summary>Sorts by descending priority, then by ascending id.</summary>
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
