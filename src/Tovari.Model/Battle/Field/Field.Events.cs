namespace Tovari;

/// <summary>Events of the field. <see cref="InitializeCommonContext"/> removes their handlers, unless the event's comment says otherwise.</summary>
public partial class Field
{
    private bool calledHQPlacedObservers;

    /// <summary>Raised when the assault begins, before <see cref="OnAssaultSecondObservers"/>.</summary>
    public event Action? OnAssaultFirstObservers;

    public event Action? OnAssaultSecondObservers;
    public event Action? StartBattleModeObservers;

    /// <summary>
    /// Raised with a unit and its old and new cell. The old one is −1 when the unit enters the field, the new one when it leaves.
    /// A unit that changes sides leaves and enters again.
    /// </summary>
    public event Action<Unit, int, int>? UnitMoveObservers;

    /// <summary>
    /// Raised with (unit, its cell, −1) when the unit hides, and with (unit, −1, its cell) when it becomes visible again.
    /// <see cref="InitializeCommonContext"/> doesn't remove the handlers.
    /// </summary>
    public event Action<Unit, int, int>? UnitStealthObservers;

    /// <summary>
    /// Raised with a unit and its cell when the unit's <see cref="FieldElement.IsUndying"/> has changed. <see cref="InitializeCommonContext"/>
    /// doesn't remove the handlers.
    /// </summary>
    public event Action<Unit, int>? UnitUndyingObservers;

    public event Action<MapElement>? HQPlacedObservers;
    public event Action<MapElement>? InitializeHQObservers;

    /// <summary>Raised when an element has been destroyed or replaced, after its removal from the grids.</summary>
    public event Action<MapElement>? MapElementDestroyObservers;

    public event Action<MapElement>? InitializedCommonContextObservers;

    /// <summary>Raised when <see cref="CreateHQInstantly"/> has placed the attacker's headquarters.</summary>
    public event Action<MapElement>? MapElementRequiringComponentPlacedObservers;

    /// <summary>
    /// Raised with a unit that enters the field or changes sides, before it is added to the units of its side. The flag is true if the unit appears
    /// without a sound.
    /// </summary>
    public event Action<Unit, bool>? PutUnitObservers;

    /// <summary>
    /// Like <see cref="PutUnitObservers"/>, but raised after the unit was added. <see cref="InitializeCommonContext"/> doesn't remove the handlers.
    /// </summary>
    public event Action<Unit>? PlacedUnitObservers;

    /// <summary>
    /// Raised with a unit whose buffs were cancelled, so that skills end their effects on it.
    /// <see cref="InitializeCommonContext"/> doesn't remove the handlers.
    /// </summary>
    public event Action<Unit>? InvalidUnitSkillObservers;

    /// <summary>Raised when a unit was destroyed, and before a unit changes sides.</summary>
    public event Action<Unit>? DestroyUnitObservers;

    /// <summary>Raised when the field's view is destroyed. The field itself stays usable.</summary>
    public event Action? DestroyObservers;

    public event Action<MapElement>? AddMapElementObservers;

    public event Action<MapElement>? CancelCreateMapElementObservers;

    /// <summary>
    /// Raised when a citizen of the home base enters a building: with the building, the citizen's card, the frames until he comes out again,
    /// and whether he lives there. <see cref="InitializeCommonContext"/> doesn't remove the handlers.
    /// </summary>
    public event Action<MapElement, Card, int, bool>? BuildModeEnqueueUnitObservers;

    /// <summary>
    /// Raised with a barrack or ambush and its old and new card, one of which is always null: replacing a card raises the event twice.
    /// <see cref="InitializeCommonContext"/> doesn't remove the handlers.
    /// </summary>
    public event Action<MapElement, Card?, Card?>? BuildingCardChangeObservers;

    /// <summary><see cref="InitializeCommonContext"/> doesn't remove the handlers.</summary>
    public event Action<Unit, Citizen>? BuildingModeUnitChangedHomeObservers;

    public ActionWrapper<IScreenShakeOwner>? ShakeObservers;

