/*
 * Keeps the clock of a battle in frames of the Scheduler, together with its start flag, its random
 * seed and the resources stolen by type. The end is announced with its cause through three
 * separate events, so listeners can attach to the stage that concerns them.
 */
namespace Tovari;

/// <summary>The timer of a battle, what was stolen in it, and its one way to end.</summary>
public class BattleStatus
{
    public const int MATCH_TIME_SECONDS = 180;
    /// <summary>
    /// The match time in logic frames, 180 times the frames of one second, so it follows a change
    /// of FIXED_FPS by itself.
    /// </summary>
    public const int MATCH_DURATION = MATCH_TIME_SECONDS * Scheduler.FIXED_FPS;
    /// <summary>
    /// Negative, so it can't be mistaken for a real number of frames. Check for it before
    /// calculating with a duration.
    /// </summary>
    public const int MATCH_DURATION_INFINITY = -1;

    public event Action TimeChangeObservers = static () => { };
    /// <summary>
    /// Has the same signature as the two events below, so the compiler won't notice a handler
    /// attached to the wrong one.
    /// </summary>
    public event Action<BattleResult.BattleEndCauseType> BattleEndObservers = static _ => { };
    public event Action<BattleResult.BattleEndCauseType> PriorityBattleEndObservers = static _ => { };
    public event Action<BattleResult.BattleEndCauseType> ProcessBattleEndObservers = static _ => { };

    public int RngSeed { get; set; }
    /// <summary>
    /// A plain flag: setting it doesn't run StartBattle.
    /// </summary>
    public bool IsStartedBattle { get; set; }
    public bool IsBattleOver => throw new NotImplementedException();
    public int FramesLeft => throw new NotImplementedException();
    public Scheduler Scheduler => throw new NotImplementedException();
    public BattleResult BattleResult => throw new NotImplementedException();

    public void StartBattle() => throw new NotImplementedException();
    public void EndBattle(BattleResult.BattleEndCauseType cause) => throw new NotImplementedException();
    public void LogicUpdate() => throw new NotImplementedException();
    public void AddStolenResources(FieldElement source, ResourceType type, int amount) => throw new NotImplementedException();
    public BaseResource GetStolenResourceByType(ResourceType type) => throw new NotImplementedException();
    public int GetResourceAmountByType(ResourceType type) => throw new NotImplementedException();
}
