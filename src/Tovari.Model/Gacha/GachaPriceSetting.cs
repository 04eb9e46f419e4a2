namespace Tovari;

/// <summary>One way to draw from a gacha: its price, the number of cards, and the conditions for using it.</summary>
[WireType]
public class GachaPriceSetting
{
    public int BaseId { get; set; }

    public int Id { get; set; }

    public int NextStepId { get; set; } = -1;

    public int NextStepCount { get; set; }

    /// <summary>With <see cref="ResourceType.Time"/>, the draw is free, but only once every <see cref="DefaultPrice"/> minutes.</summary>
    public ResourceType Resource { get; set; }

    public bool IsFirstTimePriceDown { get; set; }

    public List<GachaRateUpSetting> RateUpSettings { get; set; } = [];

    public GachaPlayed Played { get; set; } = new();

    public int BaseNumber { get; set; }

    public int PlusNumber { get; set; }

    public int LimitedBeginnerDays { get; set; }

    public int LimitedStartedHours { get; set; }

    public string RibbonName { get; set; } = "";

    public string LabelName { get; set; } = "";

    public string DetailsTabText { get; set; } = "";

    public Dictionary<CardRarity, decimal> RarityRates { get; set; } = [];

    /// <summary>Whether the home screen hides the gacha's banner while this way to draw isn't available.</summary>
    public bool CheckBanner { get; set; }

    public bool IsLimitedOnceDay { get; set; }

    public bool IsLimitedBeginnerDays { get; set; }

    public bool IsLimitedOnceUser { get; set; }

    public bool IsLimitedStartedHours { get; set; }

    public bool IsBonusEvolutionItems { get; set; }

    public bool IsBonusEvolutionItemsFromSettins { get; set; }

    public bool IsBonusAnyItemsFromSettins { get; set; }

    public bool IsBonusExpCardsFromSettins { get; set; }

    /// <summary>Whether the guarantee for certain cards only applies to the first draw of a day.</summary>
    public bool IsCommitDaily { get; set; }

    public bool IsLimitedPurchaseGems { get; set; }

    public bool IsButtonRed { get; set; }

    /// <summary>The home screen only shows a gacha's banner if a way to draw with <c>IsBanner</c> is available.</summary>
    public bool IsBanner { get; set; }

    public int RootStepId { get; set; } = -1;

    /// <summary>With <see cref="ResourceType.Time"/>, the minutes between two draws.</summary>
    public int DefaultPrice { get; set; }

    /// <summary>Whether the draw costs no gems. It can still cost another resource.</summary>
    public bool IsFree => Resource != ResourceType.Gems;

    /// <summary>Whether the price is subtracted from the player's resources.</summary>
    public bool IsPlayerResource => Resource != ResourceType.Time;

    public bool HasNextStep => NextStepId != -1;

    /// <summary>Whether this is one of several steps that are unlocked one after the other.</summary>
    public bool IsStepGacha => RootStepId != -1;

    public bool IsStepGachaRoot => Id == RootStepId;

    /// <summary>Number of cards in one draw.</summary>
    public int Number => BaseNumber + PlusNumber;
}

/// <summary>The player's previous draws with one price setting.</summary>
[WireType]
public class GachaPlayed
{
    public bool IsPlayed { get; set; }

    /// <summary>Whether this way to draw is unlocked. Of several steps, only the current one is.</summary>
    public bool IsCurrentStep { get; set; }

    public DateTime LastPlayedTime { get; set; }

    public int CurrentCount { get; set; }
}
