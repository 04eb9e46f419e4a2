/*
 * Collects losses, loot, summons and used abilities from the final field and status of a battle,
 * carries them through FlatBuffers and compares two such reports. Loot from producers has two
 * forms: by building object in a report made from a battle, and by packed key in a deserialized
 * one. GetStolenProducerDict turns the second form into the first with the help of a field, and
 * comparing or serializing relies on the first. The score is a BattleResult, which writes and
 * reads its own nested table.
 */
namespace Tovari;

/// <summary>
/// The attacker's report at the end of a battle against another player. The server simulates the battle again and compares its own report with
/// this one.
/// </summary>
public class BattleResultData : IFlatSerializable<BattleResultDataContents>, IBaseFlatSerializable
{
    /// <summary>Expected difference between successive card ids. Only the deviation from it is serialized, which keeps the numbers small.</summary>
    private const long CARD_ID_STEP = 1;

    private Dictionary<ResourceType, int> stolenStorageDict = [];
    /// <summary>
    /// By building object; null in a deserialized report until GetStolenProducerDict has resolved
    /// the packed keys.
    /// </summary>
    private Dictionary<ResourceProduceBuilding, Dictionary<ResourceType, int>>? stolenProducerDict;
    /// <summary>
    /// Counts every dead map element, including those that don't count for the percentage in
    /// BattleResult.
    /// </summary>
    private Dictionary<VKBuildingType, int> deadBuildingDict = new(VKBuildingTypeComparer.Instance);
    private Dictionary<long, int> summonCounters = [];
    private int[] usedGeneralAbilityIds = [];
    private BattleResult battleResult = new();
    private int selectedTeam;

    /// <summary>Loot from producers in a deserialized report, by the producer's key from <see cref="CommandUtils.PackMapElement"/>.</summary>
    private Dictionary<ulong, int> stolenProducerSingleResources = [];

    public BattleResultData()
    {
    }

    public BattleResultData(BattlePlayer battle, Player attacker)
        : this(battle.Field, battle.BattleStatus.StolenStorageResources, battle.BattleStatus.StolenProducerResources, battle.SummonCounters,
            attacker.SelectedTeamIndex, battle.Team.TotalCost(attacker), battle.UsedGeneralAbilityIds)
    {
    }

    /// <summary>
    /// Keeps the caller's loot and summon dictionaries without copying them, so later changes to
    /// them show in the report; the ability ids are copied. The field must have a BattlePlayer.
    /// </summary>
    public BattleResultData(Field finalField, Dictionary<ResourceType, int> stolenStorageDict,
        Dictionary<ResourceProduceBuilding, Dictionary<ResourceType, int>> stolenProducerDict, Dictionary<long, int> summonCounters,
        int selectedTeam, int usedMana, List<int> usedGeneralAbilityIds)
    {
        (this.stolenStorageDict, this.stolenProducerDict, this.summonCounters) = (stolenStorageDict, stolenProducerDict, summonCounters);
        (this.selectedTeam, UsedMana, this.usedGeneralAbilityIds) = (selectedTeam, usedMana, [.. usedGeneralAbilityIds]);
        // A copy, so a later change of the end time or the totals in the battle's own result
        // doesn't reach the report.
        battleResult = finalField.BattlePlayer!.BattleResult.GetCloneForBattle();
        foreach (var element in finalField.MapElements)
        {
            if (element.IsAlive)
                continue;
            deadBuildingDict[element.BuildingType] = deadBuildingDict.GetValueOrDefault(element.BuildingType) + 1;
            if (element.IsDefeatedByPoison)
                PoisonCount++;
        }
    }

    public BattleResult BattleResult => battleResult;

    /// <summary>Index of the attacker's team.</summary>
    public int SelectedTeam => selectedTeam;

    public IReadOnlyDictionary<VKBuildingType, int> DestroyedBuildingCountsByType => deadBuildingDict;

    /// <summary>Not serialized, like <see cref="PoisonCount"/>: both are 0 in deserialized reports.</summary>
    public int UsedMana { get; }

    public int PoisonCount { get; }

    /// <summary>Returns the loot from each producer. A deserialized report looks up its producers on the field at the first call.</summary>
    public Dictionary<ResourceProduceBuilding, Dictionary<ResourceType, int>> GetStolenProducerDict(Field field)
    {
        // Once resolved, the dictionary is reused and the field argument has no effect.
        if (stolenProducerDict != null)
            return stolenProducerDict;
        stolenProducerDict = [];
        foreach (var (key, amount) in stolenProducerSingleResources)
        {
            var producer = CommandUtils.GetMapElement<ResourceProduceBuilding>(field, key);
            // Only the amount is stored per producer, so the type comes from the building: a key
            // with 250 becomes one entry of 250 for its displayed type.
            stolenProducerDict.Add(producer, new() { [producer.GetDisplayResourceType()] = amount });
        }
        return stolenProducerDict;
    }

