namespace Tovari;

/// <summary>The bonuses that increase the points for event battles. Not changed after loading.</summary>
public partial class ScoreEventBonusSetting : IFlatSerializable<ScoreEventBonusSettingData>, IBaseFlatSerializable
{
    private Dictionary<ScoreEventCourseRank, int> rankBonus = [];
    private Dictionary<int, int> starCountBonus = [];
    private Dictionary<string, Dictionary<int, int>> symbolBonus = [];
    private Dictionary<ScoreEventCourseRank, Dictionary<VKBuildingType, ScoreEventBonusBuildingInfo>> buildingTypeBonus = [];
    private Dictionary<ScoreEventCourseRank, Dictionary<int, Pair<int, int>>> battleScoreBonus = [];

    /// <param name="val">In percent, like the values for stars and symbols.</param>
    public void AddRankBonus(ScoreEventCourseRank rank, int val) => rankBonus.Add(rank, val);

    /// <param name="stars">Total stars of all stages of a course.</param>
    public void AddStarCountBonus(int stars, int val) => starCountBonus.Add(stars, val);

    /// <param name="symbol">All cards with this symbol become special, but only those with exactly this number of limit breaks get the bonus.</param>
    public void AddSymbolBonus(string symbol, int limitBreakCount, int val) => GetOrAddGroup(symbolBonus, symbol).Add(limitBreakCount, val);

    public void AddBuildingTypeBonus(ScoreEventCourseRank rank, VKBuildingType type, ScoreEventBonusBuildingInfo bonusInfo) =>
        GetOrAddGroup(buildingTypeBonus, rank).Add(type, bonusInfo);

    /// <summary>Returns the bonuses by building type; empty for a rank without bonuses.</summary>
    public IReadOnlyDictionary<VKBuildingType, ScoreEventBonusBuildingInfo> GetBonusBuildingInfos(ScoreEventCourseRank rank) =>
        buildingTypeBonus.GetValueOrDefault(rank) ?? [];

    /// <param name="storyNumber">Position of the stage in the course, from 1.</param>
    /// <param name="val">Divisor that converts the stage's battle score to points.</param>
    /// <param name="max">Maximum points for the battle score.</param>
    public void AddBattleScoreBonus(ScoreEventCourseRank rank, int storyNumber, int val, int max) =>
        GetOrAddGroup(battleScoreBonus, rank).Add(storyNumber, new(val, max));

    private static Dictionary<TKey, TValue> GetOrAddGroup<TGroup, TKey, TValue>(Dictionary<TGroup, Dictionary<TKey, TValue>> groups, TGroup key)
        where TGroup : notnull
        where TKey : notnull =>
        groups.TryGetValue(key, out var group) ? group : groups[key] = [];

    /// <summary>Returns the bonus in percent: the full value at first, then linearly less until it is zero.</summary>
    /// <param name="time">The frame in which the building was destroyed.</param>
    public FixedPoint GetBuildingBonusRate(ScoreEventCourseRank rank, VKBuildingType buildingType, int time)
    {
        if (!GetBonusBuildingInfos(rank).TryGetValue(buildingType, out var info))
            return FixedPoint.ZERO;
        var (full, (constant, limit)) = (FixedPoint.Create(info.percaentage), GetBonusFrames(info));
        if (time <= constant)
            return full;
        var span = FixedPoint.Create(limit - constant);
        return time <= limit ? full * ((span - (time - constant)) / span) : FixedPoint.ZERO;
    }

    /// <summary>Returns when the longest building bonus starts to fall and when it ends, in frames; zeros if there is no bonus.</summary>
    public Pair<int, int> GetTimeSettingBuildingBonus(ScoreEventCourseRank rank)
        => GetBonusFrames(GetBonusBuildingInfos(rank).Values.OrderByDescending(static info => info.limitSeconds).FirstOrDefault());

    /// <summary>Returns the frame until which a building gives its full bonus, and the frame from which it gives none.</summary>
    private static Pair<int, int> GetBonusFrames(ScoreEventBonusBuildingInfo info)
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

        var (limitBreaks, percentages) = (ReadQueue(data.GetSymbolBonusValABytes()), ReadQueue(data.GetSymbolBonusValBBytes()));
        symbolBonus = Enumerable.Range(0, data.SymbolBonusKeysLength)
            .ToDictionary(i => data.GetSymbolBonusKeys(i)!, _ => ReadGroup(limitBreaks, count => count, percentages.Dequeue));

        var buildingTypes = ReadQueue(data.GetBuildingTypeBonusABytes());
        var buildings = new Queue<ScoreEventBonusBuildingInfo>(
            FlatArray.Deserialize<ScoreEventBonusBuildingInfo, ScoreEventBonusBuildingInfoData>(
                data.BuildingTypeBonusBLength, data.GetBuildingTypeBonusB));
        buildingTypeBonus = FlatArray.ToNumbers<ScoreEventCourseRank>(data.GetBuildingTypeBonusKeysBytes())
            .ToDictionary(rank => rank, _ => ReadGroup(buildingTypes, type => (VKBuildingType)type, buildings.Dequeue));

        var battleScores = ReadQueue(data.GetBattleScoreBonusValsBytes());
        battleScoreBonus = FlatArray.ToNumbers<ScoreEventCourseRank>(data.GetBattleScoreBonusKeysBytes())
            .ToDictionary(rank => rank, _ => ReadGroup(
                battleScores, story => story, () => new Pair<int, int>(battleScores.Dequeue(), battleScores.Dequeue())));
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    private static Dictionary<T, int> ReadPairs<T>(ArraySegment<byte>? keys, ArraySegment<byte>? values) where T : unmanaged
    {
        var numbers = ReadQueue(values);
        return FlatArray.ToNumbers<T>(keys).ToDictionary(key => key, _ => numbers.Dequeue());
    }

    private static Queue<int> ReadQueue(ArraySegment<byte>? numbers) => new(FlatArray.ToNumbers<int>(numbers));

    /// <summary>Reads one group: the queue contains the number of its entries and then their keys.</summary>
    /// <param name="readValue">Reads the value after each key, from the same queue or another one.</param>
    private static Dictionary<TKey, TValue> ReadGroup<TKey, TValue>(Queue<int> numbers, Func<int, TKey> toKey, Func<TValue> readValue)
        where TKey : notnull
    {
        var group = new Dictionary<TKey, TValue>();
        for (var remaining = numbers.Dequeue(); remaining > 0; remaining--)
            group.Add(toKey(numbers.Dequeue()), readValue());
        return group;
    }
}
