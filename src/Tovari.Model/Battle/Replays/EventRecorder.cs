using System.Runtime.Serialization;

namespace Tovari;

/// <summary>Stores the inputs of a battle and performs them, both new ones and those of a replay.</summary>
[WireType]
public class EventRecorder : ISerializable
{
    private const string EVENTS_KEY = "e";
    // Older recordings contain the inputs as a list, under this key.
    private const string OLD_EVENTS_KEY = "w";
    private const string FINAL_GAME_TIME_KEY = "f";

    private Queue<ControlEvent> writeQueue = new();
    private Queue<ControlEvent> readQueue = new();

    public EventRecorder()
    {
    }

    public EventRecorder(Field field, Scheduler scheduler)
    {
        FinalGameTime = BattleStatus.MATCH_DURATION;
        SetBattleContext(field, scheduler);
    }

    /// <summary>Deserializes a recorder. Doesn't check the inputs: their positions and ids can be invalid.</summary>
    protected EventRecorder(SerializationInfo info, StreamingContext context)
    {
        foreach (var entry in info)
        {
            if (entry.Name == EVENTS_KEY)
                readQueue = ReadAll((ControlEventQueue)info.GetValue(EVENTS_KEY, typeof(ControlEventQueue))!);
            else if (entry.Name == OLD_EVENTS_KEY)
                readQueue = new((List<ControlEvent>)info.GetValue(OLD_EVENTS_KEY, typeof(List<ControlEvent>))!);
        }
        writeQueue = new(readQueue);
        FinalGameTime = info.GetIntSafe(FINAL_GAME_TIME_KEY, 0);
    }

    public Field? Field { get; set; }

    public Scheduler? Scheduler { get; private set; }

    /// <summary>The frame after which the clock of the battle stops; −1 for no limit.</summary>
    public int FinalGameTime { get; private set; }

    /// <summary>Number of inputs still to be performed.</summary>
    public int ReadSize => readQueue.Count;

    /// <summary>Number of all recorded inputs.</summary>
    public int WriteSize => writeQueue.Count;

    /// <summary>Connects the recorder with a battle, and sets the scheduler's time limit.</summary>
    public void SetBattleContext(Field field, Scheduler scheduler)
    {
        (Field, Scheduler) = (field, scheduler);
        scheduler.TimeLimit = FinalGameTime;
    }

    /// <summary>The scheduler's time limit doesn't change until the next call of <see cref="SetBattleContext"/>.</summary>
    public void SetFinalGameTime(int gameTime) => FinalGameTime = gameTime;

    /// <summary>
    /// Adds an input. The first one must be a <see cref="HQCreationEvent"/> or an <see cref="AssaultEvent"/>. Later ones can have any type except
    /// that of the first.
    /// </summary>
    public void Add(ControlEvent ev)
    {
        if (!CanAdd(ev))
        {
            LogService.LogWarning($"Tried to add control event of type {ev.GetType().Name} when the queue was in an invalid state!");
            return;
        }
        writeQueue.Enqueue(ev);
        readQueue.Enqueue(ev);
    }

    /// <summary>Performs the inputs that are due, unless the battle is over.</summary>
    public void LogicUpdate()
    {
        while (readQueue.TryPeek(out var ev))
        {
            var now = Scheduler!.GameTime - 1;
            if (ev.FrameNum > now || Field!.BattlePlayer!.BattleStatus.IsBattleOver)
                return;
            readQueue.Dequeue();
            if (ev.FrameNum < now)
                LogService.LogError($"{ev} is not equal GameTime :: {ev.FrameNum} < {now}");
            ev.Perform(Field);
        }
    }

    /// <summary>Returns the recorded inputs of one type.</summary>
    public IEnumerable<T> Events<T>() where T : ControlEvent => writeQueue.OfType<T>();

    /// <summary>Resets the recorder, so that it performs all recorded inputs again.</summary>
    public void FillFromMemory()
    {
        readQueue = writeQueue;
        writeQueue = new(readQueue);
    }

    public void GetObjectData(SerializationInfo info, StreamingContext context)
    {
        var queue = new ControlEventQueue();
        foreach (var ev in writeQueue)
            queue.Push(ev);
        info.AddValue(EVENTS_KEY, queue);
        info.AddValue(FINAL_GAME_TIME_KEY, FinalGameTime);
    }

    private static Queue<ControlEvent> ReadAll(ControlEventQueue queue)
    {
        var events = new Queue<ControlEvent>();
        while (queue.Pop() is { } ev)
            events.Enqueue(ev);
        return events;
    }

    private bool CanAdd(ControlEvent ev)
    {
        var isFirst = !writeQueue.TryPeek(out var first);
        return ev switch
        {
            HQCreationEvent => isFirst || first is AssaultEvent,
            AssaultEvent => isFirst || first is HQCreationEvent,
            _ => !isFirst,
        };
    }
}
