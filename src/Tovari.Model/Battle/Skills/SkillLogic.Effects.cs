namespace Tovari;

/// <summary>Notifies views of the skill's effects. The two objects with the parameters are reused for all targets.</summary>
public abstract partial class SkillLogic
{
    private readonly SkillEffectParamaters primaryEffectParamaters = new();
    private readonly SkillEffectParamaters secondaryEffectParamaters = new();

    /// <summary>Frame in which the secondary effect on an element ends, by the element's id.</summary>
    private readonly Dictionary<int, int> secondaryEffectTimes = [];

    // Whether the skill has fired. Effects that start from then on don't wait for the end of a cut-in.
    private bool isExecuted;

    /// <summary>The status that the primary effect represents.</summary>
    protected abstract FieldElementStatusType StatusChangeType { get; }

    /// <summary>Whether the effects never wait for the end of a cut-in.</summary>
    protected virtual bool IsForceDirectPlay => false;

    protected virtual bool CheckReactionEffect(FieldElement attacker, FieldElement target, int damage) => false;

    protected virtual bool IsPlayPrimaryEffect(FieldElement target) => true;

    protected bool BelongsToOwner(FieldElement target) => target is Unit unit && owner!.IsTargetOwn(unit);

    protected void PlaySecondaryEffect(FieldElement target, FieldElement? attacker, int effectFrame, FieldElementStatusType statusType,
        SkillEffectType appendType, bool isAppendAsHitEffect)
    {
        var parameters = secondaryEffectParamaters;
        (parameters.Attacker, parameters.RemoveDelayFrame, parameters.StatusType) = (attacker, effectFrame, statusType);
        (parameters.AppendType, parameters.IsAppendAsHitEffect, parameters.IsDirectPlay) = (appendType, isAppendAsHitEffect, IsForceDirectPlay || isExecuted);
        target.AddSkillEffectObservers.Execute(parameters);
        secondaryEffectTimes[target.ObjectId] = battlePlayer.Scheduler.GameTime + effectFrame;
    }

    protected void PlaySecondaryDurationEffect(FieldElement target, int effectFrame, FieldElementStatusType statusType) =>
        PlaySecondaryEffect(target, null, effectFrame, statusType, SkillEffectType.None, false);

    /// <summary>Plays the hit effect once, to show that the skill has influenced an attack.</summary>
    protected void PlayHitEffect(FieldElement target, FieldElement? attacker) =>
        PlaySecondaryAppendEffect(target, attacker, FieldElementStatusType.NONE, SkillEffectType.AttackHit, true);

    protected void PlaySecondaryAppendEffect(FieldElement target, FieldElement? attacker, FieldElementStatusType statusType,
        SkillEffectType appendType, bool isAppendAsHitEffect) =>
        PlaySecondaryEffect(target, attacker, 0, statusType, appendType, isAppendAsHitEffect);

    protected void RemovePrimaryEffect(FieldElement target) => target.RemoveSkillEffectObservers.Execute(primaryEffectParamaters);

    protected void RemoveSecondaryEffect(FieldElement target)
    {
        target.RemoveSkillEffectObservers.Execute(secondaryEffectParamaters);
        secondaryEffectTimes.Remove(target.ObjectId);
    }

    protected void Shake(string shakeName)
    {
        ShakeName = shakeName;
        if (shakeName.Length > 0)
            field.ShakeObservers.Execute(this);
    }

    private void TryPlayPrimaryEffect(FieldElement target)
    {
        if (!IsPlayPrimaryEffect(target))
            return;
        primaryEffectParamaters.RemoveDelayFrame = RemainingEffectFrame;
        primaryEffectParamaters.IsDirectPlay = IsForceDirectPlay || isExecuted;
        target.AddSkillEffectObservers.Execute(primaryEffectParamaters);
    }

    /// <summary>Ends the unit's secondary effect early. Returns false if there is none or if it is already over.</summary>
    private bool TryEndSecondaryEffect(Unit unit)
    {
        if (!secondaryEffectTimes.TryGetValue(unit.ObjectId, out var end) || battlePlayer.Scheduler.GameTime >= end)
            return false;
        RemoveSecondaryEffect(unit);
        return true;
    }

    private void ResetEffects()
    {
        isExecuted = false;
        secondaryEffectTimes.Clear();
    }

    private void InitializeEffectParameters()
    {
        var primary = primaryEffectParamaters;
        (primary.Condition, primary.StatusType, primary.IsReused) = (skillType.FirstEffectCondition, StatusChangeType, IsReused);
        (primary.CheckReactionEffect, primary.AppendType) = (CheckReactionEffect, SkillEffectType.Append);
        (secondaryEffectParamaters.Condition, secondaryEffectParamaters.IsReused) = (skillType.SecondEffectCondition, IsReused);
    }

    private void MarkAsExecuted() => isExecuted = true;
}
