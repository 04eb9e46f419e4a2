namespace Tovari;

/// <summary>Master record of a general.</summary>
[WireType]
public class GeneralType
{
    public int Id { get; set; }

    public string Name { get; set; } = "";

    public string Chara { get; set; } = "";

    public int CharaId { get; set; }

    public string PictureSymbol { get; set; } = "";

    public string ThumbnailSymbol { get; set; } = "";

    public string SquareSymbol { get; set; } = "";

    public int UnlockCost { get; set; }

    public int MaxLevel { get; set; }

    /// <summary>Cost of the upgrade from level 1 to 2.</summary>
    public int LevelUpCostSeed { get; set; }

    /// <summary>Percentage by which each further upgrade is more expensive than the one before.</summary>
    public int LevelUpCostCoefficient { get; set; }

    /// <summary>Hit points of the headquarters at level 1.</summary>
    public int HpSeed { get; set; }

    /// <summary>Additional hit points of the headquarters for each level above 1.</summary>
    public int HpCoefficient { get; set; }

    public HqAbilityType? HqAbilityType { get; set; }

    /// <summary>False hides the general in the list in which players unlock generals.</summary>
    public bool IsObtainable { get; set; }

    /// <summary>Name and unit of the strength of the headquarters' ability.</summary>
    public GeneralParamaterInfo? ParamaterInfo { get; set; }

    public DateTime ReleaseDateTime { get; set; }

    public int GetMaxHp(int level) => HpSeed + (level - 1) * HpCoefficient;

    /// <summary>Returns the cost of the upgrade from this level to the next.</summary>
    public int GetLevelUpCost(int level) => MathUtils.PowPercentage(100 + LevelUpCostCoefficient, level - 1, LevelUpCostSeed);

    public bool GetIsReleased() => GetIsReleased(TimeService.GetCurrentServerTime());

    public bool GetIsReleased(DateTime serverTime) => ReleaseDateTime <= serverTime;
}

/// <summary>Name, value and unit of an effect, for the UI. Generals only use the name and the unit.</summary>
[WireType]
public class GeneralParamaterInfo
{
    public string Name { get; set; } = "";

    public int Value { get; set; }

    public string ValueKey { get; set; } = "";

    public string Unit { get; set; } = "";

    public override string ToString() => $"{Name} {Value} {ValueKey} {Unit}";
}
