namespace Tovari;

/// <summary>One condition of a quest. Local conditions have their own counter, the others use counters that all quests share.</summary>
public class QuestCondition : IFlatSerializable<QuestConditionFlatData>, IBaseFlatSerializable
{
    private int localCurrentCount;
    private bool isCompleted;
    private QuestConditionMaster? master;

    public QuestCondition()
    {
    }

    public QuestCondition(int masterId) => LoadMaster(masterId);

    /// <summary>ID of the master data, even if that is missing; -1 before <see cref="LoadMaster"/>.</summary>
    public int Id { get; private set; } = -1;

    public bool HasMaster => master != null;

    public QuestConditionType ConditionType => Master.ConditionType;

    public int CompleteCount => Master.CompleteCount;

    public string? Comment => Master.Comment;

    public string? FlavorText => Master.FlavorText;

    public QuestConditionDestination Destination => Master.Destination;

    /// <summary>Whether the condition has its own counter instead of a shared one.</summary>
    public bool IsLocal => master is { Local: true };

    public string? Name => Master.Name;

    public int Level => Master.Level;

    /// <summary>Key of the shared counter.</summary>
    public int ConditionId => Master.ConditionId;

    /// <summary>Whether the server's count of the play time was requested, but not received yet.</summary>
    public bool IsWaiting { get; set; }

    private QuestConditionMaster Master => master
        ?? throw new InvalidOperationException($"Quest condition {Id} has no master record. Add it to QuestConditionMaster.csv.");

    public void LoadMaster(int masterId)
    {
        Id = masterId;
        master = Master<QuestConditionMaster>.GetOrDefault(masterId);
        if (master == null)
            LogService.LogWarning($"QuestConditionMaster with id {masterId} is null!");
    }

    public int GetCount(QuestData questData) => IsLocal ? localCurrentCount : questData.GetGlobalCount(ConditionId);

    /// <summary>Returns whether the condition is completed. It stays completed when its counter is reset.</summary>
    public bool IsComplete(QuestData questData) => isCompleted = isCompleted || IsPreComplete(questData, 0);

    /// <summary>Returns whether the condition was completed since the last check.</summary>
    public bool UpdateCompleteStatus(QuestData questData) => !isCompleted && IsComplete(questData);

    /// <summary>Returns whether the count, increased by <paramref name="addCount"/>, is sufficient for the condition.</summary>
    public bool IsPreComplete(QuestData questData, int addCount) =>
        master != null && MathUtils.SafeAdd(GetCount(questData), addCount) >= CompleteCount;

    public void ResetCount() => localCurrentCount = 0;

    public void ResetCompletion() => isCompleted = false;

    public void SynchronizeCount(int count) => localCurrentCount = count;

    public void SynchronizeCountToHighest(QuestCondition other) => localCurrentCount = Math.Max(localCurrentCount, other.localCurrentCount);

    /// <summary>Updates the play time to the given total, in seconds.</summary>
    public void SyncTime(QuestData questData, int time)
    {
        IsWaiting = false;
        // Adds the difference instead of setting the total, because local conditions have started to count later than the shared counter.
        questData.UpdateWithCount(ConditionType, time - questData.GetGlobalCount(ConditionId), []);
    }

    public void Increment(int addCount)
    {
        if (master is { Local: true })
            localCurrentCount = MathUtils.SafeAdd(localCurrentCount, addCount);
    }

    /// <summary>Also writes conditions without master data, unchanged. An exception would make it impossible to save the player.</summary>
    public Offset<QuestConditionFlatData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        if (Id < 0)
            throw new InvalidOperationException("Tried to serialize QuestCondition with null master!");
        var count = master is { Local: false } ? 0 : localCurrentCount;
        var condition = QuestConditionFlatData.CreateQuestConditionFlatData(fbb, Id, count, isCompleted);
        if (finalize)
            QuestConditionFlatData.FinishQuestConditionFlatDataBuffer(fbb, condition);
        return condition;
    }

    public void Deserialize(QuestConditionFlatData data)
    {
        if (data.Id < 0)
            throw RecordVerifier.CreateError("the quest condition", $"has the negative ID {data.Id}");
        (localCurrentCount, isCompleted) = (data.LocalCurrentCount, data.IsCompleted);
        LoadMaster(data.Id);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => master != null && Player.Instance is { } player
        ? $"QuestCondition[{ConditionType},local?{IsLocal}, {GetCount(player.QuestData)} / {CompleteCount}]({ConditionId})"
        : $"QuestCondition[{master?.ConditionType}, comp = {master?.CompleteCount}]({master?.ConditionId})";
}
