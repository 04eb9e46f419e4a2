namespace Tovari;

/// <summary>
/// What views, units and skills follow. A handler added while an event fires counts from the next time on. Those marked
/// as kept survive the common context: unsubscribe from them explicitly.
/// </summary>
public partial class Field
{
    private bool calledHQPlacedObservers;

    public event Action? OnAssaultFirstObservers;
    public event Action? OnAssaultSecondObservers;
    public event Action? StartBattleModeObservers;

    /// <summary>The old and the new cell; −1 before a unit came and after it left.</summary>
    public event Action<Unit, int, int>? UnitMoveObservers;

    /// <summary>Kept. Hiding looks like leaving the field, being seen again like coming to it.</summary>
    public event Action<Unit, int, int>? UnitStealthObservers;

    /// <summary>Kept. The unit's cell.</summary>
    public event Action<Unit, int>? UnitUndyingObservers;

    public event Action<MapElement>? HQPlacedObservers;
    public event Action<MapElement>? InitializeHQObservers;

    /// <summary>Fired after a destroyed element has left the grids.</summary>
    public event Action<MapElement>? MapElementDestroyObservers;

    public event Action<MapElement>? InitializedCommonContextObservers;

    /// <summary>An element placed during a battle needs a view object.</summary>
    public event Action<MapElement>? MapElementRequiringComponentPlacedObservers;

    /// <summary>A new unit, before any collection knows it, and whether it comes without a show.</summary>
    public event Action<Unit, bool>? PutUnitObservers;

    /// <summary>Kept.</summary>
    public event Action<Unit>? PlacedUnitObservers;

    /// <summary>Kept.</summary>
    public event Action<Unit>? InvalidUnitSkillObservers;

    public event Action<Unit>? DestroyUnitObservers;
    public event Action? DestroyObservers;
    public event Action<MapElement>? AddMapElementObservers;

    /// <summary>The construction of an element was cancelled.</summary>
    public event Action<MapElement>? CancelCreateMapElementObservers;

    /// <summary>
    /// Kept. A walker of the home base went into a building: its card, the frames until it comes out, and whether it lives there.
    /// </summary>
    public event Action<MapElement, Card, int, bool>? BuildModeEnqueueUnitObservers;

    /// <summary>Kept. The old and the new card of a barrack.</summary>
    public event Action<MapElement, Card?, Card?>? BuildingCardChangeObservers;

    /// <summary>Kept.</summary>
    public event Action<Unit, Citizen>? BuildingModeUnitChangedHomeObservers;

    public ActionWrapper<IScreenShakeOwner>? ShakeObservers;

    /// <summary>Hit points of the card's living units, hit points that come back, and their maximum.</summary>
    public ActionWrapper<Card, Pair3<int, int, int>>? RefreshCardHpObservers;

    public ActionWrapper<CardBranch, int>? RevivalSummonObservers;

    /// <summary>The assault of the battle has begun.</summary>
    public bool IsAssaulted { get; set; }

    public void StartAssault()
    {
        IsAssaulted = true;
        OnAssaultFirstObservers?.Invoke();
        OnAssaultSecondObservers?.Invoke();
    }

    public void StartBattle() => StartBattleModeObservers?.Invoke();

    /// <summary>Only the first call of a battle counts.</summary>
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

    public void OnUnitStealth(Unit unit, bool on)
    {
        if (on)
            UnitStealthObservers?.Invoke(unit, unit.MapPosition, -1);
        else
            UnitStealthObservers?.Invoke(unit, -1, unit.MapPosition);
    }

    public void OnUnitUndying(Unit unit, bool on) => UnitUndyingObservers?.Invoke(unit, unit.MapPosition);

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
