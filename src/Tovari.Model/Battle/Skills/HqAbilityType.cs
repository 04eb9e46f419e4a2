namespace Tovari;

/// <summary>The effect of a general's headquarters on an area of the field.</summary>
[WireType]
public class HqAbilityType
{
    public HqAbilityLogicType LogicType { get; set; }

    /// <summary>Selects which elements in the area are affected. With null, none are.</summary>
    public SkillTargetFinder? TargetFinder { get; set; }

    public HqAbilityGeometryType GeometryType { get; set; }

    /// <summary>Radius of a circle, length of a fan or half the width of a line, in cells.</summary>
    public int RangeA { get; set; }

    /// <summary>Half the angle of the fan, in degrees.</summary>
    public int RangeB { get; set; }

    /// <summary>Strength at general level 1, in percent.</summary>
    public int PowerSeed { get; set; }

    /// <summary>Increase of the strength per level above 1, in percentage points.</summary>
    public int PowerCoefficient { get; set; }

    public string Flavor { get; set; } = "";

    /// <summary>The animation flag that is set on affected elements; empty for none.</summary>
    public string EffectDurationStateName { get; set; } = "";

    public string LongFlavor { get; set; } = "";

    public int GetPower(Player player, General general) => GetPower(player, general, general.Level);

    /// <summary>Returns the strength at the given level, with the current bonuses of passive abilities.</summary>
    public int GetPower(Player player, General general, int level) =>
        player.GetGeneralPassiveParamaters(general, GeneralAbilityLogicType.HqAbilityPowerUp, CardBranch.None)
            .Calculate(PowerSeed + PowerCoefficient * (level - 1));

    public int GetRangeA(Player player, General general) =>
        player.GetGeneralPassiveParamaters(general, GeneralAbilityLogicType.HqAbilityRangeUp, CardBranch.None).Calculate(RangeA);
}

public enum HqAbilityLogicType : byte
{
    AttackUp,
    AttackDown,
    MoveUp,
}

/// <summary>The shape of the area that a headquarters ability covers.</summary>
public enum HqAbilityGeometryType : byte
{
    Circle,
    Line,
    Fan,
}
