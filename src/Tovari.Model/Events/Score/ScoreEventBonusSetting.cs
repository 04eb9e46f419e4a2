namespace Tovari;

/// <summary>What adds to the points of an event battle. Complete when it is loaded, and never changed afterwards.</summary>
public partial class ScoreEventBonusSetting : IFlatSerializable<ScoreEventBonusSettingData>, IBaseFlatSerializable
{
    private Dictionary<ScoreEventCourseRank, int> rankBonus = [];
    private Dictionary<int, int> starCountBonus = [];
    private Dictionary<string, Dictionary<int, int>> symbolBonus = [];
    private Dictionary<ScoreEventCourseRank, Dictionary<VKBuildingType, ScoreEventBonusBuildingInfo>> buildingTypeBonus = [];
    private Dictionary<ScoreEventCourseRank, Dictionary<int, Pair<int, int>>> battleScoreBonus = [];

    /// <param name="val">In percent, as all bonuses here.</param>
    public void AddRankBonus(ScoreEventCourseRank rank, int val) => rankBonus.Add(rank, val);

    /// <param name="stars">Of all stages of a course together.</param>
    public void AddStarCountBonus(int stars, int val) => starCountBonus.Add(stars, val);

    /// <param name="symbol">Makes all cards of this symbol special, also those with another number of limit breaks.</param>
    public void AddSymbolBonus(string symbol, int limitBreakCount, int val) => GroupOf(symbolBonus, symbol).Add(limitBreakCount, val);

    public void AddBuildingTypeBonus(ScoreEventCourseRank rank, VKBuildingType type, ScoreEventBonusBuildingInfo bonusInfo) =>
        GroupOf(buildingTypeBonus, rank).Add(type, bonusInfo);

    /// <summary>None for a rank without bonuses.</summary>
    public IReadOnlyDictionary<VKBuildingType, ScoreEventBonusBuildingInfo> GetBonusBuildingInfos(ScoreEventCourseRank rank) =>
        buildingTypeBonus.GetValueOrDefault(rank) ?? [];

    /// <param name="storyNumber">The stage's place in the course, from 1.</param>
    /// <param name="val">The battle score is divided by it.</param>
    /// <param name="max">The most that the stage adds.</param>
    public void AddBattleScoreBonus(ScoreEventCourseRank rank, int storyNumber, int val, int max) =>
        GroupOf(battleScoreBonus, rank).Add(storyNumber, new(val, max));

    private static Dictionary<TKey, TValue> GroupOf<TGroup, TKey, TValue>(Dictionary<TGroup, Dictionary<TKey, TValue>> groups, TGroup key)
        where TGroup : notnull
        where TKey : notnull =>
        groups.TryGetValue(key, out var group) ? group : groups[key] = [];
}
