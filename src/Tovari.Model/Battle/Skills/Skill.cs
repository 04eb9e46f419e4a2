namespace Tovari;

/// <summary>Something that may or may not take part in battles.</summary>
public interface IBattleElement
{
    bool IsEnabledBattle { get; }
}

/// <summary>
/// The skill of one card in one battle. Some fire by themselves as soon as the power is there and a unit of the card lives,
/// the others when the player wants it.
/// </summary>
public class Skill : IBattleElement
{
    public Skill(Card card, BattlePlayer battlePlayer)
    {
        (Card, BattlePlayer, Type) = (card, battlePlayer, Master<SkillType>.Get(card.Type.SkillId));
        ForceReset(false);
    }

    /// <summary>After each firing.</summary>
    public event Action<Skill>? ExecutedObservers;

    public Card Card { get; }

    public SkillType Type { get; }

    public BattlePlayer BattlePlayer { get; }

    /// <summary>The effect of the next firing, or of the present one.</summary>
    public SkillLogic Logic { get; private set; } = null!;

    public bool IsUsed { get; private set; }

    /// <summary>The effect has run out.</summary>
    public bool IsCompleted { get; private set; }

    /// <summary>The skill has not yet been made ready again.</summary>
    public bool IsFirstUse { get; private set; } = true;

    public bool IsEnabledBattle => true;

    public bool CanExecute => !IsUsed && BattlePlayer.SkillPower >= Cost;

    /// <summary>The player can fire it.</summary>
    public bool CanActivate => CanExecute && !IsPassive;

    private int Cost => Type.CostByGauge * BattlePlayer.SKILL_POWER_VALUE;

    private bool IsPassive => Type.SkillKind == SkillKind.NormalPlan;

    public bool AnyAlive() => BattlePlayer.Field.Units[BattleSide.Attacker].GetCountBy(Card) > 0;

    /// <summary>Makes the skill ready.</summary>
    /// <param name="checkNow">For another time: a passive one may fire at once.</param>
    public void ForceReset(bool checkNow)
    {
        (IsUsed, IsCompleted) = (false, false);
        if (checkNow)
            IsFirstUse = false;
        Logic = Type.CreateSkillLogic(Card, BattlePlayer);
        if (!IsPassive)
            return;
        StopWaiting();
        BattlePlayer.SummonUnitsObservers += CheckPassive;
        BattlePlayer.ChangeSkillPowerObservers += CheckPassive;
        if (checkNow)
            CheckPassive();
    }

    public void CheckPassive()
    {
        if (!CanExecute || !AnyAlive())
            return;
        StopWaiting();
        Execute();
    }

    public void Execute()
    {
        if (!CanExecute)
            throw new InvalidOperationException("士気不足 or すでに使用済みのスキル " + Card);
        if (Type.IsReusable && !IsFirstUse)
            Logic.IsReused = true;
        // Before the power is spent: some skills grow with it.
        Logic.Execute();
        IsUsed = true;
        ExecutedObservers?.Invoke(this);
        BattlePlayer.Scheduler.AddTask(1, LogicUpdate);
        if (!IsPassive || Type.IsReusable)
            BattlePlayer.UseSkillPower(Type.HasSpendAllSkill() ? BattlePlayer.SkillPower : Cost);
    }

    public void TryRefresh()
    {
        if (Type.IsReusable && IsUsed && IsCompleted && AnyAlive())
            ForceReset(true);
    }

    public void Destroy()
    {
        if (IsUsed && !Logic.IsCompleted)
            EndLogic();
        ExecutedObservers = null;
        StopWaiting();
    }

    private void LogicUpdate()
    {
        if (!Logic.IsCompleted)
            return;
        IsCompleted = true;
        EndLogic();
        TryRefresh();
    }

    private void EndLogic()
    {
        BattlePlayer.Field.SafeRemoveTask(LogicUpdate);
        Logic.Destroy();
    }

    private void CheckPassive(Card card) => CheckPassive();

    private void CheckPassive(int change) => CheckPassive();

    private void StopWaiting()
    {
        BattlePlayer.SummonUnitsObservers -= CheckPassive;
        BattlePlayer.ChangeSkillPowerObservers -= CheckPassive;
    }
}
