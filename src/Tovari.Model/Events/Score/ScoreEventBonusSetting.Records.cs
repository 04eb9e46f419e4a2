/*
 * Converts the bonus tables to and from a FlatBuffers record. Serialize flattens the dictionaries
 * into parallel vectors, with outer keys in one vector and the contents of their groups in others.
 * Deserialize replaces all five dictionaries by consuming those vectors as queues in the order in
 * which they were written. Nothing but position links a key to its values, so a change to the
 * order or layout in one method needs the same change in the other.
 */
namespace Tovari;

/// <summary>Records have no dictionaries inside dictionaries: each group is its size and then its entries, all in one row.</summary>
public partial class ScoreEventBonusSetting
{
    public Offset<ScoreEventBonusSettingData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // ToArray runs the query now: FlatBuffers can't create a string or table while a vector is
        // being built, so their offsets must exist first.
        var symbols = symbolBonus.Keys.Select(fbb.CreateString).ToArray();
        var buildings = buildingTypeBonus.Values.SelectMany(types => types.Values).Select(info => info.Serialize(fbb, false)).ToArray();
        // For { a: { 0: 10, 3: 20 }, b: { 4: 50 } } this yields 2, 0, 3, 1, 4. The percentages 10,
        // 20, 50 go to a separate vector without sizes.
        var limitBreaks = symbolBonus.Values.SelectMany(counts => counts.Keys.Prepend(counts.Count));
        var buildingTypes = buildingTypeBonus.Values.SelectMany(types => types.Keys.Select(type => (int)type).Prepend(types.Count));
        // The size counts stories, not numbers: one story 1 with the pair (100, 5000) becomes 1,
        // 1, 100, 5000.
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
        // Only a root record is finished; a nested one just hands its offset to its parent.
        if (finalize)
            ScoreEventBonusSettingData.FinishScoreEventBonusSettingDataBuffer(fbb, setting);
        return setting;
    }

    public void Deserialize(ScoreEventBonusSettingData data)
    {
        rankBonus = ReadPairs<ScoreEventCourseRank>(data.GetRankBonusKeysBytes(), data.GetRankBonusValBytes());
        starCountBonus = ReadPairs<int>(data.GetStarCountBonusKeysBytes(), data.GetStarCountBonusValsBytes());

        var (limitBreaks, percentages) = (ReadRow(data.GetSymbolBonusValABytes()), ReadRow(data.GetSymbolBonusValBBytes()));
        // ToDictionary visits the indexes in ascending order, so each symbol takes the next group.
        // From 2, 0, 3, 1, 4 the first symbol takes 2, 0, 3 and two percentages, leaving 1, 4 for
        // the second.
        symbolBonus = Enumerable.Range(0, data.SymbolBonusKeysLength)
            .ToDictionary(i => data.GetSymbolBonusKeys(i)!, _ => ReadGroup(limitBreaks, count => count, percentages.Dequeue));

        var buildingTypes = ReadRow(data.GetBuildingTypeBonusABytes());
        // This queue has no sizes of its own; those in buildingTypes decide how many buildings
        // each rank takes.
        var buildings = new Queue<ScoreEventBonusBuildingInfo>(
            FlatArray.Deserialize<ScoreEventBonusBuildingInfo, ScoreEventBonusBuildingInfoData>(
                data.BuildingTypeBonusBLength, data.GetBuildingTypeBonusB));
        buildingTypeBonus = FlatArray.ReadNumbers<ScoreEventCourseRank>(data.GetBuildingTypeBonusKeysBytes())
            .ToDictionary(rank => rank, _ => ReadGroup(buildingTypes, type => (VKBuildingType)type, buildings.Dequeue));

        var battleScores = ReadRow(data.GetBattleScoreBonusValsBytes());
        // Here keys and values share one queue. C# evaluates arguments from left to right, so the
        // story number is taken first, then t1, then t2.
        battleScoreBonus = FlatArray.ReadNumbers<ScoreEventCourseRank>(data.GetBattleScoreBonusKeysBytes())
            .ToDictionary(rank => rank, _ => ReadGroup(
                battleScores, story => story, () => new Pair<int, int>(battleScores.Dequeue(), battleScores.Dequeue())));
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    private static Dictionary<T, int> ReadPairs<T>(ArraySegment<byte>? keys, ArraySegment<byte>? values) where T : unmanaged
    {
        var row = ReadRow(values);
        // Pairs by position; throws if there are fewer values than keys or if a key occurs twice.
        return FlatArray.ReadNumbers<T>(keys).ToDictionary(key => key, _ => row.Dequeue());
    }

    /// <summary>Taking each number once, in order, keeps groups apart; a size that is too large runs out of numbers.</summary>
    private static Queue<int> ReadRow(ArraySegment<byte>? numbers) => new(FlatArray.ReadNumbers<int>(numbers));

    /// <summary>
    /// A size of 0 gives an empty group and takes nothing more from the row. A repeated key within
    /// a group throws.
    /// </summary>
    private static Dictionary<TKey, TValue> ReadGroup<TKey, TValue>(Queue<int> row, Func<int, TKey> toKey, Func<TValue> readValue)
        where TKey : notnull
    {
        var group = new Dictionary<TKey, TValue>();
        for (var left = row.Dequeue(); left > 0; left--)
            group.Add(toKey(row.Dequeue()), readValue());
        return group;
    }
}
