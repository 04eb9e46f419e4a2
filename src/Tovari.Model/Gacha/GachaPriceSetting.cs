namespace Tovari;

/// <summary>One way to draw: what it costs, what it gives, and who may do it how often.</summary>
[WireType]
public class GachaPriceSetting
{
    public int BaseId { get; set; }

    public int Id { get; set; }

    public int NextStepId { get; set; } = -1;

    public int NextStepCount { get; set; }

    /// <summary>Time stands for a draw that is free again after some minutes.</summary>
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

    /// <summary>The home screen shows the gacha only while it can be drawn in this way.</summary>
    public bool CheckBanner { get; set; }

    public bool IsLimitedOnceDay { get; set; }

    public bool IsLimitedBeginnerDays { get; set; }

    public bool IsLimitedOnceUser { get; set; }

    public bool IsLimitedStartedHours { get; set; }

    public bool IsBonusEvolutionItems { get; set; }

    public bool IsBonusEvolutionItemsFromSettins { get; set; }

    public bool IsBonusAnyItemsFromSettins { get; set; }

    public bool IsBonusExpCardsFromSettins { get; set; }

    public bool IsCommitDaily { get; set; }

    public bool IsLimitedPurchaseGems { get; set; }

    public bool IsButtonRed { get; set; }

    /// <summary>The home screen may show the gacha while it can be drawn in this way.</summary>
    public bool IsBanner { get; set; }

    public int RootStepId { get; set; } = -1;

    /// <summary>Minutes for a draw that costs time.</summary>
    public int DefaultPrice { get; set; }

    /// <summary>It costs no gems, though perhaps something else.</summary>
    public bool IsFree => Resource != ResourceType.Gems;

    /// <summary>The price comes out of the player's wallet.</summary>
    public bool IsPlayerResource => Resource != ResourceType.Time;

    public bool HasNextStep => NextStepId != -1;

    /// <summary>One of several draws that open one after the other.</summary>
    public bool IsStepGacha => RootStepId != -1;

    public bool IsStepGachaRoot => Id == RootStepId;

    /// <summary>The cards of one draw.</summary>
    public int Number => BaseNumber + PlusNumber;
}

/// <summary>What the player has drawn in one way.</summary>
[WireType]
public class GachaPlayed
{
    public bool IsPlayed { get; set; }

    /// <summary>The player has come so far; others are still closed to him.</summary>
    public bool IsCurrentStep { get; set; }

    public DateTime LastPlayedTime { get; set; }

    public int CurrentCount { get; set; }
}
