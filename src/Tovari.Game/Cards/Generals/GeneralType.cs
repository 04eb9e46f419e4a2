namespace Tovari;

/// <summary>A commander whom players can unlock.</summary>
[WireType]
public partial class GeneralType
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

    /// <summary>Cost of the step from level 1 to 2.</summary>
    public int LevelUpCostSeed { get; set; }

    /// <summary>Percent by which each next step costs more.</summary>
    public int LevelUpCostCoefficient { get; set; }

    /// <summary>Hit points of the headquarters at level 1.</summary>
    public int HpSeed { get; set; }

    /// <summary>Hit points for each level above 1.</summary>
    public int HpCoefficient { get; set; }

    public HqAbilityType? HqAbilityType { get; set; }

    /// <summary>Whether the lists offer the general.</summary>
    public bool IsObtainable { get; set; }

    public GeneralParamaterInfo? ParamaterInfo { get; set; }

    public DateTime ReleaseDateTime { get; set; }
}
