using System.Runtime.Serialization;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>The player's quests and their counters. Events are counted even if no current quest needs them, because later quests may.</summary>
[WireType]
public partial class QuestData
{
    private readonly Dictionary<int, Quest> quests;
    private readonly Dictionary<int, int> globalCounts;

    // Indexed by QuestCondition.ConditionId.
    [JsonIgnore]
    private readonly Dictionary<int, List<QuestCondition>> conditions = [];

    public QuestData() : this([], [])
    {
    }

    public QuestData(Dictionary<int, Quest> questDict, Dictionary<int, int> globalCounts)
    {
        (quests, this.globalCounts) = (questDict, globalCounts);
        ForceFullRefresh();
    }

    /// <summary>Called when a player's profile, which includes his quests, was received from the server.</summary>
    [OnDeserialized]
    private void OnDeserialized(StreamingContext context) => ForceFullRefresh();

    /// <summary>Raised when a quest has been completed.</summary>
    public event Action<Quest>? OnQuestCompleted;

    public event Action? OnClaimQuestReward;

    /// <summary>Meant for conditions that are complete by the count of this device, but not yet by the server's. Never raised at present.</summary>
    public event Action<QuestCondition>? OnPreCompletion;

    public IReadOnlyDictionary<int, Quest> QuestDictionary => quests;

    public IReadOnlyDictionary<int, int> GlobalCount => globalCounts;

    public IReadOnlyCollection<Quest> Quests => quests.Values;

    /// <summary>Number of rewards that can be claimed. Limited quests don't count after their end.</summary>
    public int TotalRewardCount => quests.Values.Count(
        quest => !quest.GotReward && quest.IsCompleted(this) && (!quest.IsLimitedQuest || quest.Schedule.IsActive()));

    public Quest? GetQuest(int questId) => quests.GetValueOrDefault(questId);

    public bool IsQuestCompletedAndCollected(int questId) => GetQuest(questId) is { GotReward: true } quest && quest.IsCompleted(this);

    /// <summary>Returns the quest that the player should do next; null if all are completed.</summary>
    public Quest? GetRecommendedQuest(Player player) =>
        quests.Values.Where(quest => !quest.IsCompleted(this)).MinBy(static quest => quest.Priority);

    /// <summary>Returns the player's quests that unlock the evolution of a card, completed or not, with that card.</summary>
    public Dictionary<Quest, CardType> GetUnlockedEvolutions()
    {
        var evolutions = new Dictionary<Quest, CardType>();
        foreach (var type in Master<CardType>.GetList())
        {
            if (GetQuest(type.EvolutionQuestId) is { } quest)
                evolutions.TryAdd(quest, type);
        }
        return evolutions;
    }

    public int GetGlobalCount(int id) => globalCounts.GetValueOrDefault(id);

    public void SetGlobalCount(int id, int count) => globalCounts[id] = count;

    /// <summary>Counts one event.</summary>
    public void Update(QuestConditionType type, int[] parameters) => UpdateWithCount(type, 1, parameters);

    /// <summary>Counts several events. A count of 0 only updates the quests.</summary>
    public void UpdateWithCount(QuestConditionType type, int count, int[] parameters)
    {
        RefreshQuests(false);
        var wasDailyComplete = CheckDailyQuestIsCompleted();
        CountEvents(type, count, parameters);
        if (!wasDailyComplete && type != QuestConditionType.DailyQuestCompletedDay && CheckDailyQuestIsCompleted())
            CountEvents(QuestConditionType.DailyQuestCompletedDay, 1, []);
        if (RaiseQuestCompleted())
            RefreshQuests(false);
    }

    /// <summary>Raises the counter to the total, but never lowers it.</summary>
    public void IncreaseCountTo(QuestConditionType type, int total)
    {
        if (total - GetGlobalCount(QuestConditionMaster.CalculateConditionId(type)) is > 0 and var missingCount)
            UpdateWithCount(type, missingCount, []);
    }

    public void ResetCount(QuestConditionType type, int[] parameters)
    {
        var key = QuestConditionMaster.CalculateConditionId(type, parameters);
        globalCounts[key] = 0;
        conditions.GetValueOrDefault(key)?.ForEach(static condition => condition.ResetCount());
    }

    /// <summary>Returns whether the player has all available daily and weekly quests, and has completed them.</summary>
    public bool CheckDailyQuestIsCompleted()
    {
        var daily = quests.Values.Where(static quest => quest.IsDailyQuest).ToList();
        return daily.Count > 0 && daily.TrueForAll(quest => quest.IsCompleted(this))
            && Master<QuestMaster>.GetList().Count(QuestExtensions.IsCyclicScheduleActive) <= daily.Count;
    }

