/*
 * Holds one card and a start time, and releases the card's units during a battle. BarrackManager
 * does the card bookkeeping, while the inherited ArmyLogic puts the units on the field.
 * InitializeMinimalBattleContext must run first because it creates ArmyLogic;
 * InitializeBattleContext then schedules AttackStart, which only fills the queue that ArmyLogic
 * empties in its own update.
 */
namespace Tovari;

/// <summary>A building for one card, whose units defend the base.</summary>
public class Barrack : ArmyBuilding, IBarrack
{
    public const int ATTACK_START_TIME_MINIMUM = 20;
    public const int ATTACK_START_TIME_LIMIT = 170;
    public const int TOVARI_TIME_INTERVAL = 10;

    private int attackStartTime = ATTACK_START_TIME_MINIMUM;

    public Barrack()
    {
    }

    public Barrack(int level) : base(level)
    {
    }

    /// <summary>
    /// Change the card through SetCard: this setter alone neither updates the field's deployed
    /// cards nor subscribes to the card's evolution nor notifies observers.
    /// </summary>
    public Card? Card { get; set; }

    public bool HasCard => Manager.HasCard;

    /// <summary>Seconds after the start of the battle at which the units come out, in steps of <see cref="TOVARI_TIME_INTERVAL"/>.</summary>
    public int AttackStartTime
    {
        get => attackStartTime;
        // Rounds down to a full step, then clamps: 47 becomes 40, 15 becomes 10 and then 20, and
        // 185 becomes 180 and then 170.
        set => attackStartTime = Math.Clamp(value - value % TOVARI_TIME_INTERVAL, ATTACK_START_TIME_MINIMUM, ATTACK_START_TIME_LIMIT);
    }

    /// <summary>Whether the units were ordered to come out in this battle.</summary>
    public bool AttackStarted { get; private set; }

    public int MaxSize => MaxCapacity;

    /// <summary>
    /// If a card costs more than the capacity, only whole units count: with capacity 20 and unit
    /// size 3, 6 units come out and use 18.
    /// </summary>
    public int TotalSize => Manager.TotalSize;

    public int SummonCount => Manager.SummonCount;

    /// <summary>The units that will come out in a battle.</summary>
    public List<UnsummonedUnit<Card>> Contents => Manager.Contents;

    public override BattleUnitType BattleUnitType => BattleUnitType.Barrack;

    public override MapType MapType => MapType.Barrack;

    public IReadOnlyList<IBarrack> AllBarracks => [.. Field.CreatedMapElements.OfType<Barrack>()];

    int IBarrack.TrapRange => 0;

    /// <summary>
    /// A new manager for each access is enough, because the state is in the barrack. Even event
    /// handlers can be removed through another instance, since they are bound to the barrack.
    /// </summary>
    private BarrackManager Manager => new(this);

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            (info.maxCost, info.curCost, info.launchTime, info.summonCount) = (MaxSize, TotalSize, attackStartTime, SummonCount);
            info.branch = Card?.Type.Branch ?? CardBranch.None;
            return info;
        }
    }

    public override bool[,] GetRoomsInternal() => Rooms.BARRACK;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public override uint CalculateFavoriteMask() => base.CalculateFavoriteMask() | 1u << (int)CardFavorite.Barracks;

    /// <summary>Returns a floor cell next to the building's body. The units appear near this cell.</summary>
    public override int GetPortalPosition()
    {
        var rooms = GetRooms();
        for (var i = 1; i < rooms.Length; i++)
        {
            // Finds the first floor cell followed by a non-floor cell, row by row. With Width 6
            // and i = 16, cell 15 is column 3 of row 2, so the result is MapPosition + 3 + 2 *
            // Field.Map.Width.
            if (IsFloor(i - 1) && !IsFloor(i))
                return MapPosition + (i - 1) % Width + (i - 1) / Width * Field.Map.Width;
        }
        throw new InvalidOperationException("Can not summon army building unit!");

        bool IsFloor(int index) => rooms[index / Width, index % Width];
    }

    public bool CanChangeCard(Card card) => Manager.CanChangeCard(card);

    public void SetCard(Card? card) => Manager.SetCard(card);

    public void ChangeAttackTime(int newAttackTime)
    {
        AttackStartTime = newAttackTime;
        ExecuteChangeUnitObservers();
    }

    public BarrackChangeTimeCommand CreateChangeTimeCommand(int value) => new() { Building = this, SpawnTime = value };

    public BarrackChangePrototype CreateChangeCardCommand(long newCardId) => new() { Building = this, NewCardId = newCardId };

    PlayerCommand IBarrack.CreateChangeTimeCommand(int value) => CreateChangeTimeCommand(value);

    PlayerCommand IBarrack.CreateChangeCardCommand(long newCardId) => CreateChangeCardCommand(newCardId);

    public void AttackStart()
    {
        // A second call would refill the queue and summon the units again.
        if (AttackStarted)
            return;
        AttackStarted = true;
        Field.Scheduler!.RemoveTask(AttackStart);
        ArmyLogic!.SetUnsummonedUnitQueue(Contents);
    }

    /// <summary>Sends the units out immediately.</summary>
    public void AttackStartByForceExecute()
    {
        AttackStart();
        // Doesn't wait for the next scheduled update, but the units still stay queued until the
        // attacker's headquarters is placed.
        ArmyLogic!.LogicUpdate();
    }

    public override void InitializePeacefulContext()
    {
        base.InitializePeacefulContext();
        // Also subscribes to the card's evolution, which deserialization doesn't do.
        Manager.RefreshCard();
    }

    public override void InitializeMinimalBattleContext()
    {
        base.InitializeMinimalBattleContext();
        AttackStarted = false;
    }

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        Field.Scheduler!.AddTask(0, AttackStart, attackStartTime * Scheduler.FIXED_FPS);
    }

    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is not Barrack old)
            return;
        attackStartTime = old.attackStartTime;
        Manager.MoveCardFrom(old);
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        if (data.GetSpecialization(new BarrackData()) is not { } record)
            return;
        attackStartTime = record.AttackStartTime;
        Card = CommandUtils.GetCardFromData(player, record.Card);
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.BarrackData;
        // The card is serialized as an argument, thus before the barrack's table is begun;
        // FlatBuffers doesn't allow nested construction.
        offset = BarrackData.CreateBarrackData(fbb, attackStartTime, Card?.Serialize(fbb, false) ?? default).Value;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Manager.Cleanup();
        // The base call has set ArmyLogic to null, so a start task that ran later would fail.
        Field.Scheduler?.RemoveTask(AttackStart);
    }
}
