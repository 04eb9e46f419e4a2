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

    /// <summary>In percent: full for a while, then less and less until there is none.</summary>
    /// <param name="time">The frame in which the building was hit.</param>
    public FixedPoint GetBuildingBonusRate(ScoreEventCourseRank rank, VKBuildingType buildingType, int time)
    {
        if (!GetBonusBuildingInfos(rank).TryGetValue(buildingType, out var info))
            return FixedPoint.ZERO;
        var (full, (constant, limit)) = (FixedPoint.Create(info.percaentage), GetFrames(info));
        if (time <= constant)
            return full;
        var span = FixedPoint.Create(limit - constant);
        return time <= limit ? full * ((span - (time - constant)) / span) : FixedPoint.ZERO;
    }

    /// <summary>The frames in which the bonus of the latest building begins to sink and ends; 0 without any.</summary>
    public Pair<int, int> GetTimeSettingBuildingBonus(ScoreEventCourseRank rank)
        => GetFrames(GetBonusBuildingInfos(rank).Values.OrderByDescending(static info => info.limitSeconds).FirstOrDefault());

    private static Pair<int, int> GetFrames(ScoreEventBonusBuildingInfo info)
        => new(info.constantSeconds * Scheduler.FIXED_FPS, info.limitSeconds * Scheduler.FIXED_FPS);

    public Offset<ScoreEventBonusSettingData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var symbols = symbolBonus.Keys.Select(fbb.CreateString).ToArray();
        var buildings = buildingTypeBonus.Values.SelectMany(types => types.Values).Select(info => info.Serialize(fbb, false)).ToArray();
        var limitBreaks = symbolBonus.Values.SelectMany(counts => counts.Keys.Prepend(counts.Count));
        var buildingTypes = buildingTypeBonus.Values.SelectMany(types => types.Keys.Select(type => (int)type).Prepend(types.Count));
        var battleScores = battleScoreBonus.Values.SelectMany(
            stories => stories.SelectMany(story => new[] { story.Key, story.Value.t1, story.Value.t2 }).Prepend(stories.Count));
        var setting = ScoreEventBonusSettingData.CreateScoreEventBonusSettingData(
            fbb,
            ScoreEventBonusSettingData.CreateRankBonusKeysVector(fbb, [.. rankBonus.Keys]),
            ScoreEventBonusSettingData.CreateRankBonusValVector(fbb, [.. rankBonus.Values]),
            ScoreEventBonusSettingData.CreateStarCountBonusKeysVector(fbb, [.. starCountBonus.Keys]),
            ScoreEventBonusSettingData.CreateStarCountBonusValsVector(fbb, [.. starCountBonus.Values]),
            ScoreEventBonusSettingData.CreateSymbolBonusKeysVector(fbb, symbols),
            ScoreEventBonusSettingData.CreateSymbolBonusValAVector(fbb, [.. limitBreaks]),
            ScoreEventBonusSettingData.CreateSymbolBonusValBVector(fbb, [.. symbolBonus.Values.SelectMany(counts => counts.Values)]),
            ScoreEventBonusSettingData.CreateBuildingTypeBonusKeysVector(fbb, [.. buildingTypeBonus.Keys]),
            ScoreEventBonusSettingData.CreateBuildingTypeBonusAVector(fbb, [.. buildingTypes]),
            ScoreEventBonusSettingData.CreateBuildingTypeBonusBVector(fbb, buildings),
            ScoreEventBonusSettingData.CreateBattleScoreBonusKeysVector(fbb, [.. battleScoreBonus.Keys]),
            ScoreEventBonusSettingData.CreateBattleScoreBonusValsVector(fbb, [.. battleScores]));
        if (finalize)
            ScoreEventBonusSettingData.FinishScoreEventBonusSettingDataBuffer(fbb, setting);
        return setting;
    }

    public void Deserialize(ScoreEventBonusSettingData data)
    {
        rankBonus = ReadPairs<ScoreEventCourseRank>(data.GetRankBonusKeysBytes(), data.GetRankBonusValBytes());
        starCountBonus = ReadPairs<int>(data.GetStarCountBonusKeysBytes(), data.GetStarCountBonusValsBytes());

        var (limitBreaks, percentages) = (ReadRow(data.GetSymbolBonusValABytes()), ReadRow(data.GetSymbolBonusValBBytes()));
        symbolBonus = Enumerable.Range(0, data.SymbolBonusKeysLength)
            .ToDictionary(i => data.GetSymbolBonusKeys(i)!, _ => ReadGroup(limitBreaks, count => count, percentages.Dequeue));

        var buildingTypes = ReadRow(data.GetBuildingTypeBonusABytes());
        var buildings = new Queue<ScoreEventBonusBuildingInfo>(
            FlatArray.Deserialize<ScoreEventBonusBuildingInfo, ScoreEventBonusBuildingInfoData>(
                data.BuildingTypeBonusBLength, data.GetBuildingTypeBonusB));
        buildingTypeBonus = FlatArray.ReadNumbers<ScoreEventCourseRank>(data.GetBuildingTypeBonusKeysBytes())
            .ToDictionary(rank => rank, _ => ReadGroup(buildingTypes, type => (VKBuildingType)type, buildings.Dequeue));

        var battleScores = ReadRow(data.GetBattleScoreBonusValsBytes());
        battleScoreBonus = FlatArray.ReadNumbers<ScoreEventCourseRank>(data.GetBattleScoreBonusKeysBytes())
            .ToDictionary(rank => rank, _ => ReadGroup(
                battleScores, story => story, () => new Pair<int, int>(battleScores.Dequeue(), battleScores.Dequeue())));
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    private static Dictionary<T, int> ReadPairs<T>(ArraySegment<byte>? keys, ArraySegment<byte>? values) where T : unmanaged
    {
        var row = ReadRow(values);
        return FlatArray.ReadNumbers<T>(keys).ToDictionary(key => key, _ => row.Dequeue());
    }

    /// <summary>Taking each number once, in order, keeps groups apart; a size that is too large runs out of numbers.</summary>
    private static Queue<int> ReadRow(ArraySegment<byte>? numbers) => new(FlatArray.ReadNumbers<int>(numbers));

    private static Dictionary<TKey, TValue> ReadGroup<TKey, TValue>(Queue<int> row, Func<int, TKey> toKey, Func<TValue> readValue)
        where TKey : notnull
    {
        var group = new Dictionary<TKey, TValue>();
        for (var left = row.Dequeue(); left > 0; left--)
            group.Add(toKey(row.Dequeue()), readValue());
        return group;
    }
}
