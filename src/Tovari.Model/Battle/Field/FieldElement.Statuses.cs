namespace Tovari;

/// <summary>
/// Statuses of the element. Stops and immunities can have several sources at the same time: such a status ends when the last source ends.
/// </summary>
public abstract partial class FieldElement
{
    /// <summary>Frames between two ticks of a poison.</summary>
    public const int POISON_SPAN = 50;

    public static readonly FixedPoint POISON_COUNT_PER_SECOND = FixedPoint.ONE;

    protected int undying;
    private int isStopped;
    private int poisonDamage;
    private int poisonTime;
    private Dictionary<AbnormalType, int> invalidAbnormalTypes = [];
    private VampireSubAlgorithm.ParasiteData? parasiteData;

    public bool IsStopped => isStopped > 0;

    /// <summary>Whether the element is down to one hit point and an effect prevents its death.</summary>
    public bool IsUndying => undying >= 1 && hp < 2;

    public bool IsPoisoned => poisonDamage > 0;

    public bool IsDefeatedByPoison { get; set; }

    /// <summary>Poisons the element. Damage and duration are added to those of earlier poisons.</summary>
    /// <param name="time">Number of damage ticks.</param>
    /// <param name="damage">Damage per tick.</param>
    public void Poison(int time, int damage)
    {
        if (IsInvalidAbnormal(AbnormalType.Poison))
            return;
        if (!IsPoisoned)
        {
            PoisonedEffectObservers.Execute(true);
            Field.Scheduler!.AddTask(POISON_SPAN, OnPoisonCount);
        }
        poisonDamage += damage;
        poisonTime += time;
        PoisonedObservers?.Invoke(time);
    }

    public void CurePoison()
    {
        poisonDamage = 0;
        // Otherwise the next poison would last longer by the ticks that remain of this one.
        poisonTime = 0;
        PoisonedEffectObservers.Execute(false);
        field?.Scheduler?.RemoveTask(OnPoisonCount);
    }

    public bool IsInvalidAbnormal(AbnormalType type) => invalidAbnormalTypes.GetValueOrDefault(type) > 0;

    public void SetInvalidAbnormal(AbnormalType type, bool isActive, SkillType? skillType)
    {
        var count = invalidAbnormalTypes.GetValueOrDefault(type) + (isActive ? 1 : -1);
        invalidAbnormalTypes[type] = count;
        if (count == 0)
            GetEndInvalidAbnormalTypeObservers(type).Execute(this);
    }

    /// <param name="effect">Whether to raise <see cref="StopObservers"/> if the element isn't stopped yet.</param>
    /// <param name="stopFrame">Frames until the stop ends automatically; −1 for never.</param>
    public void Stop(bool effect, int stopFrame)
    {
        if (isStopped++ == 0)
        {
            CancelSE();
            if (effect)
                StopObservers.Execute(true);
        }
        if (stopFrame != -1)
            Field.BattlePlayer!.Scheduler.AddTask(0, UnStop, stopFrame);
    }

    public void UnStop()
    {
        if (isStopped-- == 1)
        {
            if (StopObservers == null)
                LogService.LogWarning("StopObservers null for " + this);
            else
                StopObservers.Execute(false);
        }
        if (isStopped < 0)
            LogService.LogError("Unstopping more times than stopping?");
    }

    /// <summary>Infects the element. An earlier parasite of the same side is replaced if the new one summons more units.</summary>
    public void Infect(VampireSubAlgorithm.ParasiteData parasite)
    {
        if (hp < 1 || parasiteData != null && parasiteData.CompareTo(parasite) <= 0)
            return;
        parasiteData = parasite;
        ParasiteObservers.Execute();
    }

    private void OnPoisonCount()
    {
        if (--poisonTime < 0)
        {
            CurePoison();
            return;
        }
        TryAcceptDamage(poisonDamage, null, ignoreDefenceValue: true);
        IsDefeatedByPoison |= hp <= 0;
    }
}
