namespace Tovari;

/// <summary>
/// Changes the side of a unit in two steps: the change is requested, then carried out in the unit's next frame in which it
/// neither jumps nor is stopped.
/// </summary>
public partial class Unit
{
    /// <summary>Number of units that this unit has charmed. Never decreases.</summary>
    private int charmCount;

    /// <summary>Whether the unit returns to its previous side when its buffs are cancelled.</summary>
    private bool canInvalidSideChange;

    public bool EnqueuedSideChange { get; set; }

    public BattleSide EnqueuedBattleSide { get; set; }

    /// <summary>Percentage by which the change of sides raises <see cref="AbilityValue"/>. Negative for a decrease.</summary>
    public int EnqueuedSideChangeBuff { get; set; }

    /// <summary>The side to which the unit is about to change, otherwise its current side.</summary>
    public BattleSide EffectiveBattleSide => EnqueuedSideChange ? EnqueuedBattleSide : battleSide;

    public bool CanCharm() => charmCount < SubAbilityValue;

    /// <summary>Uses the ability of a charmer: units around the target change to the charmer's current side.</summary>
    public void Charm(Unit mainTarget, Units targetUnits)
    {
        var side = battleSide;
        ActivateSubAbility(mainTarget, element => CharmInternal((Unit)element, targetUnits, side));
        if (TargetRange < 1 || MaxRange > 1)
            Face(mainTarget.position);
    }

    /// <summary>Requests a change of sides. Returns false if the request is ignored, for example because another one is pending.</summary>
    public bool EnqueueChangeBattleSide(BattleSide newBattleSide, int buffPercent, bool canInvalid)
    {
        if (EnqueuedSideChange || canInvalid && IsExistsExecutingFountainAroundUnit || newBattleSide == battleSide)
            return false;
        EnqueueSideChangeUnchecked(newBattleSide, buffPercent, canInvalid);
        return true;
    }

    /// <summary>Changes sides immediately.</summary>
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
        Algorithm = CardTypeExtension.CreateAlgorithm(this, type.Favorite);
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

    private void EnqueueSideChangeUnchecked(BattleSide newBattleSide, int buffPercent, bool canInvalid)
    {
        EnqueuedSideChange = true;
        EnqueuedBattleSide = newBattleSide;
        EnqueuedSideChangeBuff = buffPercent;
        canInvalidSideChange = canInvalid;
    }
}
