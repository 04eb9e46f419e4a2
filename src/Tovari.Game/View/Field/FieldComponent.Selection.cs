using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>What the player has chosen, and whether it may stand where he holds it.</summary>
public partial class FieldComponent
{
    private const float GlideRate = 0.92f;

    private readonly List<MapElement> mapElemTmpCache = [];
    private readonly List<int> posTmpCache = [];
    private bool isChangedSelectedMapElements;
    private bool? cachedMovementValidity;

    /// <summary>Told once in a frame at most.</summary>
    public event Action OnChangedSelectedMapElementsObservers = Nothing;

    /// <summary>In the order of choice; the first one is the main one.</summary>
    public List<MapElementComponent> SelectedMapElements { get; } = [];

    public void AddSelectMapElements(MapElementComponent comp)
    {
        if (!SelectedMapElements.Contains(comp))
            SelectedMapElements.Add(comp);
        isChangedSelectedMapElements = true;
    }

    public void RemoveSelectMapElements(MapElementComponent comp)
    {
        SelectedMapElements.Remove(comp);
        isChangedSelectedMapElements = true;
    }

    /// <summary>Lets go of all that is chosen. A building that isn't paid for yet goes with that.</summary>
    public void Deselect() => SelectedMapElements.ToList().ForEach(static view => view.EndMovement(isDeselecting: true));

    /// <summary>Chooses a building for the player and brings it to the middle.</summary>
    public bool SelectBuilding(MapElement target, Action? callback)
    {
        if (GetMapElementComponent(target) is not { } view)
            return false;
        view.BuildModeSelectInternal(true);
        GameEnvironment.GetCameraSwipe()?.SwipeTo(target.Position, callback, GlideRate);
        return true;
    }

    /// <summary>The free place for a new building can lie beyond the screen, or so near to its edge that the home screen covers the buttons.</summary>
    private void BringIntoReach(MapElement target)
    {
        if (GameEnvironment.GetMainCamera()?.WorldToViewport(GetWorldPositionFromFixedPointPosition(target.Position)) is not { } place)
            return;
        // In a 4:3 window the home screen leaves the least room.
        var free = Vector3.Clamp(place, new Vector3(0.21f, 0.33f, place.Z), new Vector3(0.79f, 0.7f, place.Z));
        if (free == place)
            return;
        var middle = target.Position;
        // Whoever buys a row of walls goes on where his hand is. All else comes to where there is room to move it.
        if (target is Wall)
            middle += TouchSystem.GetCurrentCenterPoint() - TouchSystem.ScreenToFixedPoint(new Vector2(free.X * Screen.Width, free.Y * Screen.Height));
        GameEnvironment.GetCameraSwipe()?.SwipeTo(middle, null, GlideRate);
    }

    public bool IsMovementValid()
    {
        if (SelectedMapElements.Count == 0 || SelectedMapElements is [var single] && !single.IsTemporaryPositionValid())
            return false;
        foreach (var view in SelectedMapElements)
        {
            mapElemTmpCache.Add(view.MapElement!);
            posTmpCache.Add(view.TemporaryOrRealPos);
        }
        var isValid = Field.IsPositionAvailable(mapElemTmpCache, posTmpCache);
        mapElemTmpCache.Clear();
        posTmpCache.Clear();
        return isValid;
    }

    /// <summary>The same, found once between two resets: all who end one movement must agree on it.</summary>
    public bool IsCachedMovementValid() => cachedMovementValidity ??= IsMovementValid();

    public void ResetCachedMovementValid() => cachedMovementValidity = null;

    private void PublishSelection()
    {
        isChangedSelectedMapElements = false;
        OnChangedSelectedMapElementsObservers();
        if (Field.Units == null! || !GameLogicComponent.IsPeacefulUnitsMode)
            return;
        foreach (var unit in Field.Units[BattleSide.Defence].All)
        {
            if (unit.Algorithm is BuildingModeAlgorithm stroll)
                AdjustUnitHighlight(unit, stroll.Citizen);
        }
    }

    /// <summary>Marks somebody who lives in the chosen house, and nobody else.</summary>
    public void AdjustUnitHighlight(Unit unit, Citizen citizen) => unit.SelectEffectObservers.Execute(IsHomeSelected(citizen));

    /// <summary>People are marked while the house is chosen in which they live.</summary>
    private bool IsHomeSelected(Citizen citizen)
        => citizen.Home is { } home
            && SelectedMapElements is [var main, ..] && Citizen.CheckMapElemType(main.MapElement!)
            && SelectedMapElements.Exists(view => view.MapElement == home);
}