    /// <summary>
    /// Returns whether the other report can't be from the same battle, and logs the differences. Accepts smaller amounts of loot if none of them is
    /// 0. For deserialized reports, <see cref="GetStolenProducerDict"/> must be called first.
    /// </summary>
    public bool IsDifferent(BattleResultData suspicious)
    {
        // Set by Report and not reset; the checks go on after a difference, so the log shows the
        // later ones too.
        var isDifferent = false;
        // An unresolved report counts as different. The later steps still run, as they take
        // missing producer loot as empty.
        if (stolenProducerDict == null)
            Report("BRD::NOT INITIALIZED, call GetStolenProducerDict for A");
        if (suspicious.stolenProducerDict == null)
            Report("BRD::NOT INITIALIZED, call GetStolenProducerDict for B");

        var (storage, otherStorage) = (CommandUtils.GetArrayFromEnumDict(stolenStorageDict), CommandUtils.GetArrayFromEnumDict(suspicious.stolenStorageDict));
        // Not symmetric: this report sets the upper limit for the other's loot.
        Compare("stolenStorageResources", CommandUtils.AreArraysEqualOrGreater(storage, otherStorage), storage, otherStorage, CommandUtils.ArrayToString);
        CompareMaps("summonCounters", summonCounters, suspicious.summonCounters);
        CompareMaps("deadBuildingsByCardId", battleResult.DeadBuildingsByCardId, suspicious.battleResult.DeadBuildingsByCardId);
        CompareMaps("deadBuildingDict", deadBuildingDict, suspicious.deadBuildingDict);
        CompareNumbers("BattleEndTime", battleResult.BattleEndTime, suspicious.battleResult.BattleEndTime);

        // Packed keys identify a producer in both reports even if each holds its own building
        // object.
        var (producers, otherProducers) = (GetStolenAmountsByProducerKey(), suspicious.GetStolenAmountsByProducerKey());
        // With equal counts, finding each key of this report in the other also rules out extra
        // producers there.
        CompareNumbers("stolenProducerResources.Count", producers.Count, otherProducers.Count);
        Compare("usedGeneralAbilityIds", CommandUtils.AreArraysEqual(usedGeneralAbilityIds, suspicious.usedGeneralAbilityIds),
            usedGeneralAbilityIds, suspicious.usedGeneralAbilityIds, CommandUtils.ArrayToString);
        foreach (var (key, amounts) in producers)
        {
            // A missing key leaves others null, so it is reported here and skipped by the next
            // check.
            if (!otherProducers.TryGetValue(key, out var others) || others.Length != amounts.Length)
                Report("BRD::IsDifferent: stolenProducerResources.Elem.Length");
            // If this report has 500, then 400 in the other passes and 600 is reported.
            if (others != null && amounts.Zip(others).Any(static pair => pair.First < pair.Second))
                Report("BRD::IsDifferent: stolenProducerResources");
        }
        Compare("battleResult", IsSameResult(battleResult, suspicious.battleResult), battleResult, suspicious.battleResult, static result => result.ToString());
        return isDifferent;

        void Report(string message)
        {
            LogService.LogWarning(message);
            isDifferent = true;
        }

        void Compare<T>(string name, bool isSame, T a, T b, Func<T, string> toText)
        {
            if (!isSame)
                Report($"BRD::IsDifferent: {name}\n{toText(a)}\n{toText(b)}");
        }

        void CompareNumbers(string name, int a, int b) => Compare(name, a == b, a, b, static number => number.ToString());

        void CompareMaps<TKey>(string name, Dictionary<TKey, int> a, Dictionary<TKey, int> b) where TKey : notnull =>
            Compare(name, CommandUtils.AreDictionariesEqual(a, b), a, b, CommandUtils.DictionaryToString);
    }

    /// <summary>
    /// A deserialized report must have its producers resolved first, because producer loot is
    /// written from stolenProducerDict, not from the packed keys that were read.
    /// </summary>
    public Offset<BattleResultDataContents> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // Producers without loot are left out, since First below would throw on an empty
        // dictionary.
        var producers = (stolenProducerDict ?? []).Where(static entry => entry.Value.Count > 0).ToList();
        long[] cardIds = [.. summonCounters.Keys.Order()];
        // Read before the ids are replaced by differences in place.
        int[] counts = [.. cardIds.Select(id => summonCounters[id])];
        // Ids 5, 6 and 9 differ by 1 and 3, so the deviations are 0 and 2.
        CommandUtils.ArrayToDiffArray(cardIds, CARD_ID_STEP);
        var deadBuildings = deadBuildingDict.Where(static entry => entry.Value > 0).ToList();

