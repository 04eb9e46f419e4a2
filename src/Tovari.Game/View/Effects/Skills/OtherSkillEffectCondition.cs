namespace Tovari;

/// <summary>
/// The effects of a state, such as poison, that are defined in code and not in the data of a skill. Stores the actions for the start and end of each
/// effect.
/// </summary>
/// <param name="durationStateName">The animator parameter that is true while the state is displayed; empty for none.</param>
public class OtherSkillEffectCondition(FieldElementStatusType statusType, string durationStateName) : SkillEffectConditionInterface
{
    private readonly Dictionary<SkillEffectType, (int Priority, Action<StartSkillEffectResult> Create, Action? Remove)> effects = [];

    public string DurationStateName => durationStateName;

    /// <param name="create">Called when the effect starts. It can set the duration of the effect in the result.</param>
    public OtherSkillEffectCondition Add(SkillEffectType type, int priority, Action<StartSkillEffectResult> create, Action? remove = null)
    {
        effects[type] = (priority, create, remove);
        return this;
    }

    public void Create(SkillEffectType type, StartSkillEffectResult result)
    {
        if (effects.TryGetValue(type, out var effect))
            effect.Create(result);
    }

    public void Remove(SkillEffectType type) => effects.GetValueOrDefault(type).Remove?.Invoke();

    /// <param name="removeDelayFrame">The duration of the state in frames; 0 if it has only a short effect.</param>
    public SkillEffectParamaters CreateParamaters(int removeDelayFrame)
    {
        var type = effects.ContainsKey(SkillEffectType.AttackHit) ? SkillEffectType.AttackHit
            : effects.ContainsKey(SkillEffectType.Append) ? SkillEffectType.Append
            : SkillEffectType.None;
        return new()
        {
            Condition = this,
            StatusType = statusType,
            RemoveDelayFrame = removeDelayFrame,
            AppendType = type,
            IsAppendAsHitEffect = type == SkillEffectType.AttackHit,
        };
    }

    public bool IsNormalEffect(SkillEffectType type) => false;

    public bool IsSpecialEffect(SkillEffectType type) => false;

    public bool HasEffect(SkillEffectType type) => effects.ContainsKey(type);

    public bool HasDurationState() => durationStateName.Length > 0;

    public string GetEffectId(SkillEffectType type) => HasEffect(type) ? $"{statusType}_{type}" : "";

    public int MaxCount(SkillEffectType type) => 0;

    public bool IsEnableRotateEffect(SkillEffectType type) => false;

    public int GetPriority(SkillEffectType type) => effects.GetValueOrDefault(type).Priority;
}
