/*
 * Gives units a bonus against one kind of target and, where allowed, replaces their algorithm with
 * one that seeks such targets. ExecuteForUnit does both and stores the override under the unit's
 * id. An override can end by itself, through OnInvalidSkillInternal or, at the latest, in
 * DestroyInternal. OnEndAlgorithm listens for that end and removes the unit's primary effect.
 */
namespace Tovari;

/// <summary>Temporarily makes units prefer a certain kind of target, and strengthens their attacks on it.</summary>
public class ChangeFavoriteSkillLogic : SkillLogic
{
    // By unit id. Ordered, so that the temporary behaviours end in the order in which they began.
    private readonly OrderedDictionary<int, OverrideAttackerAlgorithm> overrideAlgorithms = [];
    private readonly FixedPoint attackRate;

    public ChangeFavoriteSkillLogic(SkillActivation activation) : base(activation) =>
        (EffectFrame, Favorite, attackRate) = (GetIntValue(ID_X), ConvertStringToFavorite(skillType.Effects[ID_Y]), GetValue(ID_Z));

    public override int EffectFrame { get; }

    public CardFavorite Favorite { get; }

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.CHANGE_FAVORITE;

    /// <summary>
    /// The name must match exactly. An unknown one is logged and treated as Any, so a wrong entry
    /// in the skill data doesn't stop the skill from being created.
    /// </summary>
    public static CardFavorite ConvertStringToFavorite(string name)
    {
        switch (name)
        {
            case "全て":
                return CardFavorite.Any;
            case "防衛施設":
                return CardFavorite.DefenceBuilding;
            case "壁":
                return CardFavorite.Wall;
            case "味方アタッカー(地上)" or "味方兵士":
                return CardFavorite.SelfSideUnit;
            case "資源施設":
                return CardFavorite.Treasure;
            case "死体":
                return CardFavorite.Grave;
            case "敵ユニット" or "敵兵士":
                return CardFavorite.OtherSideUnit;
            case "詰所":
                return CardFavorite.Barracks;
            default:
                LogService.LogError("UnKnown favorite:" + name);
                return CardFavorite.Any;
        }
    }

    /// <summary>Returns whether the unit gets a temporary behaviour. Assault attackers keep their own if the preferred targets are units.</summary>
    protected bool IsChangeAlgorithm(Unit target) =>
        target.Card.Type.Role != CardRole.AssaultAttacker || Favorite is not (CardFavorite.SelfSideUnit or CardFavorite.OtherSideUnit);

    protected override void PreExecute() => overrideAlgorithms.Clear();

    protected override IEnumerable<Unit> SearchTargetUnits() => base.SearchTargetUnits().Where(static unit => unit.Algorithm.IsOverridable);

    /// <summary>
    /// Units that keep their own algorithm show no primary effect, since no override would end and
    /// remove it through OnEndAlgorithm.
    /// </summary>
    protected override bool IsPlayPrimaryEffect(FieldElement target) => target is Unit unit && IsChangeAlgorithm(unit);

    protected override void ExecuteForUnit(Unit target)
    {
        // Raised before the check below, so units that keep their algorithm get the bonus too. The
        // rate becomes a percentage, for example 1.5 becomes 150. Passing this instance lets
        // OnAttackHit recognise its own bonus.
        target.SpecificAttackValue.Raise((attackRate * 100).ToInt(), RemainingEffectFrame, Raiser.Type.Skill, Favorite, CanInvalidSkill, this);
        if (!IsChangeAlgorithm(target))
            return;
        var overrideAlgorithm = new OverrideAttackerAlgorithm(target, CardTypeExtension.CreateAlgorithm(target, Favorite, isChangeAlgorithmBySkill: true));
        overrideAlgorithm.EndOverrideAlgorithmObservers += OnEndAlgorithm;
        overrideAlgorithms[target.ObjectId] = overrideAlgorithm;
    }

    protected virtual void OnEndAlgorithm(OverrideAttackerAlgorithm overriteAlgorithm)
    {
        overriteAlgorithm.EndOverrideAlgorithmObservers -= OnEndAlgorithm;
        RemovePrimaryEffect(overriteAlgorithm.Unit);
    }

    protected override void DestroyInternal()
    {
        // Runs over a copy, so that a handler called by the ending override can't disturb the loop
        // by changing the dictionary.
        foreach (var overrideAlgorithm in overrideAlgorithms.Values.ToArray())
            overrideAlgorithm.EndOverrideAlgorithm(true);
        overrideAlgorithms.Clear();
    }

    protected override void OnInvalidSkillInternal(Unit target)
    {
        // Taken out before it is ended, so that DestroyInternal doesn't end it a second time.
        if (overrideAlgorithms.Remove(target.ObjectId, out var overrideAlgorithm))
            overrideAlgorithm.EndOverrideAlgorithm(true);
    }

    protected override void OnAttackHit(FieldElement attacker, FieldElement target)
    {
        // Only the strongest bonus against this target counts. If another skill supplies it, that
        // skill's instance has to show the hit.
        if (attacker is Unit unit && unit.SpecificAttackValue.GetMaxRaised(target).Executer == this)
            PlayHitEffect(target, attacker);
    }
}
