namespace Tovari;

/// <summary>
/// Makes a limited number of defenders near its target units change to the attacker's side, where they stay after the end of the skill. Also makes
/// barracks nearby send out their units immediately, so that these can change sides, too.
/// </summary>
public class ChangeBattleSideSkillLogic : SkillLogic
{
    private const int SECONDARY_TARGET_EFFECT_FRAME = 100;

    private readonly CardBranch[]? targetBranches;
    private readonly int powerBuffPercentage;
    private readonly FixedPoint maxSqrDist;
    private int remainingConversionCount;

    public ChangeBattleSideSkillLogic(SkillActivation activation) : base(activation)
    {
        (EffectFrame, EffectRange) = (GetIntValue(ID_X), GetBaseIntValue(ID_Y));
        (remainingConversionCount, powerBuffPercentage) = (GetValue(ID_A).ToInt(), GetValue(ID_B).ToInt());
        maxSqrDist = FixedPoint.Create(EffectRange * EffectRange);
        if (!CreateTargetBranchesArrayFrom(skillType, out targetBranches))
            LogService.LogWarning($"Couldn't parse branch from string [{skillType.Effects[ID_Z]}] when initializing ChangeBattleSideSkillLogic {skillType.Id}");
    }

    public override int EffectFrame { get; }

    protected override int EffectRange { get; }

    protected override int LogicUpdateDelay => 1;

    protected override int LogicUpdateSpan => 10;

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.INVALID_TRAP;

    /// <summary>Reads the branches that the skill converts; null for all. Returns false if a name is unknown.</summary>
    public static bool CreateTargetBranchesArrayFrom(SkillType type, out CardBranch[]? branches) =>
        CardBranchExtension.CreateArrayFrom(type.Effects[ID_Z], out branches);

    protected override void ExecuteInternal() => battlePlayer.Scheduler.AddTask(0, LogicUpdateInternal);

    protected override void LogicUpdateInternal()
    {
        List<FieldElement>? deadTargets = null;
        foreach (var target in Targets)
        {
            if (target is not Unit { IsAlive: true } converter)
            {
                (deadTargets ??= []).Add(target);
                continue;
            }
            ConvertNearbyDefenders(converter);
            SummonFromBarracks(converter);
        }
        if (deadTargets != null)
            Targets.ExceptWith(deadTargets);
    }

    private void ConvertNearbyDefenders(Unit converter)
    {
        if (remainingConversionCount < 1)
            return;
        foreach (var defender in field.Units[BattleSide.Defence].All)
        {
            if ((defender.Position - converter.Position).SqrMagnitude <= maxSqrDist && TryConvertUnit(defender, converter) && remainingConversionCount < 1)
                return;
        }
    }

    private void SummonFromBarracks(Unit converter)
    {
        foreach (var element in field.GetAlivedMapElementsByType(typeof(Barrack)))
        {
            if (element is not Barrack { AttackStarted: false, Card: { } card } barrack || !IsTargetBranch(card.Type.Branch))
                continue;
            var offset = barrack.GetNearestMapPositionFixed(converter.MapPosition) - converter.Position;
            if (offset.SqrMagnitude > maxSqrDist)
                continue;
            barrack.ArmyLogic!.SummonUnitObservers += OnForcedUnitSummon;
            barrack.AttackStartByForceExecute();
        }
    }

    private bool IsTargetBranch(CardBranch branch) => targetBranches == null || targetBranches.Contains(branch);

    /// <summary>Makes a unit change sides as soon as it is neither stopped nor jumping. Returns false if the call has no effect.</summary>
    private bool TryConvertUnit(Unit unit, Unit? converter)
    {
        if (remainingConversionCount < 1 || !IsTargetBranch(unit.Card.Type.Branch)
            || !unit.EnqueueChangeBattleSide(BattleSide.Attacker, powerBuffPercentage, CanInvalidSkill))
            return false;
        PlaySecondaryEffect(unit, converter, SECONDARY_TARGET_EFFECT_FRAME, FieldElementStatusType.SIDE_CHANGER, SkillEffectType.Append, true);
        if (--remainingConversionCount == 0)
        {
            foreach (var target in Targets)
                RemovePrimaryEffect(target);
        }
        return true;
    }

    private void OnForcedUnitSummon(Unit unit)
    {
        if (RemainingEffectFrame > 0)
            TryConvertUnit(unit, Targets.Min as Unit);
    }
}
