namespace Tovari;

/// <summary>A quest that a player has received, with its progress.</summary>
public class Quest : IFlatSerializable<QuestFlatData>, IBaseFlatSerializable
{
    private QuestCondition[] conditions = [];

    /// <summary>Whether the quest was completed at the last check.</summary>
    private bool checkedCompletion;

    /// <summary>The period to which the time limit belongs, from <see cref="Schedule.GetUniqueId"/>.</summary>
    private int questCountId;

    private DateTime? timeLimit;
    private QuestMaster? master;
    private RewardDefinition? reward;

    public Quest()
    {
    }

    public Quest(int masterId) => Id = masterId;

    public int Id { get; private set; }

    /// <summary>In the order of the master data.</summary>
    public IReadOnlyList<QuestCondition> Conditions => conditions;

    public bool GotReward { get; private set; }

    /// <summary>Whether the player hasn't seen the quest yet.</summary>
    public bool IsNew { get; set; } = true;

    public int[] RequirementIds => GetRequiredQuestIds(Master);

    public Schedule Schedule => QuestExtensions.GetSchedule(Master);

    public RewardDefinition Reward => reward ??= RewardDefinition.Create(Master);

    /// <summary>Quests with a lower value are recommended first.</summary>
    public int Priority => Master.Priority;

    /// <summary>Whether the quest is the last of a series, so that the player's profile still lists it after its reward was claimed.</summary>
    public bool IsLast => Master.IsLast;

    /// <summary>Also true for weekly quests.</summary>
    public bool IsDailyQuest => Schedule is CyclicSchedule;

    public bool IsLimitedQuest => Schedule is OneTimeSchedule;

    public bool IsExpired => TimeService.CommandTime > timeLimit;

    private QuestMaster Master => master
        ?? throw new InvalidOperationException($"Quest {Id} has no master record. Call RefreshData first, or add the quest to QuestMaster.csv.");

    public static int[] GetRequiredQuestIds(QuestMaster master) => FlatArray.ToNumbers<int>(master.GetRequirementsBytes());

    public bool IsCompleted(QuestData data) => Array.TrueForAll(conditions, condition => condition.IsComplete(data));

    /// <summary>Returns whether the quest was completed since the last check.</summary>
    public bool IsJustCompleted(QuestData data) => !checkedCompletion && (checkedCompletion = IsCompleted(data));

    /// <summary>Updates the quest from its master data, or returns false if there is none. Conditions that still exist keep their counts.</summary>
    public bool RefreshData()
    {
        master = Master<QuestMaster>.GetOrDefault(Id);
        if (master == null)
        {
            LogService.LogWarning($"!! QUEST [id = {Id}] NOT FOUND IN MASTER! Server and client masters may be different? !!");
            return false;
        }
        conditions = Array.ConvertAll(FlatArray.ToNumbers<int>(master.GetConditionIdsBytes()),
            id => Array.Find(conditions, condition => condition.Id == id) ?? new QuestCondition(id));
        reward = null;
        CalculateEndTime();
        return true;
    }

    /// <summary>Returns the reward and marks it as claimed. The caller must check whether the quest is completed.</summary>
    /// <param name="needsRoom">Whether to throw if the player has no room for the reward, so that he can claim it later.</param>
    public ItemSet ClaimReward(Player player, bool needsRoom = false)
    {
        if (GotReward)
            throw new InvalidOperationException($"Already got reward for quest {Id}!");
        if (Reward is DailyQuestResourceRewardDefinition daily)
            daily.CurrentCastleLevel = player.Field.GetCastleLevel();
        // Only player, quest and period determine the seed, so the server draws the same reward.
        var random = new StandaloneRandom();
        random.SetSeed((int)player.Id * 31 + Id + questCountId);
        var set = Reward.CreateItemSet(random);
        if (needsRoom && !set.CanAddAll(player))
            throw new VokCommonException(set.Cards.Count > 0 ? "所属将兵が上限に達しています。" : "資源が一杯です。");
        GotReward = true;
        return set;
    }

    public void Overwrite(bool isGotReward) => GotReward = isGotReward;

    /// <summary>
    /// Lets a daily or weekly quest expire at the end of the current period at the latest. Its time limit can be later if it was set while the system
    /// clock was ahead.
    /// </summary>
    public void CapTimeLimit()
    {
        if (IsDailyQuest && timeLimit > Schedule.GetExpirationDate())
            timeLimit = Schedule.GetExpirationDate();
    }

    /// <summary>Determines from the current counts whether the quest is completed. Returns whether this has changed.</summary>
    public bool FixCompletion(QuestData data)
    {
        Array.ForEach(conditions, static condition => condition.ResetCompletion());
        var wasCompleted = checkedCompletion;
        checkedCompletion = IsCompleted(data);
        return checkedCompletion != wasCompleted;
    }

    /// <summary>Resets <see cref="GotReward"/> if the quest isn't completed. Returns whether that was necessary.</summary>
    public bool FixGotReward(QuestData data)
    {
        if (!GotReward || IsCompleted(data))
            return false;
        GotReward = false;
        return true;
    }

    public Offset<QuestFlatData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var quest = QuestFlatData.CreateQuestFlatData(
            fbb, Id, QuestFlatData.CreateConditionsVector(fbb, FlatArray.Serialize(fbb, conditions)), checkedCompletion, GotReward,
            questCountId, IsNew, timeLimit?.ToBinary() ?? 0);
        if (finalize)
            QuestFlatData.FinishQuestFlatDataBuffer(fbb, quest);
        return quest;
    }

    public void Deserialize(QuestFlatData data)
    {
        (Id, checkedCompletion, GotReward) = (data.Id, data.CheckedCompletion, data.GotReward);
        conditions = FlatArray.Deserialize<QuestCondition, QuestConditionFlatData>(data.ConditionsLength, data.GetConditions);
        (questCountId, IsNew) = (data.QuestCountId, data.IsNew);
        timeLimit = data.TimeLimit == 0 ? null : DateTime.FromBinary(data.TimeLimit);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => $"Quest[{Id}]({string.Join(",", conditions.AsEnumerable())})"
        + (master == null ? "" : $"(Reqs:{string.Join(",", RequirementIds)})(Schedule:{Schedule.GetType().Name})");

    /// <summary>
    /// Sets the time limit to the end of the current period, or to null for a permanent quest. A quest from another period keeps its time limit.
    /// </summary>
    private void CalculateEndTime()
    {
        var schedule = Schedule;
        if (schedule.IsPermanent())
        {
            timeLimit = null;
            return;
        }
        var period = schedule.GetUniqueId();
        if (timeLimit != null && period != questCountId)
            return;
        questCountId = period;
        timeLimit = schedule.GetExpirationDate();
    }
}