    /// <summary>
    /// Raised when units of a card are going to be revived. The numbers are sums: the maximum hit points of the living units, the hit points of the
    /// revived units, and the maximum hit points of the revived units.
    /// </summary>
    public ActionWrapper<Card, Pair3<int, int, int>>? RefreshCardHpObservers;

    /// <summary>Raised with the branch of revived units and the number of their row, when the first unit of the row appears.</summary>
    public ActionWrapper<CardBranch, int>? RevivalSummonObservers;

    /// <summary>Whether the assault has begun.</summary>
    public bool IsAssaulted { get; set; }

    public void StartAssault()
    {
        IsAssaulted = true;
        OnAssaultFirstObservers?.Invoke();
        OnAssaultSecondObservers?.Invoke();
    }

    public void StartBattle() => StartBattleModeObservers?.Invoke();

    /// <summary>Raises the events for the placement of the headquarters, but only once per battle.</summary>
    public void ExecuteHQPlacedObservers(MapElement element)
    {
        if (calledHQPlacedObservers)
        {
            LogService.LogWarning("calledHQPlacedObservers == true");
            return;
        }
        calledHQPlacedObservers = true;
        HQPlacedObservers?.Invoke(element);
        InitializeHQObservers?.Invoke(element);
    }

    public void OnInitializeCommonContext(MapElement element) => InitializedCommonContextObservers?.Invoke(element);

    public void EnqueueBuildModeUnit(MapElement element, Card card, int summonTime, bool isHome) =>
        BuildModeEnqueueUnitObservers?.Invoke(element, card, summonTime, isHome);

    public void OnBuildingCardChange(MapElement element, Card? oldCard, Card? newCard) =>
        BuildingCardChangeObservers?.Invoke(element, oldCard, newCard);

    public void OnBuildModeUnitHomeChange(Unit unit, Citizen citizen) => BuildingModeUnitChangedHomeObservers?.Invoke(unit, citizen);

    public Unit CreateUnit(VectorFixedPoint2 position, Card card, BattleSide side, bool isAssault, bool isSilent)
    {
        var unit = new Unit(this, card, side, position, isAssault, false);
        PutUnit(unit, isSilent);
        return unit;
    }

    public void PutUnit(Unit unit, bool isSilent)
    {
        PutUnitObservers?.Invoke(unit, isSilent);
        UnitMoveObservers?.Invoke(unit, -1, unit.MapPosition);
        PlacedUnitObservers?.Invoke(unit);
    }

    public void RemoveUnit(Unit unit)
    {
        DestroyUnitObservers?.Invoke(unit);
        UnitMoveObservers?.Invoke(unit, unit.MapPosition, -1);
    }

    public void OnUnitMove(Unit unit, int oldMapPos, int newMapPos) => UnitMoveObservers?.Invoke(unit, oldMapPos, newMapPos);

    public void OnUnitStealth(Unit unit, bool isActive)
    {
        if (isActive)
            UnitStealthObservers?.Invoke(unit, unit.MapPosition, -1);
        else
            UnitStealthObservers?.Invoke(unit, -1, unit.MapPosition);
    }

    public void OnUnitUndying(Unit unit, bool isActive) => UnitUndyingObservers?.Invoke(unit, unit.MapPosition);

    public void OnUnitInvalidBuffAndSkill(Unit unit)
    {
        unit.InvalidBuffs();
        InvalidUnitSkillObservers?.Invoke(unit);
    }

    private void ClearObserversForCommonContext()
    {
        OnAssaultFirstObservers = null;
        OnAssaultSecondObservers = null;
        StartBattleModeObservers = null;
        UnitMoveObservers = null;
        HQPlacedObservers = null;
        InitializeHQObservers = null;
        MapElementDestroyObservers = null;
        InitializedCommonContextObservers = null;
        MapElementRequiringComponentPlacedObservers = null;
        PutUnitObservers = null;
        DestroyUnitObservers = null;
        DestroyObservers = null;
        AddMapElementObservers = null;
        CancelCreateMapElementObservers = null;
        ShakeObservers = new();
        RefreshCardHpObservers = new();
        RevivalSummonObservers = new();
    }
}