    /// <summary>Adds new quests and removes expired ones, except completed quests whose reward the player hasn't claimed yet.</summary>
    public void RefreshQuests(bool forceRefreshConditions)
    {
        var expired = quests.Values.Where(quest => quest.IsExpired && (quest.GotReward || !quest.IsCompleted(this))).ToList();
        expired.ForEach(quest => quests.Remove(quest.Id));

        var released = Master<QuestMaster>.GetList().FindAll(CanRelease).ConvertAll(static master => new Quest(master.Id));
        var previousCounts = released.ConvertAll(quest => SumLocalCounts(Quest.GetRequiredQuestIds(Master<QuestMaster>.Get(quest.Id))));
        released.ForEach(quest => quests.Add(quest.Id, quest));
        if (!forceRefreshConditions && expired.Count == 0 && released.Count == 0)
            return;

        RefreshConditions();
        // Local conditions start with the local counts of the same type from the quests that the new quest requires.
        foreach (var (quest, counts) in released.Zip(previousCounts))
        {
            foreach (var condition in quest.Conditions.Where(static condition => condition.IsLocal))
                condition.Increment(counts.GetValueOrDefault(condition.ConditionType));
        }
        // IsCompleted also marks conditions as complete. Otherwise their next event could count them as newly completed.
        released.ForEach(quest => quest.IsCompleted(this));
    }

    /// <summary>Updates the quests from the master data before removing expired ones, because a quest may have been extended.</summary>
    public void ForceFullRefresh()
    {
        RefreshConditions();
        RefreshQuests(true);
    }

    public void SynchronizeConditions(QuestConditionData[]? syncConditions)
    {
        foreach (var data in syncConditions ?? [])
            SynchronizeCount(data.Id, data.ConditionId, data.Count);
    }

    public void SynchronizeConditions(QuestCondition[]? syncConditions)
    {
        // A newer server may send conditions for which this version has no master data.
        foreach (var condition in (syncConditions ?? []).Where(static condition => condition.HasMaster))
            SynchronizeCount(condition.Id, condition.ConditionId, condition.GetCount(this));
    }

    /// <param name="id">ID of the condition's master data.</param>
    /// <param name="conditionId">Key of the shared counter.</param>
    public void SynchronizeCount(int id, int conditionId, int count)
    {
        globalCounts[conditionId] = count;
        foreach (var condition in conditions.GetValueOrDefault(conditionId) ?? [])
        {
            if (condition.Id == id)
                condition.SynchronizeCount(count);
        }
    }

    public void ExecuteOnClaimQuestReward() => OnClaimQuestReward?.Invoke();

    public void ExecuteOnPreCompletion(QuestCondition condition) => OnPreCompletion?.Invoke(condition);

    private void CountEvents(QuestConditionType type, int count, int[] parameters)
    {
        var key = QuestConditionMaster.CalculateConditionId(type, parameters);
        globalCounts[key] = MathUtils.SafeAdd(GetGlobalCount(key), count);
        var completedConditionCount = 0;
        foreach (var condition in conditions.GetValueOrDefault(key) ?? [])
        {
            condition.Increment(count);
            if (condition.UpdateCompleteStatus(this))
                completedConditionCount++;
        }
        // Despite its name, this type counts conditions, not quests.
        if (completedConditionCount > 0)
            CountEvents(QuestConditionType.CompletedQuestCount, completedConditionCount, []);
    }

    private bool RaiseQuestCompleted()
    {
        var completed = quests.Values.Where(quest => quest.IsJustCompleted(this)).ToList();
        completed.ForEach(quest => OnQuestCompleted?.Invoke(quest));
        return completed.Count > 0;
    }

    private bool CanRelease(QuestMaster master) => !quests.ContainsKey(master.Id)
        && Array.TrueForAll(Quest.GetRequiredQuestIds(master), IsQuestCompletedAndCollected) && QuestExtensions.GetSchedule(master).IsActive();

    private Dictionary<QuestConditionType, int> SumLocalCounts(int[] questIds) =>
        questIds.SelectMany(id => quests[id].Conditions).Where(static condition => condition.IsLocal)
            .GroupBy(static condition => condition.ConditionType)
            .ToDictionary(static group => group.Key, group => group.Sum(condition => condition.GetCount(this)));

    private void RefreshConditions()
    {
        conditions.Clear();
        foreach (var quest in quests.Values.ToList())
        {
            if (!quest.RefreshData())
            {
                quests.Remove(quest.Id);
                continue;
            }
            foreach (var condition in quest.Conditions.Where(static condition => condition.HasMaster))
                AddToIndex(condition);
        }
    }

    /// <summary>Adds the condition to the index. Of several with the same master, only one is kept, with the highest count.</summary>
    private void AddToIndex(QuestCondition condition)
    {
        if (!conditions.TryGetValue(condition.ConditionId, out var list))
            conditions[condition.ConditionId] = list = [];
        foreach (var duplicate in list.Where(other => other.Id == condition.Id))
            condition.SynchronizeCountToHighest(duplicate);
        list.RemoveAll(other => other.Id == condition.Id);
        list.Add(condition);
    }
}

/// <summary>The server's count for a condition.</summary>
[WireType]
public class QuestConditionData
{
    /// <summary>ID of the condition's master data.</summary>
    public int Id { get; set; }

    /// <summary>Key of the shared counter.</summary>
    public int ConditionId { get; set; }

    public int Count { get; set; }
}
