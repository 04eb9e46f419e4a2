namespace Tovari;

/// <summary>What views, effects and behaviours follow. Most lists are renewed for each battle and dropped with the element.</summary>
public abstract partial class FieldElement
{
    /// <summary>A hit was ignored.</summary>
    public ActionWrapper? InvalidedDamageObservers;

    /// <summary>The damage of a hit, which can be more than the hit points lost.</summary>
    public event Action<int>? DamagedObservers;

    public ActionWrapper<FieldElement, DamageEffectStatus, int>? DamagedEffectObservers;
    public ActionWrapper? ClearDamagedEffectObservers;

    /// <summary>The amount asked for, and whether it happened before a skill's cut-in.</summary>
    public ActionWrapper<int, bool>? HealedObservers;

    /// <summary>Ticks added.</summary>
    public event Action<int>? PoisonedObservers;

    public ActionWrapper<bool>? PoisonedEffectObservers;

    public event Action? DestroyObservers;

    /// <summary>Whether the view takes its time.</summary>
    public ActionWrapper<bool>? FadeOutObservers;

    /// <summary>A unit aims at this element.</summary>
    public ActionWrapper? TargetedObservers = new();

    public ActionWrapper? ChangeBattleSideObservers = new();

    /// <summary>The sounds of the element must stop.</summary>
    public event Action<FieldElement>? CancelSEObservers;

    public ActionWrapper<CardElement>? ChangeElementObservers = new();

    /// <summary>This element, alive, hit another one.</summary>
    public ActionWrapper<FieldElement>? DealtDamageObservers = new();

    /// <summary>This element, the one it hit or healed, and by how much.</summary>
    public ActionWrapper<FieldElement, FieldElement, int>? AttackOrHealObservers = new();

    public ActionWrapper? ParasiteObservers = new();
    public ActionWrapper<SkillEffectParamaters>? AddSkillEffectObservers = new();
    public ActionWrapper<SkillEffectParamaters>? RemoveSkillEffectObservers = new();

    /// <summary>A projectile of this element hit its target.</summary>
    public ActionWrapper<FieldElement, FieldElement>? ShellHitEffectObservers = new();

    public ActionWrapper<FieldElement, FieldElement>? AttackHitEffectObservers = new();

    /// <summary>The first stop began, or the last one ended.</summary>
    public ActionWrapper<bool>? StopObservers;

    private Dictionary<AbnormalType, ActionWrapper<FieldElement>> endInvalidAbnormalTypeObservers = [];

    /// <summary>Fired when the last immunity to the state ends.</summary>
    public ActionWrapper<FieldElement> GetEndInvalidAbnormalTypeObservers(AbnormalType type)
    {
        if (!endInvalidAbnormalTypeObservers.TryGetValue(type, out var observers))
            endInvalidAbnormalTypeObservers[type] = observers = new();
        return observers;
    }

    public void Target()
    {
        if (TargetedObservers == null)
        {
            LogService.LogWarning("this.TargetedObservers == null!! " + this);
            TargetedObservers = new();
        }
        TargetedObservers.Execute();
    }

    public void CancelSE() => CancelSEObservers?.Invoke(this);

    /// <summary>Lets the view fade and, with <paramref name="isDestroy"/>, destroys the element when that is over.</summary>
    public void ExecuteFadeOut(bool isDestroy, bool useDelay)
    {
        FadeOutObservers.Execute(useDelay);
        if (isDestroy)
            Field.Scheduler!.AddTask(0, Destroy, INVALID_DESTROY_TIME_FRAME);
    }

    public virtual void ClearBattleDelegates()
    {
        InvalidedDamageObservers = new();
        DamagedObservers = null;
        DamagedEffectObservers = new();
        ClearDamagedEffectObservers = new();
        HealedObservers = new();
        StopObservers = new();
        PoisonedObservers = null;
        PoisonedEffectObservers = new();
        TargetedObservers = new();
        ChangeBattleSideObservers = new();
        CancelSEObservers = null;
        ChangeElementObservers = new();
        ParasiteObservers = new();
        AddSkillEffectObservers = new();
    }

    /// <summary>Gives a copy lists of its own, with the same handlers, in place of those that it shares with its source.</summary>
    protected void SeparateObservers()
    {
        FadeOutObservers = new ActionWrapper<bool>() + FadeOutObservers?.Action;
        DealtDamageObservers = new ActionWrapper<FieldElement>() + DealtDamageObservers?.Action;
        AttackOrHealObservers = new ActionWrapper<FieldElement, FieldElement, int>() + AttackOrHealObservers?.Action;
        RemoveSkillEffectObservers = new ActionWrapper<SkillEffectParamaters>() + RemoveSkillEffectObservers?.Action;
        ShellHitEffectObservers = new ActionWrapper<FieldElement, FieldElement>() + ShellHitEffectObservers?.Action;
        AttackHitEffectObservers = new ActionWrapper<FieldElement, FieldElement>() + AttackHitEffectObservers?.Action;
        endInvalidAbnormalTypeObservers = [];
    }

    protected void ExecuteDestroyObservers() => DestroyObservers?.Invoke();

    private void DropBattleObservers()
    {
        DamagedObservers = null;
        PoisonedObservers = null;
        DestroyObservers = null;
        CancelSEObservers = null;
        HealedObservers = null;
        StopObservers = null;
        FadeOutObservers = null;
        ChangeBattleSideObservers = null;
        ChangeElementObservers = null;
        ParasiteObservers = null;
    }
}
