namespace Tovari;

/// <summary>A card, skill or spell for battles.</summary>
public interface IBattleElement
{
    bool IsEnabledBattle { get; }
}

/// <summary>
/// A card's skill during one battle. A passive skill fires automatically once there is enough skill power and a unit of the card is alive.
/// The player fires all others.
/// </summary>
public class Skill : IBattleElement
{
    public Skill(Card card, BattlePlayer battlePlayer)
    {
        (Card, BattlePlayer, Type) = (card, battlePlayer, Master<SkillType>.Get(card.Type.SkillId));
        ForceReset(false);
    }

    /// <summary>Raised each time the skill has fired.</summary>
    public event Action<Skill>? ExecutedObservers;

    public Card Card { get; }

    public SkillType Type { get; }

    public BattlePlayer BattlePlayer { get; }

    /// <summary>The effect of the next use or, if <see cref="IsUsed"/> is true, of the last one.</summary>
    public SkillLogic Logic { get; private set; } = null!;

    public bool IsUsed { get; private set; }

    /// <summary>Whether the effect has ended.</summary>
    public bool IsCompleted { get; private set; }

    /// <summary>Whether this is still the first use of the skill.</summary>
    public bool IsFirstUse { get; private set; } = true;

    public bool IsEnabledBattle => true;

    public bool CanExecute => !IsUsed && BattlePlayer.SkillPower >= Cost;

    /// <summary>Whether the player can fire the skill now, provided that a unit of the card is alive.</summary>
    public bool CanActivate => CanExecute && !IsPassive;

    private int Cost => Type.CostByGauge * BattlePlayer.SKILL_POWER_VALUE;

    private bool IsPassive => Type.SkillKind == SkillKind.NormalPlan;

    public bool AnyAlive() => BattlePlayer.Field.Units[BattleSide.Attacker].GetCountBy(Card) > 0;

    /// <summary>Makes the skill ready to fire.</summary>
    /// <param name="checkNow">True for repeated uses: a passive skill may then fire immediately.</param>
    public void ForceReset(bool checkNow)
    {
        (IsUsed, IsCompleted) = (false, false);
        if (checkNow)
            IsFirstUse = false;
        Logic = Type.CreateSkillLogic(Card, BattlePlayer);
        if (!IsPassive)
            return;
        UnsubscribePassiveCheck();
        BattlePlayer.SummonUnitsObservers += CheckPassive;
        BattlePlayer.ChangeSkillPowerObservers += CheckPassive;
        if (checkNow)
            CheckPassive();
    }

    /// <summary>Fires the skill if there is enough skill power and a unit of the card is alive.</summary>
    public void CheckPassive()
    {
        if (!CanExecute || !AnyAlive())
            return;
        UnsubscribePassiveCheck();
        Execute();
    }

    public void Execute()
    {
        if (!CanExecute)
            throw new InvalidOperationException("士気不足 or すでに使用済みのスキル " + Card);
        if (Type.IsReusable && !IsFirstUse)
            Logic.IsReused = true;
        // Executed before the skill power is spent, because some skills are stronger the more skill power there is.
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
        UnsubscribePassiveCheck();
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

    private void UnsubscribePassiveCheck()
    {
        BattlePlayer.SummonUnitsObservers -= CheckPassive;
        BattlePlayer.ChangeSkillPowerObservers -= CheckPassive;
    }
}
