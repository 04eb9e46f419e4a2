namespace Tovari;

/// <summary>Removes light units from the battle, the nearest first, up to a total mana cost.</summary>
public class TrapSpring : RangeTrap
{
    /// <summary>Frames between the trap's effect and its destruction. In this time, its view fades out.</summary>
    private const int DESTROY_DELAY_TOVARI = 235;

    private TrapSpringMaster? springMaster;

    public override bool ToGround => true;

    public override bool ToAir => false;

    public override MapType MapType => MapType.TrapSpring;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.TrapSpringMaster;

    public override BuildingInfo BuildingInfo => new() { damageRange = EffectRange };

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_2_2;

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref springMaster);
    }

    protected override void EffectLate()
    {
        ExecuteFadeOut(false, true);
        ExplodeObservers.Execute();
        Field.SafeRemoveTask(EffectLate);
        ThrowTargets();
        Field.Scheduler!.AddTask(1, DestroyLate, DESTROY_DELAY_TOVARI);
    }

    /// <summary>
    /// Runs as a repeated task that removes itself. A one-time task would leave the scheduler's other tasks in a different order, and so change the
    /// results of replays.
    /// </summary>
    private void DestroyLate()
    {
        Field.SafeRemoveTask(DestroyLate);
        Destroy();
    }

    private void ThrowTargets()
    {
        var thrownMana = 0;
        foreach (var unit in GetTargets().OrderBy(unit => (unit.Position - Position).SqrMagnitude.GetRaw()).ToList())
        {
            if (IsHeavy(unit.Card.Type.Branch))
                continue;
            // Skips a unit that would exceed the mana limit, because a later one may need less.
            var totalMana = thrownMana + TrapSpringMaster.GetManaPerUnit(unit.Card.Type);
            if (totalMana > springMaster!.LimitMana)
                continue;
            thrownMana = totalMana;
            unit.Destroy();
            if (thrownMana == springMaster.LimitMana)
                return;
        }
    }

    private static bool IsHeavy(CardBranch branch) =>
        branch is CardBranch.Ram or CardBranch.Cavalry or CardBranch.ArcheryCavalry or CardBranch.Catapult or CardBranch.HeavyCavalry
            or CardBranch.WarElephant;
}
