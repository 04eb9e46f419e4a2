namespace Tovari;

/// <summary>Inputs on their way to the server. They leave together, once the player has paused.</summary>
public partial class BattlePlayer
{
    private static readonly TimeSpan FLUSH_BATTLE_EVENT_SPAN = TimeSpan.FromSeconds(2);

    private DateTime controlEventQueuedTime;

    /// <summary>None while nothing waits. Each queue that is sent starts anew.</summary>
    public ControlEventQueue? ControlEventQueue { get; private set; }

    public bool IsNeedFlushBattleEventQueue =>
        ControlEventQueue != null && TimeService.UtcNow - controlEventQueuedTime > FLUSH_BATTLE_EVENT_SPAN;

    public void PushBattleEventQueue(ControlEvent ev)
    {
        ControlEventQueue ??= new();
        ControlEventQueue.Push(ev);
        controlEventQueuedTime = TimeService.UtcNow;
    }

    public void ClearBattleEventQueue() => ControlEventQueue = null;
}
