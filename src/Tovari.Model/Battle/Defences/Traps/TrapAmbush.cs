/*
 * Holds one card on the field and, when the trap goes off, turns it into defending units. The trap
 * stores the card, while a BarrackManager does the work of checking, changing and counting it.
 * RefreshMaster must have loaded the master record before the sizes or the building info are read.
 * In battle, the inherited Start schedules EffectLate, which hands the manager's contents to an
 * ArmyBuilding.Logic. That logic brings the units out and reports when it has finished, whereupon
 * the trap fades out.
 */
namespace Tovari;

/// <summary>Hides the units of one card, which come out when an attacker comes near.</summary>
public class TrapAmbush : RangeTrap, IBarrack, IArmyBuilding
{
    private TrapAmbushMaster? ambushMaster;
    /// <summary>
    /// Null until EffectLate creates it, and again after Destroy. Kept in a field so that Destroy
    /// can end a release that is still running.
    /// </summary>
    private ArmyBuilding.Logic? armyLogic;
    private Action? changeUnitObservers;

    /// <summary>Raised when the trap's card was changed or has evolved. Adding a handler also calls all handlers immediately.</summary>
    public event Action? ChangeUnitObservers
    {
        add
        {
            changeUnitObservers += value;
            ExecuteChangeUnitObservers();
        }
        remove => changeUnitObservers -= value;
    }

    public Card? Card { get; set; }

    public bool HasCard => Manager.HasCard;

    public int MaxSize => ambushMaster!.UnitCapacity;

    public int TotalSize => Manager.TotalSize;

    public int SummonCount => Manager.SummonCount;

    public BattleUnitType BattleUnitType => BattleUnitType.Ambush;

    public override bool ToGround => true;

    public override bool ToAir => true;

    public override MapType MapType => MapType.TrapAmbush;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.TrapAmbushMaster;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            // The base classes fill in damage type, targets and trigger radius as for other range
            // traps. These are overwritten below, because the ambush itself deals no damage, so
            // this call has to come first.
            var info = base.BuildingInfo;
            (info.maxCost, info.curCost, info.summonCount) = (MaxSize, TotalSize, SummonCount);
            (info.damageType, info.priorityTarget, info.targetMode, info.TriggerRadius) = (null, null, null, -1);
            info.branch = Card?.Type.Branch ?? CardBranch.None;
            return info;
        }
    }

    /// <summary>
    /// Without a card, OnMovedUnits neither reveals the trap nor calls Start, so an empty ambush
    /// stays unseen even when an attacker uses it up.
    /// </summary>
    protected override bool IsEnable => HasCard;

    public IReadOnlyList<IBarrack> AllBarracks => [.. Field.CreatedMapElements.OfType<TrapAmbush>()];

    int IBarrack.AttackStartTime => 0;

    int IBarrack.TrapRange => EffectRange;

    /// <summary>
    /// Created anew at each access, so nothing stored in the manager itself lasts from one call to
    /// the next. What must last belongs in the trap, as Card does.
    /// </summary>
    private BarrackManager Manager => new(this);

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_4_4;

    public int GetPortalPosition() => MapPosition;

    public bool CanChangeCard(Card card) => Manager.CanChangeCard(card);

    public void SetCard(Card? newCard) => Manager.SetCard(newCard);

    public TrapAmbushChangeCardCommand CreateChangeCardCommand(long newCardId) => new() { Building = this, NewCardId = newCardId };

    PlayerCommand IBarrack.CreateChangeTimeCommand(int value) => throw new NotSupportedException("Not enable at TrapAmbush!");

    PlayerCommand IBarrack.CreateChangeCardCommand(long newCardId) => CreateChangeCardCommand(newCardId);

    public void ExecuteChangeUnitObservers() => changeUnitObservers?.Invoke();

    /// <summary>Releases the units even if no attacker is near.</summary>
    public void ForceActivate() => EffectLate();

    public override void InitializePeacefulContext()
    {
        base.InitializePeacefulContext();
        Manager.RefreshCard();
    }

    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is TrapAmbush old)
            Manager.MoveCardFrom(old);
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        Card = CommandUtils.GetCardFromData(player, data.GetSpecialization(new TrapAmbushData())?.Card);
    }

    public override void Destroy()
    {
        base.Destroy();
        Manager.Cleanup();
        armyLogic?.Destroy();
        armyLogic = null;
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.TrapAmbushData;
        // The card is serialized as an argument, hence before the trap's own table is begun,
        // because FlatBuffers doesn't allow tables to be built inside one another. Without a card,
        // the offset is zero, which leaves the field out.
        offset = TrapAmbushData.CreateTrapAmbushData(fbb, Card?.Serialize(fbb, false) ?? default).Value;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref ambushMaster);
    }

    /// <summary>Releases the units. The trap disappears when all of them are out.</summary>
    protected override void EffectLate()
    {
        // The base method isn't called, because it destroys the trap at once, whereas the trap has
        // to stay while its units come out.
        ExplodeObservers.Execute();
        // Start adds this method as a repeated task. If it stayed in the scheduler, it would
        // release the units again.
        Field.SafeRemoveTask(EffectLate);
        armyLogic = new ArmyBuilding.Logic(Field, BattleSide.Defence, this, VectorFixedPoint2.ZERO);
        // Both handlers are attached before InitializeBattle, so that they miss nothing that
        // happens once the release begins.
        armyLogic.OnUnitDestroyObservers += Field.BattlePlayer!.AddSkillPowerByUnit;
        armyLogic.CompleteSummonObservers += () => ExecuteFadeOut(true, true);
        armyLogic.SetUnsummonedUnitQueue(Manager.Contents);
        armyLogic.InitializeBattle();
    }
}

[WireType]
public class TrapAmbushChangeCardCommand : BuildingCommand<TrapAmbush>
{
    /// <summary>−1 to remove the card from the trap.</summary>
    public long NewCardId { get; set; }

    protected override void Execute(Player player, TrapAmbush building) => building.SetCard(CommandUtils.GetCard(player, NewCardId));
}
