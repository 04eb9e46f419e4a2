using Tovari.Engine;

namespace Tovari;

/// <summary>The arguments for showing a skill effect. Handlers must not keep the object, because it is reused for the next effect.</summary>
public class StartSkillEffectParamaters
{
    public SkillEffectConditionInterface? Condition { get; set; }
    public FieldElement? Attacker { get; set; }
    public bool IsPlaySE { get; set; }
    public bool IsHitEffect { get; set; }

    /// <summary>The position of the effect; null to place it on the element.</summary>
    public VectorFixedPoint3? Position { get; set; }

    public bool IsReused { get; set; }
}

public class StartSkillEffectResult
{
    /// <summary>Seconds until the effect ends; 0 by default.</summary>
    public float DeleteDelay { get; set; }
}

/// <summary>
/// Decides which skills and states of an element are visible. Of several lasting effects, only the most important one is shown, with its
/// animation. The short effect at the start of a skill or state isn't shown while a more important one is visible. The handlers of
/// <see cref="StartObservers"/> create the effects.
/// </summary>
public class SkillEffectComponent : UpdatableMonoBehaviour
{
    /// <summary>Effects that can occur as long as a skill or state lasts: Duration all the time, the others at certain events.</summary>
    private static readonly SkillEffectType[] lastingTypes =
        [SkillEffectType.Duration, SkillEffectType.Shell, SkillEffectType.Ability, SkillEffectType.Reaction];

    private readonly StartSkillEffectParamaters start = new();
    private readonly StartSkillEffectResult result = new();

    private readonly Queue<SkillEffectParamaters> waitCutinParamaters = new();

    private readonly List<ActiveState> aliveParamaters = [];

    private readonly List<SkillEffectParamaters> aliveAttackHitParamaters = [];
    private readonly Queue<SkillEffectConditionInterface> appendConditions = new();
    private readonly Dictionary<SkillEffectType, SkillEffectParamaters?> current = [];
    private FieldElement? fieldElement;
    private Animator? animator;

    /// <summary>The frame until which <c>Append</c> effects with a priority below <see cref="appendPriority"/> aren't shown.</summary>
    private int appendFrame;

    private int appendPriority;

    public Dictionary<SkillEffectType, ActionWrapper<StartSkillEffectParamaters, StartSkillEffectResult>> StartObservers { get; } =
        Enum.GetValues<SkillEffectType>().ToDictionary(static type => type, static _ => new ActionWrapper<StartSkillEffectParamaters, StartSkillEffectResult>());

    public Dictionary<SkillEffectType, ActionWrapper<SkillEffectConditionInterface>> StopObservers { get; } =
        Enum.GetValues<SkillEffectType>().ToDictionary(static type => type, static _ => new ActionWrapper<SkillEffectConditionInterface>());

    private int GameTime => fieldElement!.Field.Scheduler?.GameTime ?? 0;

    public static SkillEffectComponent? Get(FieldElement? element) => (element?.Component as FieldElementComponent)?.SkillEffectComponent;

    public static string GetSkillEffectPrefabPath(string effectId) => $"Effects/Skill/{effectId}.prefab";

    /// <param name="isReused">Whether the skill was already triggered before.</param>
    public static void PlaySound(string effectId, bool isReused) =>
        SoundManager.PlaySkillSE(effectId, SkillSEType.Start, isReused ? SoundMultipleType.SECOND : SoundMultipleType.FIRST);

    public void Initialize(FieldElement fieldElement)
    {
        this.fieldElement = fieldElement;
        animator = SceneObject.GetComponent<Animator>();
    }

    /// <summary>
    /// Shows an effect after the cut-in. Without a battle, or if <see cref="SkillEffectParamaters.IsDirectPlay"/> is set, shows it immediately.
    /// </summary>
    public void AddSkillEffect(SkillEffectParamaters paramaters)
    {
        if (paramaters.IsDirectPlay || fieldElement!.Field.BattlePlayer is not { } battle)
        {
            AddSkillEffectImmediately(paramaters);
            return;
        }
        waitCutinParamaters.Enqueue(Copy(paramaters));
        battle.EndCutinObservers -= OnEndCutin;
        battle.EndCutinObservers += OnEndCutin;
    }

