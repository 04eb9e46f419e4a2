namespace Tovari;

/// <summary>The heart of a base. Its level sets how many of everything may stand, and what else is open to the player.</summary>
public class Castle : Building
{
    private readonly Dictionary<int, int> buildingStatusDict = [];
    private CastleMaster? castleMaster;

    /// <summary>What the next castle level allows more of.</summary>
    public class UnlockBuildingInfo
    {
        public int Count { get; set; }

        /// <summary>Not one may stand yet.</summary>
        public bool IsNewBuilding { get; set; }

        public bool IsActive => Count > 0;
    }

    /// <summary>The most that one raid can take.</summary>
    public Dictionary<ResourceType, int> StealResourceLimits { get; private set; } = [];

    public int MaxCardNum => castleMaster!.MaxCardNum;

    public int BattleCost => castleMaster!.BattleCost;

    public int RageArea => castleMaster!.RageArea;

    public int RageValue => castleMaster!.RageValue;

    public bool IsReleasedFreeBattle => castleMaster!.IsReleasedFreeBattle;

    public bool IsReleasedLeague => castleMaster!.IsReleasedLeague;

    public override MapType MapType => MapType.Castle;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.CastleMaster;

    public override AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.Castle;

    /// <inheritdoc cref="CastleMaster.GetReleaseLeagueLevel"/>
    public static int GetReleaseLeagueLevel(MapElementMasterType t) => CastleMaster.GetReleaseLeagueLevel(t);

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_8_8;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    /// <summary>How many of the element's kind may stand.</summary>
    public int GetMaxBuildingCount(MapElement elem) => GetMaxBuildingCount(elem.GetBaseId());

    public int GetMaxBuildingCount(int baseId) => buildingStatusDict.GetValueOrDefault(baseId);

    public void AddMaxBuildingCount(int baseId, int count) => buildingStatusDict[baseId] = count;

    /// <summary>The stage that must be cleared before the castle can rise to its next level; −1 for none.</summary>
    public int GetUnlockStoryId() => MapElementExtensions.GetStoryOfCastleLevel(Level + 1);

    public bool IsUnlockByStory() => IsUnlockByStory(Field);

    public bool IsUnlockByStory(Field targetField) => IsUnlockByStory(targetField.User!);

    public bool IsUnlockByStory(Player targetOwner) =>
        GetUnlockStoryId() is var stage && (stage < 0 || targetOwner.StageResults.IsStageCleared(stage));

    /// <summary>What the next level unlocks, by base ids. Entries of kinds that it allows no more of are not active.</summary>
    public Dictionary<int, UnlockBuildingInfo> GetUnlockBuildings(DateTime serverTime) =>
        GetUpgradeMaster()?.GetSpecialization(new CastleMaster()) is { } next
            ? castleMaster!.GetUnlockBuildings(Level, next, MapElementMasterType, serverTime)
            : [];

    public override void OnUpgrade(MapElement oldElement)
    {
        base.OnUpgrade(oldElement);
        Field.User!.OnChangeCastleLevel();
        PlayStatistics.Instance.TellCastleLevel(Level);
    }

    public void RefreshForSupportServer() => RefreshMaster();

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref castleMaster);
        StealResourceLimits = castleMaster!.GetStealResourceLimits();
        buildingStatusDict.Clear();
        foreach (var (baseId, count) in castleMaster.GetBuildingStatus())
            buildingStatusDict.Add(baseId, count);
    }
}
