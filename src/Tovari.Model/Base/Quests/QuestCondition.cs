namespace Tovari;

/// <summary>One condition of a quest. Some count for themselves, the others read a counter that all quests share.</summary>
public class QuestCondition : IFlatSerializable<QuestConditionFlatData>, IBaseFlatSerializable
{
    private int localCurrentCount;
    private bool isCompleted;
    private QuestConditionMaster? master;

    public QuestCondition()
    {
    }

    public QuestCondition(int masterId) => LoadMaster(masterId);

    /// <summary>Of the master, also of one that is missing; -1 before it is known.</summary>
    public int Id { get; private set; } = -1;

    public bool HasMaster => master != null;

    public QuestConditionType ConditionType => Master.ConditionType;

    public int CompleteCount => Master.CompleteCount;

    public string? Comment => Master.Comment;

    public string? FlavorText => Master.FlavorText;

    public QuestConditionDestination Destination => Master.Destination;

    /// <summary>The condition counts from when its quest was given.</summary>
    public bool IsLocal => master is { Local: true };

    public string? Name => Master.Name;

    public int Level => Master.Level;

    /// <summary>Key of the counter.</summary>
    public int ConditionId => Master.ConditionId;

    /// <summary>The server's count of play time is on its way.</summary>
    public bool IsWaiting { get; set; }

    private QuestConditionMaster Master => master ?? throw new InvalidOperationException($"There are no masters of the quest condition {Id}");

    public void LoadMaster(int masterId)
    {
        Id = masterId;
        master = Master<QuestConditionMaster>.GetOrDefault(masterId);
        if (master == null)
            LogService.LogWarning($"QuestConditionMaster with id {masterId} is null!");
    }

    public int GetCount(QuestData questData) => IsLocal ? localCurrentCount : questData.GetGlobalCount(ConditionId);

    /// <summary>Once complete, always complete.</summary>
    public bool IsComplete(QuestData questData) => isCompleted = isCompleted || IsPreComplete(questData, 0);

    /// <summary>Notices the completion; true when it is new.</summary>
    public bool UpdateCompleteStatus(QuestData questData) => !isCompleted && IsComplete(questData);

    /// <summary>Whether so much more would complete it.</summary>
    public bool IsPreComplete(QuestData questData, int addCount) =>
        master != null && MathUtils.SafeAdd(GetCount(questData), addCount) >= CompleteCount;

    public void ResetCount() => localCurrentCount = 0;

    public void ResetCompletion() => isCompleted = false;

    public void SynchronizeCount(int count) => localCurrentCount = count;

    public void SynchronizeCountToHighest(QuestCondition other) => localCurrentCount = Math.Max(localCurrentCount, other.localCurrentCount);

    /// <summary>Takes the server's count of the play time.</summary>
    public void SyncTime(QuestData questData, int time)
    {
        IsWaiting = false;
        // What this machine has missed counts also for conditions that began later than the shared counter.
        questData.UpdateWithCount(ConditionType, time - questData.GetGlobalCount(ConditionId), []);
    }

    public void Increment(int addCount)
    {
        if (master is { Local: true })
            localCurrentCount = MathUtils.SafeAdd(localCurrentCount, addCount);
    }

    /// <summary>A condition that these masters lack is kept as it was read: one of them mustn't make the whole player unsavable.</summary>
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
            throw RecordVerifier.Damaged("the quest condition", $"has the id {data.Id}");
        (localCurrentCount, isCompleted) = (data.LocalCurrentCount, data.IsCompleted);
        LoadMaster(data.Id);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => master != null && Player.Instance is { } player
        ? $"QuestCondition[{ConditionType},local?{IsLocal}, {GetCount(player.QuestData)} / {CompleteCount}]({ConditionId})"
        : $"QuestCondition[{master?.ConditionType}, comp = {master?.CompleteCount}]({master?.ConditionId})";
}
