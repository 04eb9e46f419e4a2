namespace Tovari;

/// <summary>
/// Ends the battle when the attacker has no units that keep it going: neither on the field, nor in his remaining cards, nor about to be revived.
/// </summary>
public class ContinuingBattleStatus
{
    private readonly BattlePlayer battlePlayer;
    private readonly BattleStatus battleStatus;
    private readonly Field field;

    /// <summary>Number of the attacker's units on the field that keep the battle going.</summary>
    private int unitCount;

    public ContinuingBattleStatus(BattlePlayer battlePlayer, BattleStatus battleStatus, Field field)
    {
        (this.battlePlayer, this.battleStatus, this.field) = (battlePlayer, battleStatus, field);
        field.PutUnitObservers += OnPutUnit;
        field.DestroyUnitObservers += OnDestroyUnit;
    }

    /// <summary>Whether the attacker has cards left whose units keep the battle going.</summary>
    public bool CanSummon => battlePlayer.GetRemainingBattleContinuableSummonCount() > 0;

    /// <summary>Number of revival skills whose units haven't all appeared yet.</summary>
    public int SummonScheduleCount { get; set; }

    /// <summary>Ends the battle if the attacker can't continue. Returns whether this is the case.</summary>
    public bool TryEndBattleAtEndOfFrame()
    {
        if (unitCount > 0 || CanSummon || SummonScheduleCount > 0)
            return false;
        battleStatus.EndBattle(BattleResult.BattleEndCauseType.CAN_NOT_CONTINUE_BATTLE);
        return true;
    }

    public void OnDestroy()
    {
        field.PutUnitObservers -= OnPutUnit;
        field.DestroyUnitObservers -= OnDestroyUnit;
    }

    private void OnPutUnit(Unit unit, bool isSilent)
    {
        if (KeepsBattleGoing(unit))
            unitCount++;
    }

    private void OnDestroyUnit(Unit unit)
    {
        if (KeepsBattleGoing(unit))
            unitCount--;
    }

    private static bool KeepsBattleGoing(Unit unit) => unit.BattleSide == BattleSide.Attacker && unit.Card.Type.IsBattleContinueElement;
}
