namespace Tovari;

/// <summary>Whether the player may see and use one way to draw now. Days begin at his own midnight.</summary>
public class GachaPlayableChecker(GachaBaseSetting baseSetting, GachaPriceSetting priceSetting)
{
    private readonly DateTime now = TimeService.UtcNow;
    private readonly DateTime today = TimeService.UtcToday;
    private readonly GachaPlayed played = priceSetting.Played;

    /// <summary>It is offered, though perhaps not again today.</summary>
    public bool CanLineup => baseSetting.IsEnableTimestamp(now) && played.IsCurrentStep && !CanNotPlayLimitedBeginnerDays
        && !CanNotPlayLimitedStartedHours && !CanNotPlayLimitedOnceUser && !CanNotPlayLimitedBeginnerLastDay && !CanNotPlayLimitedOnceDayTommorow;

    /// <summary>Nothing but the price may hold the player back.</summary>
    public bool CanVisiblePlay => CanLineup && !CanNotPlayRemaningTime && !CanNotPlayLimitedOnceDay;

    private DateTime Tomorrow => today.AddDays(1);

    private DateTime EndOfBeginnerDays => SessionState.Current.InstallDate.AddDays(priceSetting.LimitedBeginnerDays);

    private bool CanNotPlayRemaningTime => priceSetting.Resource == ResourceType.Time && played.IsPlayed
        && now < played.LastPlayedTime.AddMinutes(priceSetting.DefaultPrice);

    private bool CanNotPlayLimitedOnceDay
        => priceSetting.IsLimitedOnceDay && played.IsPlayed && today <= played.LastPlayedTime && played.LastPlayedTime < Tomorrow;

    private bool CanNotPlayLimitedBeginnerDays => priceSetting.IsLimitedBeginnerDays && EndOfBeginnerDays <= today;

    private bool CanNotPlayLimitedStartedHours => priceSetting.IsLimitedStartedHours
        && (baseSetting.EndTimestamp < now || SessionState.Current.InstallTime.AddHours(priceSetting.LimitedStartedHours) < now);

    private bool CanNotPlayLimitedOnceUser => priceSetting.IsLimitedOnceUser && played.IsPlayed;

    private bool CanNotPlayLimitedBeginnerLastDay => priceSetting.IsLimitedBeginnerDays && CanNotPlayLimitedOnceDay
        && EndOfBeginnerDays.AddDays(-1) <= now && now < EndOfBeginnerDays;

    private bool CanNotPlayLimitedOnceDayTommorow => CanNotPlayLimitedOnceDay && !baseSetting.IsEnableTimestamp(Tomorrow);
}
