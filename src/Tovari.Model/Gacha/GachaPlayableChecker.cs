namespace Tovari;

/// <summary>
/// Checks whether the player can see, use and pay for one way to draw from a gacha. <see cref="Now"/> is the time when the checker was created.
/// </summary>
public class GachaPlayableChecker(GachaBaseSetting baseSetting, GachaPriceSetting priceSetting)
{
    private readonly DateTime installTime = SessionState.Current.InstallTime;
    private readonly DateTime installDate = SessionState.Current.InstallDate;

    public GachaBaseSetting BaseSetting => baseSetting;

    public GachaPriceSetting PriceSetting => priceSetting;

    /// <summary>
    /// The player's draws before the checker was created. A further draw doesn't change this object but replaces it in the price setting.
    /// </summary>
    public GachaPlayed Played { get; } = priceSetting.Played;

    public DateTime Now { get; } = TimeService.UtcNow;

    public DateTime Today { get; } = TimeService.UtcToday;

    /// <summary>Whether the draw costs half, because the player uses this price setting for the first time.</summary>
    public bool IsEnablePriceDown => priceSetting is { IsPlayerResource: true, IsFirstTimePriceDown: true } && !Played.IsPlayed;

    public int Price => IsEnablePriceDown ? priceSetting.DefaultPrice / 2 : priceSetting.DefaultPrice;

    public bool CanNotPlayShortageResource => priceSetting.IsPlayerResource && GetOwnedAmount(Player.Instance!.Resources) < Price;

    public bool CanNotPlayRemaningTime => !priceSetting.IsPlayerResource && Played.IsPlayed && Now < Played.LastPlayedTime.AddMinutes(Price);

    public bool CanNotPlayLimitedOnceDay => priceSetting.IsLimitedOnceDay && Played.IsPlayed && IsPlayedToday;

    public bool CanNotPlayLimitedBeginnerDays => priceSetting.IsLimitedBeginnerDays && EndOfBeginnerDays <= Today;

    /// <summary>Time until which new players can use a draw that is limited to the first hours after the installation.</summary>
    public DateTime LastTimeAtLimitedStartedHours
    {
        get
        {
            var last = installTime.AddHours(priceSetting.LimitedStartedHours);
            return baseSetting.EndTimestamp < last ? baseSetting.EndTimestamp : last;
        }
    }

    /// <summary>Time until <see cref="LastTimeAtLimitedStartedHours"/>; negative afterwards.</summary>
    public TimeSpan RemainingTimeAtLimitedStartedHours => LastTimeAtLimitedStartedHours - Now;

    public bool CanNotPlayLimitedStartedHours => priceSetting.IsLimitedStartedHours && LastTimeAtLimitedStartedHours < Now;

    public bool CanNotPlayLimitedOnceUser => priceSetting.IsLimitedOnceUser && Played.IsPlayed;

    /// <summary>Whether the player has already used this daily draw today, and its period for beginners ends within a day.</summary>
    public bool CanNotPlayLimitedBeginnerLastDay => priceSetting.IsLimitedBeginnerDays && CanNotPlayLimitedOnceDay
        && EndOfBeginnerDays.AddDays(-1) <= Now && Now < EndOfBeginnerDays;

    /// <summary>Whether the player has already used this daily draw today, and the gacha ends before tomorrow.</summary>
    public bool CanNotPlayLimitedOnceDayTommorow => CanNotPlayLimitedOnceDay && !baseSetting.IsEnableTimestamp(Tomorrow);

    /// <summary>Whether this way to draw is offered. The player may have to wait until he can use it again.</summary>
    public bool CanLineup => baseSetting.IsEnableTimestamp(Now) && Played.IsCurrentStep && !CanNotPlayLimitedBeginnerDays
        && !CanNotPlayLimitedStartedHours && !CanNotPlayLimitedOnceUser && !CanNotPlayLimitedBeginnerLastDay && !CanNotPlayLimitedOnceDayTommorow;

    /// <summary>Whether this way to draw is available now. Doesn't check whether the player can pay for it.</summary>
    public bool CanVisiblePlay => CanLineup && !CanNotPlayRemaningTime && !CanNotPlayLimitedOnceDay;

    public bool CanPlay => CanVisiblePlay && !CanNotPlayShortageResource;

    /// <summary>Whether a guarantee for certain cards would apply to the next draw. Some guarantees only apply to the first draw of a day.</summary>
    public bool IsEnableCommitment => !priceSetting.IsCommitDaily || !IsPlayedToday;

    private DateTime Tomorrow => Today.AddDays(1);

    private DateTime EndOfBeginnerDays => installDate.AddDays(priceSetting.LimitedBeginnerDays);

    private bool IsPlayedToday => Today <= Played.LastPlayedTime && Played.LastPlayedTime < Tomorrow;

    /// <exception cref="VokCommonException">The player can't draw. The message contains the first reason.</exception>
    public void Check()
    {
        if (CanPlay)
            return;
        var reason = !baseSetting.IsEnableTimestamp(Now) ? "現在開催されていないガチャです。"
            : CanNotPlayRemaningTime ? "まだリセットされていません。"
            : CanNotPlayLimitedOnceUser ? "1人1回限定です。"
            : CanNotPlayLimitedOnceDay ? "1日1回限定です。"
            : CanNotPlayLimitedBeginnerDays ? $"インストール後{priceSetting.LimitedBeginnerDays}日以内限定です。"
            : CanNotPlayLimitedStartedHours ? $"インストール後{priceSetting.LimitedStartedHours}時間以内限定です。"
            : CanNotPlayShortageResource ? NameUtils.GetDisplayName(priceSetting.Resource) + "が不足しています。"
            : !Played.IsCurrentStep ? "解放されてないステップです。"
            : null;
        if (reason == null)
            LogService.LogWarning("GachaPlayableChecker.Checkにより詳細なExceptionを記載してください。");
        throw new VokCommonException(reason ?? "現在ご利用できないガチャです。");
    }

    /// <summary>Subtracts the price from the player's resources. Returns null if the price is only a waiting time.</summary>
    public IResourceChangeDetail? Pay()
    {
        if (!priceSetting.IsPlayerResource)
            return null;
        return Player.Instance!.Resources.GetResourceByType(priceSetting.Resource) is PrioritizedResources gems
            ? gems.Subtract(Price, ResourceChangeReason.GACHA_COST, "", "", priceSetting.IsLimitedPurchaseGems)
            : Player.Instance.Resources.GetResourceByType(priceSetting.Resource)!.Subtract(Price, ResourceChangeReason.GACHA_COST);
    }

    private int GetOwnedAmount(UserResources wallet)
        => priceSetting.IsLimitedPurchaseGems ? wallet.Gems!.PurchaseAmount : wallet.GetResourceAmountByType(priceSetting.Resource);
}

/// <summary>Checks all ways to draw from one gacha.</summary>
public class GachaPlayableMultiChecker(GachaBaseSetting baseSetting)
{
    /// <summary>The checkers by the id of their price setting.</summary>
    public Dictionary<int, GachaPlayableChecker> Checkers { get; }
        = baseSetting.PriceSettings.ToDictionary(static step => step.Key, step => new GachaPlayableChecker(baseSetting, step.Value));

    public bool CanLineup => CanLineupCount > 0;

    public int CanLineupCount => Checkers.Values.Count(static checker => checker.CanLineup);
}
