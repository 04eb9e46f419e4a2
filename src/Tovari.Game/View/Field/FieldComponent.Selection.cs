using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Manages the selected elements, and checks whether they can be placed where the player has dragged them.</summary>
public partial class FieldComponent
{
    /// <summary>Share of the distance that remains after each 1/50 s of a camera movement.</summary>
    private const float SwipeDamping = 0.92f;

    private readonly List<MapElement> mapElemTmpCache = [];
    private readonly List<int> posTmpCache = [];
    private bool isChangedSelectedMapElements;
    private bool? cachedMovementValidity;

    /// <summary>Raised after elements were selected or deselected, at most once per frame.</summary>
    public event Action OnChangedSelectedMapElementsObservers = DoNothing;

    /// <summary>The selected elements in the order of selection. Only the first one opens a row of buttons.</summary>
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

    /// <summary>Clears the selection. This removes a building that hasn't been paid for yet.</summary>
    public void Deselect() => SelectedMapElements.ToList().ForEach(static view => view.EndMovement(isDeselecting: true));

    /// <summary>Selects the building and moves the camera to it. Returns false if the building has no view.</summary>
    public bool SelectBuilding(MapElement target, Action? callback)
    {
        if (GetMapElementComponent(target) is not { } view)
            return false;
        view.BuildModeSelectInternal(true);
        GameEnvironment.GetCameraSwipe()?.SwipeTo(target.Position, callback, SwipeDamping);
        return true;
    }

    /// <summary>Moves the camera if a new building is outside the screen, or so close to the edge that the home screen covers its buttons.</summary>
    private void ScrollIntoView(MapElement target)
    {
        if (GameEnvironment.GetMainCamera()?.WorldToViewport(GetWorldPositionFromFixedPointPosition(target.Position)) is not { } viewportPosition)
            return;
        // The limits are for a 4:3 window, in which the home screen leaves the least room.
        var clampedPosition = Vector3.Clamp(viewportPosition, new Vector3(0.21f, 0.33f, viewportPosition.Z), new Vector3(0.79f, 0.7f, viewportPosition.Z));
        if (clampedPosition == viewportPosition)
            return;
        var cameraTarget = target.Position;
        // Walls are placed in rows, so the camera moves only as far as needed. Other buildings are centred, which leaves room for moving them.
        if (target is Wall)
            cameraTarget += TouchSystem.GetCurrentCenterPoint() - TouchSystem.ScreenToFixedPoint(new Vector2(clampedPosition.X * Screen.Width, clampedPosition.Y * Screen.Height));
        GameEnvironment.GetCameraSwipe()?.SwipeTo(cameraTarget, null, SwipeDamping);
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

    /// <summary>Returns the result of <see cref="IsMovementValid"/>, cached so that all elements of one movement get the same result.</summary>
    public bool IsCachedMovementValid() => cachedMovementValidity ??= IsMovementValid();

    public void ResetCachedMovementValid() => cachedMovementValidity = null;

    /// <summary>Raises the event, and highlights the units whose home is selected.</summary>
    private void RaiseSelectionChanged()
    {
        isChangedSelectedMapElements = false;
        OnChangedSelectedMapElementsObservers();
        if (Field.Units == null! || !GameLogicComponent.IsPeacefulUnitsMode)
            return;
        foreach (var unit in Field.Units[BattleSide.Defence].All)
        {
            if (unit.Algorithm is BuildingModeAlgorithm algorithm)
                AdjustUnitHighlight(unit, algorithm.Citizen);
        }
    }

    /// <summary>Highlights the unit if its home is selected; otherwise removes the highlight.</summary>
    public void AdjustUnitHighlight(Unit unit, Citizen citizen) => unit.SelectEffectObservers.Execute(IsHomeSelected(citizen));

    private bool IsHomeSelected(Citizen citizen)
        => citizen.Home is { } home
            && SelectedMapElements is [var main, ..] && Citizen.CheckMapElemType(main.MapElement!)
            && SelectedMapElements.Exists(view => view.MapElement == home);
}
