namespace Tovari;

/// <summary>A map element whose units come out in a battle: a barrack or an ambush.</summary>
public interface IArmyBuilding
{
    BattleUnitType BattleUnitType { get; }

    /// <summary>Returns the cell near which the units appear.</summary>
    int GetPortalPosition();
}

/// <summary>A building whose units come out in a battle.</summary>
public abstract class ArmyBuilding : Building, IArmyBuilding
{
    private ArmyBuildingMaster? armyMaster;
    private event Action? changeUnitObservers;

    protected ArmyBuilding()
    {
    }

    protected ArmyBuilding(int level) : base(level)
    {
    }

    /// <summary>
    /// Raised when the card has changed or evolved, or the units' start time has changed. Adding a handler also calls all handlers.
    /// </summary>
    public event Action? ChangeUnitObservers
    {
        add
        {
            changeUnitObservers += value;
            ExecuteChangeUnitObservers();
        }
        remove => changeUnitObservers -= value;
    }

    /// <summary>Raised when the units begin to come out.</summary>
    public event Action? SortieUnitObservers;

    /// <summary>Raised when a unit of a finished building comes out. Used to give the attacker skill power when the unit is destroyed.</summary>
    public ActionWrapper<Unit> SummonUnitObservers = new();

    public int MaxCapacity => armyMaster!.UnitCapacity;

    public Logic? ArmyLogic { get; private set; }

    public abstract BattleUnitType BattleUnitType { get; }

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.ArmyBuildingMaster;

    public abstract int GetPortalPosition();

    public void ExecuteChangeUnitObservers() => changeUnitObservers?.Invoke();

    /// <summary>Also called for buildings under construction or upgrade, because a skill can make their units come out.</summary>
    public override void InitializeMinimalBattleContext()
    {
        base.InitializeMinimalBattleContext();
        ArmyLogic = new Logic(Field, BattleSide.Defence, this, VectorFixedPoint2.ZERO);
        ArmyLogic.SortieUnitObservers += () => SortieUnitObservers?.Invoke();
    }

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        ArmyLogic!.InitializeBattle();
        ArmyLogic.SummonUnitObservers += unit => SummonUnitObservers.Execute(unit);
        DestroyObservers -= OnDestroy;
        DestroyObservers += OnDestroy;
    }

    protected virtual void OnDestroy()
    {
        DestroyObservers -= OnDestroy;
        ArmyLogic?.Destroy();
        ArmyLogic = null;
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        (changeUnitObservers, SortieUnitObservers, SummonUnitObservers) = (null, null, new());
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref armyMaster);
    }

    /// <summary>Summons all queued units together, but not before the attacker has placed his headquarters.</summary>
    /// <param name="offsetPosition">Offset from the building's portal to the place where the units appear.</param>
    public class Logic(Field field, BattleSide battleSide, IArmyBuilding armyBuilding, VectorFixedPoint2 offsetPosition)
    {
        private const int UNIT_TIME_DELTA = 20;

        private Queue<UnsummonedUnit<Card>> unsummonedUnitQueue = [];
        private bool isSortie;

        public event Action? SortieUnitObservers;

        public event Action<Unit>? SummonUnitObservers;

        public event Action<Unit>? OnUnitDestroyObservers;

        public event Action? CompleteSummonObservers;

        public void InitializeBattle() => field.Scheduler!.AddTask(UNIT_TIME_DELTA, LogicUpdate);

        public void SetUnsummonedUnitQueue(IEnumerable<UnsummonedUnit<Card>> units) => unsummonedUnitQueue = new(units);

        public void LogicUpdate()
        {
            if (unsummonedUnitQueue.Count == 0 || !field.IsHQPurchased(false))
                return;
            if (!isSortie)
            {
                isSortie = true;
                SortieUnitObservers?.Invoke();
            }
            SummonArmyUnits();
        }

        public void Destroy() => field.Scheduler?.RemoveTask(LogicUpdate);

        private void SummonArmyUnits()
        {
            var card = unsummonedUnitQueue.Peek().Prototype;
            field.AddGridPathFinder(card);
            var portal = field.Map.GetFixedPointPositionFromMapPosition(armyBuilding.GetPortalPosition()) + offsetPosition;
            MapElement target = battleSide == BattleSide.Defence ? field.HQ! : field.Castle!;
            var positions = FormationHelper.GetFormationFixedPositions(card.Type, field, portal, target.Position, FormationAdjustType.Walkable);
            for (var i = 0; unsummonedUnitQueue.Count > 0; i++)
            {
                unsummonedUnitQueue.Dequeue();
                var unit = new Unit(field, card, battleSide, positions[i], false, false) { BattleUnitType = armyBuilding.BattleUnitType };
                unit.DestroyObservers += () => OnUnitDestroyObservers?.Invoke(unit);
                field.PutUnit(unit, false);
                SummonUnitObservers?.Invoke(unit);
            }
            CompleteSummonObservers?.Invoke();
        }
    }
}
