namespace Tovari;

/// <summary>A chapter of the main story with its stages in the order of play.</summary>
[WireType]
public class CampaignChapter : IStoryChapter
{
    public int Id { get; set; }

    public string Title { get; set; } = "";

    /// <summary>Has no effect: chapters don't require a castle level.</summary>
    public int ReleaseCastleLevelCondition { get; set; }

    public List<Campaign> Campaigns { get; set; } = [];

    public DateTime ReleaseDateTime { get; set; }

    /// <summary>The date from which players can earn rewards for fast victories.</summary>
    public DateTime ClearTimeRewardReleaseDateTime { get; set; }

    IReadOnlyList<IStoryStage> IStoryChapter.Stages => Campaigns;
}

/// <summary>The buildings that a player needs before he can play a stage.</summary>
[WireType]
public class CampaignReleaseCondition(VKBuildingType? buildingType, int level, int constructionNum)
{
    /// <summary>Null if there is no condition.</summary>
    public VKBuildingType? BuildingType { get; set; } = buildingType;

    /// <summary>The minimum level as players see it, counted from 1.</summary>
    public int Level { get; set; } = level;

    public int ConstructionNum { get; set; } = constructionNum;

    public bool CheckCondition(Player player) => GetRemainingNeedCount(player) < 1;

    /// <summary>
    /// Returns how many buildings of the required type and level are missing; negative if there are more than needed. New buildings only count after
    /// their construction.
    /// </summary>
    public int GetRemainingNeedCount(Player player) => BuildingType is { } type
        ? ConstructionNum - player.Field.GetBuildingsByBuildingType(type).Count(element => element.Level + (element.IsCreated() ? 1 : 0) >= Level)
        : 0;

    /// <summary>Returns whether there are enough buildings of the required type, regardless of their level.</summary>
    public bool CheckBuildingCountByKind(Player player) =>
        BuildingType is not { } type || player.Field.GetBuildingsByBuildingType(type).Count() >= ConstructionNum;

    public override string ToString() =>
        $"[CampaignReleaseCondition: BuildingType={BuildingType}, Level={Level}, ConstructionNum={ConstructionNum}]";
}
