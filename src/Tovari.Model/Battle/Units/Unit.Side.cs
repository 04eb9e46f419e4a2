namespace Tovari;

/// <summary>
/// A unit changes sides in two steps: the change is asked for, and the unit's next frame carries it out, unless the unit is
/// in the air or stopped.
/// </summary>
public partial class Unit
{
    /// <summary>The units that this charmer has converted. It never gets any back.</summary>
    private int charmCount;

    /// <summary>The unit goes back when its buffs are cancelled.</summary>
    private bool canInvalidSideChange;

    public bool EnqueuedSideChange { get; set; }

    public BattleSide EnqueuedBattleSide { get; set; }

    /// <summary>Percent of attack that come with the change, less than 0 for a loss.</summary>
    public int EnqueuedSideChangeBuff { get; set; }

    /// <summary>The side that the unit is about to have.</summary>
    public BattleSide EffectiveBattleSide => EnqueuedSideChange ? EnqueuedBattleSide : battleSide;

    public bool CanCharm() => charmCount < SubAbilityValue;

    /// <summary>The charmer's ability: converts units around the target to the side that the charmer has now.</summary>
    public void Charm(Unit mainTarget, Units targetUnits)
    {
        var side = battleSide;
        ActivateSubAbility(mainTarget, element => CharmInternal((Unit)element, targetUnits, side));
        if (TargetRange < 1 || MaxRange > 1)
            Face(mainTarget.position);
    }

    /// <summary>Returns whether the unit will change.</summary>
    public bool EnqueueChangeBattleSide(BattleSide newBattleSide, int buffPercent, bool canInvalid)
    {
        if (EnqueuedSideChange || canInvalid && IsExistsExecutingFountainAroundUnit || newBattleSide == battleSide)
            return false;
        EnqueueSideChange(newBattleSide, buffPercent, canInvalid);
        return true;
    }

    /// <summary>Changes sides at once.</summary>
    public bool ChangeBattleSide(BattleSide newBattleSide)
    {
        if (newBattleSide == battleSide)
        {
            LogService.LogWarning($"Failed to ChangeBattleSide: {newBattleSide} / {ObjectId}");
            return false;
        }
        Field.RemoveUnit(this);
        battleSide = newBattleSide;
        RemoveBuffs();
        algorithm.Destroy();
        Algorithm = CardTypeExtension.CreateAlgorithm(this, type.Favorite, false, false, false);
        Field.AddGridPathFinder(card);
        Field.PutUnit(this, false);
        CancelSE();
        ChangeBattleSideObservers.Execute();
        CharmObservers.Execute();
        return true;
    }

    private void CharmInternal(Unit hitUnit, Units targetUnits, BattleSide newBattleSide)
    {
        foreach (var unit in Field.GetAllInRange(targetUnits.GetByPosition, CreateArea(hitUnit.position, type.SubAbilityTargetRange)))
        {
            if (!CanCharm())
                return;
            if (unit.IsFlying || unit.type.Role == CardRole.Charm || !unit.EnqueueChangeBattleSide(newBattleSide, 0, true))
                continue;
            charmCount++;
        }
    }

    private void EnqueueSideChange(BattleSide newBattleSide, int buffPercent, bool canInvalid)
    {
        EnqueuedSideChange = true;
        EnqueuedBattleSide = newBattleSide;
        EnqueuedSideChangeBuff = buffPercent;
        canInvalidSideChange = canInvalid;
    }
}
