/*
 * Describes a learnable ability as master data: who can learn it and when, what it costs, and how
 * it works. LogicType names the effect, and Paramaters carries the values for it.
 */
namespace Tovari;

/// <summary>An ability that a general can learn. An upgrade is the child of the ability whose place it takes.</summary>
[WireType]
public partial class GeneralAbilityType
{
    public int Id { get; set; }

    public string Name { get; set; } = "";

    public string Description { get; set; } = "";

    public int UnlockableGeneralTypeId { get; set; }

    public int UnlockGeneralLevel { get; set; }

    public int UnlockCost { get; set; }

    public int ParentId { get; set; }

    public int ChildId { get; set; }

    public int ReloadSeconds { get; set; }

    public bool IsEquipable { get; set; }

    public GeneralAbilityUsage Usage { get; set; }

    public GeneralAbilityLogicType LogicType { get; set; }

    /// <summary>
    /// May be null, so check it before use.
    /// </summary>
    public GeneralAbilityParamaters? Paramaters { get; set; }

    /// <summary>
    /// Set explicitly because the enum starts at 1 and its default 0 would name no timing.
    /// </summary>
    public GeneralAbilityTiming Timing { get; set; } = GeneralAbilityTiming.SET_TEAM;

    public GeneralParamaterInfo[] ParamaterInfos { get; set; } = [];

    public DateTime ReleaseDateTime { get; set; }

    public int SortOrder { get; set; }

    public bool IsShowTeamEdit { get; set; }
}
