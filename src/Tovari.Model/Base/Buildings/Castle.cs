namespace Tovari;

/// <summary>The main building of a base. Its level limits the number of other buildings and unlocks features of the game.</summary>
public class Castle : Building
{
    private readonly Dictionary<int, int> buildingStatusDict = [];
    private CastleMaster? castleMaster;

    /// <summary>How many more buildings of one kind the next castle level allows.</summary>
    public class UnlockBuildingInfo
    {
        public int Count { get; set; }

        /// <summary>Whether the current castle level allows no building of this kind yet.</summary>
        public bool IsNewBuilding { get; set; }

        public bool IsActive => Count > 0;
    }

    /// <summary>Maximum loot in one battle according to the master data. Battles don't apply these limits.</summary>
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

    /// <summary>Returns the maximum number of elements of the same kind at this castle level.</summary>
    public int GetMaxBuildingCount(MapElement elem) => GetMaxBuildingCount(elem.GetBaseId());

    public int GetMaxBuildingCount(int baseId) => buildingStatusDict.GetValueOrDefault(baseId);

    /// <summary>Despite its name, sets the maximum instead of adding to it.</summary>
    public void AddMaxBuildingCount(int baseId, int count) => buildingStatusDict[baseId] = count;

    /// <summary>Returns the stage that must be cleared before the castle can be upgraded; −1 for none.</summary>
    public int GetUnlockStoryId() => MapElementExtensions.GetRequiredStageIdForCastleLevel(Level + 1);

    /// <summary>Returns whether the stage that the next castle level requires is cleared. Also true if no stage is required.</summary>
    public bool IsUnlockByStory() => IsUnlockByStory(Field);

    public bool IsUnlockByStory(Field targetField) => IsUnlockByStory(targetField.User!);

    public bool IsUnlockByStory(Player targetOwner) =>
        GetUnlockStoryId() is var stage && (stage < 0 || targetOwner.StageResults.IsStageCleared(stage));

    /// <summary>Returns how many more buildings of each released kind the next level allows, by base ID. The number can be 0.</summary>
    public Dictionary<int, UnlockBuildingInfo> GetUnlockBuildings(DateTime serverTime) =>
        GetUpgradeMaster()?.GetSpecialization(new CastleMaster()) is { } next
            ? castleMaster!.GetUnlockBuildings(Level, next, MapElementMasterType, serverTime)
            : [];

    public override void OnUpgrade(MapElement oldElement)
    {
        base.OnUpgrade(oldElement);
        Field.User!.OnChangeCastleLevel();
        PlayStatistics.Instance.ReportCastleLevel(Level);
    }

    public void RefreshForSupportServer() => RefreshMaster();

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref castleMaster);
        StealResourceLimits = castleMaster!.GetStealResourceLimits();
        buildingStatusDict.Clear();
        foreach (var (baseId, count) in castleMaster.GetMaxBuildingCounts())
            buildingStatusDict.Add(baseId, count);
    }
}