        // The nested table must be complete before the outer one starts, and the outer one
        // finishes the buffer, hence false.
        var result = battleResult.Serialize(fbb, false);
        var contents = BattleResultDataContents.CreateBattleResultDataContents(
            fbb,
            selectedTeam,
            BattleResultDataContents.CreateStolenStorageResourcesVector(fbb, CommandUtils.GetArrayFromEnumDict(stolenStorageDict)),
            BattleResultDataContents.CreateStolenProduceResourcesKeysVector(fbb, [.. producers.Select(static entry => CommandUtils.PackMapElement(entry.Key))]),
            // Each producer yields only one type of resource.
            BattleResultDataContents.CreateStolenProduceResourcesValuesVector(fbb, [.. producers.Select(static entry => entry.Value.First().Value)]),
            BattleResultDataContents.CreateDeadBuildingsByTypeKeysVector(fbb, [.. deadBuildings.Select(static entry => (int)entry.Key)]),
            BattleResultDataContents.CreateDeadBuildingsByTypeValuesVector(fbb, [.. deadBuildings.Select(static entry => entry.Value)]),
            BattleResultDataContents.CreateSummonCounterKeysVector(fbb, cardIds),
            BattleResultDataContents.CreateSummonCounterValuesVector(fbb, counts),
            BattleResultDataContents.CreateUsedGeneralAbilityIdsVector(fbb, usedGeneralAbilityIds),
            result);
        if (finalize)
            BattleResultDataContents.FinishBattleResultDataContentsBuffer(fbb, contents);
        return contents;
    }

    public void Deserialize(BattleResultDataContents data)
    {
        // Drops producers resolved from earlier data, so GetStolenProducerDict builds them anew
        // from the keys read below.
        stolenProducerDict = null;
        selectedTeam = data.SelectedTeam;
        battleResult = new BattleResult();
        battleResult.Deserialize(data.BattleResult ?? throw RecordVerifier.CreateError("the report of a battle", "has no result"));
        usedGeneralAbilityIds = FlatArray.ToNumbers<int>(data.GetUsedGeneralAbilityIdsBytes());
        stolenStorageDict = CommandUtils.GetEnumDictFromArray<ResourceType>(FlatArray.ToNumbers<int>(data.GetStolenStorageResourcesBytes()));
        // Keys and amounts belong together by position; Zip ignores a surplus in the longer
        // vector, and a repeated key throws.
        stolenProducerSingleResources = FlatArray.ToNumbers<ulong>(data.GetStolenProduceResourcesKeysBytes())
            .Zip(FlatArray.ToNumbers<int>(data.GetStolenProduceResourcesValuesBytes())).ToDictionary();
        // Entries of 0 are dropped as in Serialize, so that they can't make two reports with the
        // same losses differ.
        deadBuildingDict = FlatArray.ToNumbers<VKBuildingType>(data.GetDeadBuildingsByTypeKeysBytes())
            .Zip(FlatArray.ToNumbers<int>(data.GetDeadBuildingsByTypeValuesBytes())).Where(static entry => entry.Second > 0).ToDictionary(VKBuildingTypeComparer.Instance);
        var cardIds = FlatArray.ToNumbers<long>(data.GetSummonCounterKeysBytes());
        CommandUtils.DiffArrayToArray(cardIds, CARD_ID_STEP);
        summonCounters = cardIds.Zip(FlatArray.ToNumbers<int>(data.GetSummonCounterValuesBytes())).ToDictionary();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => stolenProducerDict == null
        ? "[ResultData::UNINITIALIZED]"
        : $"[ResultData]Storage:{CommandUtils.DictionaryToString(stolenStorageDict)},Prod:{CommandUtils.DoubleDictionaryToString(stolenProducerDict)},"
            + $"DeadBuilding:{CommandUtils.DictionaryToString(deadBuildingDict)}";

    /// <summary>
    /// Stars need no check of their own, as they follow from CurrentValue and DestroyedCastle.
    /// IsDifferent compares the end time and the kills by card separately.
    /// </summary>
    private static bool IsSameResult(BattleResult a, BattleResult b) =>
        (a.CurrentValue, a.DestroyedCastle, a.DeadBarrackUnits, a.DeadAmbushUnits, a.RemainingReinforcementUnitCount, a.TotalDamageScore, a.UsedReinforcements)
        == (b.CurrentValue, b.DestroyedCastle, b.DeadBarrackUnits, b.DeadAmbushUnits, b.RemainingReinforcementUnitCount, b.TotalDamageScore, b.UsedReinforcements);

    /// <summary>
    /// Gives an empty map while the producers are unresolved, which lets IsDifferent continue. Two
    /// producers with the same packed key would throw.
    /// </summary>
    private Dictionary<ulong, int[]> GetStolenAmountsByProducerKey() =>
        (stolenProducerDict ?? []).ToDictionary(static entry => CommandUtils.PackMapElement(entry.Key), static entry => CommandUtils.GetArrayFromEnumDict(entry.Value));
}
