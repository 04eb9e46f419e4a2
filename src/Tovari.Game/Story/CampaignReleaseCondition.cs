namespace Tovari;

/// <summary>Buildings that must stand before a stage can be fought.</summary>
[WireType]
public partial class CampaignReleaseCondition(VKBuildingType? buildingType, int level, int constructionNum)
{
    /// <summary>Null when there is no condition.</summary>
    public VKBuildingType? BuildingType { get; set; } = buildingType;

    /// <summary>As players see it: the master's level plus 1.</summary>
    public int Level { get; set; } = level;

    public int ConstructionNum { get; set; } = constructionNum;

    public override string ToString() =>
        $"[CampaignReleaseCondition: BuildingType={BuildingType}, Level={Level}, ConstructionNum={ConstructionNum}]";
}