    public void AddSkillEffectImmediately(SkillEffectParamaters paramaters)
    {
        var (condition, type) = (paramaters.Condition!, paramaters.AppendType);
        if (condition.HasEffect(type) && !IsShown(paramaters.StatusType))
        {
            // Stored for StartAttackHit, which shows the effect when the element is hit.
            if (type == SkillEffectType.AttackHit)
                aliveAttackHitParamaters.Add(Copy(paramaters));
            else if (type == SkillEffectType.Append)
                StartAppendEffect(paramaters);
        }
        if (paramaters.RemoveDelayFrame <= 0)
            return;
        aliveParamaters.Add(new ActiveState(Copy(paramaters), GameTime + paramaters.RemoveDelayFrame));
        UpdateLastingEffects();
    }

    public void RemoveSkillEffect(SkillEffectParamaters paramaters)
    {
        var index = aliveParamaters.FindIndex(alive => alive.Paramaters.Condition == paramaters.Condition && alive.Paramaters.StatusType == paramaters.StatusType);
        if (index < 0)
            return;
        aliveParamaters.RemoveAt(index);
        UpdateLastingEffects();
    }

    public void ClearCurrentCache(SkillEffectType type)
    {
        if (type == SkillEffectType.AttackHit)
            aliveAttackHitParamaters.Clear();
        current.Remove(type);
    }

    /// <summary>Shows the effect of a skill for one hit on this element. Returns false if there is no such effect.</summary>
    public bool StartAttackHit(FieldElement attacker, VectorFixedPoint3? position)
    {
        if (FindMostImportant(SkillEffectType.AttackHit, aliveAttackHitParamaters) is not { } hit)
            return false;
        StartEffect(SkillEffectType.AttackHit, hit, attacker, true, hit.IsAppendAsHitEffect, position);
        aliveAttackHitParamaters.Clear();
        return true;
    }

    /// <summary>Shows the effect of a skill that reacts to the damage. Returns false if there is none.</summary>
    public bool StartReaction(FieldElement attacker, int damage)
    {
        if (current.GetValueOrDefault(SkillEffectType.Reaction) is not { } reaction
            || reaction.CheckReactionEffect?.Invoke(attacker, fieldElement!, damage) != true)
            return false;
        StartEffect(SkillEffectType.Reaction, reaction, attacker, true, true, null);
        return true;
    }

    /// <summary>
    /// Called when the element uses its ability. Shows the effect that a current skill or state adds to the ability, if there is one.
    /// </summary>
    public void StartAbility()
    {
        if (current.GetValueOrDefault(SkillEffectType.Ability) is { } ability)
            StartEffect(SkillEffectType.Ability, ability, null, true, false, null);
    }

    /// <summary>Returns the template path for the element's projectiles, which a skill can change. Also plays the sound of such a skill.</summary>
    public string GetShellEffectPath(string originalPath)
    {
        if (current.GetValueOrDefault(SkillEffectType.Shell) is not { } shell || !shell.Condition!.IsNormalEffect(SkillEffectType.Shell))
            return originalPath;
        var id = shell.Condition.GetEffectId(SkillEffectType.Shell);
        PlaySound(id, shell.IsReused);
        return GetSkillEffectPrefabPath(id);
    }

    public override void FastUpdate()
    {
        // In a separate method, so that the closure of its lambda is only allocated if there are states.
        if (aliveParamaters.Count > 0)
            UpdateActiveStates(GameTime);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (waitCutinParamaters.Count > 0 && fieldElement?.Field.BattlePlayer is { } battle)
            battle.EndCutinObservers -= OnEndCutin;
    }

    /// <summary>Copies the parameters, because skills reuse the object for the next element.</summary>
    private static SkillEffectParamaters Copy(SkillEffectParamaters source) => new()
    {
        Attacker = source.Attacker,
        Condition = source.Condition,
        RemoveDelayFrame = source.RemoveDelayFrame,
        StatusType = source.StatusType,
        IsDirectPlay = source.IsDirectPlay,
        IsAppendAsHitEffect = source.IsAppendAsHitEffect,
        CheckReactionEffect = source.CheckReactionEffect,
        AppendType = source.AppendType,
        IsReused = source.IsReused,
    };

    private void UpdateActiveStates(int now)
    {
        foreach (var alive in aliveParamaters)
            alive.HasBeenDrawn = true;
        if (aliveParamaters.RemoveAll(alive => now >= alive.EndFrame) > 0)
            UpdateLastingEffects();
    }

    private void OnEndCutin()
    {
        fieldElement!.Field.BattlePlayer!.EndCutinObservers -= OnEndCutin;
        while (waitCutinParamaters.TryDequeue(out var waiting))
            AddSkillEffectImmediately(waiting);
    }

