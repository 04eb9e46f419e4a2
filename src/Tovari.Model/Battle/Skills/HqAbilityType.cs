namespace Tovari;

/// <summary>What a general's headquarters does to those around it.</summary>
[WireType]
public class HqAbilityType
{
    public HqAbilityLogicType LogicType { get; set; }

    public SkillTargetFinder? TargetFinder { get; set; }

    public HqAbilityGeometryType GeometryType { get; set; }

    /// <summary>In cells: the circle's radius, the fan's length or half the line's width.</summary>
    public int RangeA { get; set; }

    /// <summary>Half the fan's opening, in degrees.</summary>
    public int RangeB { get; set; }

    /// <summary>Percent at general level 1.</summary>
    public int PowerSeed { get; set; }

    /// <summary>Percent for each level above 1.</summary>
    public int PowerCoefficient { get; set; }

    public string Flavor { get; set; } = "";

    public string EffectDurationStateName { get; set; } = "";

    public string LongFlavor { get; set; } = "";

    public int GetPower(Player player, General general) => GetPower(player, general, general.Level);

    /// <summary>On another level, with what he knows today.</summary>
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

/// <summary>The area that a headquarters ability covers.</summary>
public enum HqAbilityGeometryType : byte
{
    Circle,
    Line,
    Fan,
}
