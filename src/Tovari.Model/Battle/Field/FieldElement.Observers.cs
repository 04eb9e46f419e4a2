namespace Tovari;

/// <summary>Events of the element. Many handlers are removed before each battle, and some when the element is destroyed.</summary>
public abstract partial class FieldElement
{
    /// <summary>Raised when the element ignores a hit because of <see cref="IsInvalidDamage"/>.</summary>
    public ActionWrapper? InvalidedDamageObservers;

    /// <summary>Raised with the damage of a hit, which can be more than the hit points lost.</summary>
    public event Action<int>? DamagedObservers;

    public ActionWrapper<FieldElement, DamageEffectStatus, int>? DamagedEffectObservers;
    public ActionWrapper? ClearDamagedEffectObservers;

    /// <summary>Raised with the requested number of hit points, and whether the healing happened before a skill's cut-in.</summary>
    public ActionWrapper<int, bool>? HealedObservers;

    /// <summary>Raised with the number of damage ticks that a poison adds.</summary>
    public event Action<int>? PoisonedObservers;

    public ActionWrapper<bool>? PoisonedEffectObservers;

    public event Action? DestroyObservers;

    /// <summary>Raised to fade out the view. The argument is whether to wait before the fade-out.</summary>
    public ActionWrapper<bool>? FadeOutObservers;

    /// <summary>Raised when a unit selects this element as its first target.</summary>
    public ActionWrapper? TargetedObservers = new();

    public ActionWrapper? ChangeBattleSideObservers = new();

    /// <summary>Raised to cancel delayed sounds of the element that haven't started yet.</summary>
    public event Action<FieldElement>? CancelSEObservers;

    public ActionWrapper<CardElement>? ChangeElementObservers = new();

    /// <summary>Raised with an element that this one is hitting, before the damage is applied. Not raised after this element was destroyed.</summary>
    public ActionWrapper<FieldElement>? DealtDamageObservers = new();

    /// <summary>Raised with this element, the element that it hits or heals, and the hit points lost or the healing requested.</summary>
    public ActionWrapper<FieldElement, FieldElement, int>? AttackOrHealObservers = new();

    public ActionWrapper? ParasiteObservers = new();
    public ActionWrapper<SkillEffectParamaters>? AddSkillEffectObservers = new();
    public ActionWrapper<SkillEffectParamaters>? RemoveSkillEffectObservers = new();

    /// <summary>Only raised by units, when one of their projectiles has landed. The arguments are the unit and its target.</summary>
    public ActionWrapper<FieldElement, FieldElement>? ShellHitEffectObservers = new();

    public ActionWrapper<FieldElement, FieldElement>? AttackHitEffectObservers = new();

    /// <summary>Raised with the new value when <see cref="IsStopped"/> has changed.</summary>
    public ActionWrapper<bool>? StopObservers;

    private Dictionary<AbnormalType, ActionWrapper<FieldElement>> immunityEndObservers = [];

    /// <summary>Returns the event that is raised when the last immunity to a status ends.</summary>
    public ActionWrapper<FieldElement> GetEndInvalidAbnormalTypeObservers(AbnormalType type)
    {
        if (!immunityEndObservers.TryGetValue(type, out var observers))
            immunityEndObservers[type] = observers = new();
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

    /// <summary>Fades out the view. If <paramref name="isDestroy"/> is set, destroys the element afterwards.</summary>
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

    /// <summary>
    /// Called on the copy of an element, which shares its lists of handlers with the original. Copies those lists that
    /// <see cref="ClearBattleDelegates"/> doesn't replace, and drops the handlers for the end of immunities.
    /// </summary>
    protected void CopySharedObservers()
    {
        FadeOutObservers = new ActionWrapper<bool>() + FadeOutObservers?.Action;
        DealtDamageObservers = new ActionWrapper<FieldElement>() + DealtDamageObservers?.Action;
        AttackOrHealObservers = new ActionWrapper<FieldElement, FieldElement, int>() + AttackOrHealObservers?.Action;
        RemoveSkillEffectObservers = new ActionWrapper<SkillEffectParamaters>() + RemoveSkillEffectObservers?.Action;
        ShellHitEffectObservers = new ActionWrapper<FieldElement, FieldElement>() + ShellHitEffectObservers?.Action;
        AttackHitEffectObservers = new ActionWrapper<FieldElement, FieldElement>() + AttackHitEffectObservers?.Action;
        immunityEndObservers = [];
    }

    protected void ExecuteDestroyObservers() => DestroyObservers?.Invoke();

    private void ClearObserversOnDestroy()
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