    /// <summary>
    /// Returns whether the state is already active, so that its short effect isn't repeated. Ignores states that began in this frame.
    /// </summary>
    private bool IsShown(FieldElementStatusType status) =>
        status != FieldElementStatusType.NONE && aliveParamaters.Exists(alive => alive.HasBeenDrawn && alive.Paramaters.StatusType == status);

    private void StartAppendEffect(SkillEffectParamaters paramaters)
    {
        var priority = paramaters.Condition!.GetPriority(SkillEffectType.Append);
        if (GameTime < appendFrame && priority < appendPriority)
            return;
        StartEffect(SkillEffectType.Append, paramaters, paramaters.Attacker, true, paramaters.IsAppendAsHitEffect, null);
        if (result.DeleteDelay <= 0)
            return;
        if (priority > appendPriority)
        {
            while (appendConditions.TryDequeue(out var lesser))
                StopObservers[SkillEffectType.Append].Execute(lesser);
        }
        appendFrame = Math.Max(appendFrame, GameTime + (int)(result.DeleteDelay * Scheduler.FIXED_FPS));
        appendPriority = priority;
        appendConditions.Enqueue(paramaters.Condition);
    }

    private void UpdateLastingEffects()
    {
        var previous = current.GetValueOrDefault(SkillEffectType.Duration);
        foreach (var type in lastingTypes)
            current[type] = FindMostImportant(type, aliveParamaters.Select(static alive => alive.Paramaters));
        var next = current[SkillEffectType.Duration];
        var (before, after) = (previous?.Condition, next?.Condition);
        if (before == after || before != null && after != null && HaveSameEffect(before, after))
            return;
        if (before != null)
        {
            if (before.HasEffect(SkillEffectType.Duration))
                StopObservers[SkillEffectType.Duration].Execute(before);
            SetAnimation(before, false);
        }
        if (next == null)
            return;
        if (after!.HasEffect(SkillEffectType.Duration))
        {
            // No sound if the previous effect was at least as important, for example if it has ended and an earlier one is visible again.
            var playsSound = before == null || before.GetPriority(SkillEffectType.Duration) < after.GetPriority(SkillEffectType.Duration);
            StartEffect(SkillEffectType.Duration, next, null, playsSound, false, null);
        }
        SetAnimation(after, true);
    }

    private static bool HaveSameEffect(SkillEffectConditionInterface a, SkillEffectConditionInterface b) =>
        a.GetEffectId(SkillEffectType.Duration) == b.GetEffectId(SkillEffectType.Duration) && a.DurationStateName == b.DurationStateName;

    /// <summary>Returns the effect with the highest priority; the last one if several have the same priority.</summary>
    private static SkillEffectParamaters? FindMostImportant(SkillEffectType type, IEnumerable<SkillEffectParamaters> candidates)
    {
        SkillEffectParamaters? found = null;
        foreach (var candidate in candidates)
        {
            var condition = candidate.Condition!;
            if (!condition.HasEffect(type) && !(type == SkillEffectType.Duration && condition.HasDurationState()))
                continue;
            if (found == null || condition.GetPriority(type) >= found.Condition!.GetPriority(type))
                found = candidate;
        }
        return found;
    }

    private void SetAnimation(SkillEffectConditionInterface condition, bool isActive)
    {
        if (condition.HasDurationState() && fieldElement!.IsAlive && animator.Exists())
            animator!.SetBool(condition.DurationStateName, isActive);
    }

    private void StartEffect(
        SkillEffectType type, SkillEffectParamaters paramaters, FieldElement? attacker, bool isPlaySe, bool isHitEffect, VectorFixedPoint3? position)
    {
        (start.Condition, start.Attacker, start.IsPlaySE, start.IsHitEffect, start.Position, start.IsReused) =
            (paramaters.Condition, attacker, isPlaySe, isHitEffect, position, paramaters.IsReused);
        result.DeleteDelay = 0;
        StartObservers[type].Execute(start, result);
    }

    /// <summary>A skill or state of the element, and the frame in which it ends.</summary>
    private class ActiveState(SkillEffectParamaters paramaters, int endFrame)
    {
        public SkillEffectParamaters Paramaters => paramaters;

        public int EndFrame => endFrame;

        /// <summary>Whether a frame has been drawn since the skill or state began.</summary>
        public bool HasBeenDrawn { get; set; }
    }
}
