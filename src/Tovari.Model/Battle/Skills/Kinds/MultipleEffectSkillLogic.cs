/*
 * Combines several skills into one by creating a logic for each usable id in its own effect list.
 * Execution and destruction are passed on to these parts in list order, while the queries merge
 * their answers: any part can keep the battle going, but all must be complete before the whole is.
 * It has no effect or status of its own.
 */
namespace Tovari;

/// <summary>A compound skill: runs several skills together, and lasts as long as the longest of them.</summary>
public class MultipleEffectSkillLogic : SkillLogic
{
    /// <summary>
    /// Keeps the order of the effect list, but lacks parts whose creation failed. If the first of
    /// two parts throws, the second becomes MainSkillLogic.
    /// </summary>
    private readonly List<SkillLogic> logics = [];

    public MultipleEffectSkillLogic(SkillActivation activation) : base(activation)
    {
        foreach (var child in GetChildSkillTypes(skillType))
        {
            try
            {
                logics.Add(SkillType.CreateSkillLogic(owner!, child, skillType, battlePlayer));
            }
            catch (Exception error)
            {
                // An invalid skill must not prevent the others.
                LogService.LogError(error.ToString());
            }
        }
    }

    public SkillLogic? MainSkillLogic
    {
        get
        {
            if (logics.Count > 0)
                return logics[0];
            LogService.LogWarning("メインとなる効果が存在しない");
            return null;
        }
    }

    public override bool IsBattleContinueElement => logics.Exists(static logic => logic.IsBattleContinueElement);

    /// <summary>
    /// TrueForAll is true for an empty list, so a skill without any usable part counts as completed
    /// at once.
    /// </summary>
    public override bool IsCompleted => logics.TrueForAll(static logic => logic.IsCompleted);

    /// <summary>
    /// Max throws on an empty list, hence the check. Parts lasting 90 and 150 frames give 150.
    /// </summary>
    public override int EffectFrame => logics.Count == 0 ? 0 : logics.Max(static logic => logic.EffectFrame);

    public override int ShownRange => logics.Count == 0 ? 0 : logics.Max(static logic => logic.ShownRange);

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    /// <summary>Returns the parts of a compound skill. Ignores nested compound skills.</summary>
    public static List<SkillType> GetChildSkillTypes(SkillType skillType)
    {
        var children = new List<SkillType>();
        foreach (var text in skillType.Effects)
        {
            if (string.IsNullOrEmpty(text))
                continue;
            // Unusable entries are logged and skipped instead of ending the loop. With "12", "",
            // "x" and "15", the empty text is passed over silently, "x" is logged, and 12 and 15
            // are returned if both exist and are not compound.
            if (!int.TryParse(text, out var id))
                LogService.LogWarning("Parse失敗 : " + text);
            else if (Master<SkillType>.GetOrDefault(id) is not { } child)
                LogService.LogWarning("SkillTypeが見つかりませんでした : " + id);
            else if (child.SkillLogicType == SkillLogicType.MultipleLogic)
                LogService.LogWarning("複合対象となるスキルに複合効果スキルは指定できません : " + id);
            else
                children.Add(child);
        }
        return children;
    }

    /// <summary>
    /// Several parts may affect the same element, so duplicates are removed.
    /// </summary>
    public override IEnumerable<FieldElement> FindAffectedElements() => logics.SelectMany(static logic => logic.FindAffectedElements()).Distinct();

    protected override void ExecuteInternal() => logics.ForEach(static logic => logic.Execute());

    /// <summary>Does nothing, because the <c>logics</c> calculate their own bonuses for skill power beyond the cost.</summary>
    protected override void ApplySpendAllEffect(FixedPoint amount)
    {
    }

    protected override void DestroyInternal() => logics.ForEach(static logic => logic.Destroy());
}
