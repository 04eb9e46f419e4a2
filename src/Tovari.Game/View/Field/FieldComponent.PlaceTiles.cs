using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Draws tiles of bare earth where units and headquarters can't be placed. Each tile is centred on a point with even coordinates; its picture depends
/// on which of the four adjacent blocks of 2×2 cells are blocked.
/// </summary>
public partial class FieldComponent
{
    /// <summary>Width of the blocked margin around a building, in cells.</summary>
    private const int Margin = 2;
    private const int TileSize = 2;
    private const int AllBlockedMask = 15;

    private PlaceTileRenderer PlaceTileRenderer => GameLogicComponent.PlaceTileRenderer;

    /// <param name="delayLoadLimit">Intended length of a frame during the work, in milliseconds.</param>
    public IEnumerator CreatePlaceTiles(long delayLoadLimit)
    {
        PlaceTileRenderer.Clear();
        seasons?.ApplySeason(PlaceTileRenderer);
        var budget = new FrameBudget(delayLoadLimit);
        for (var y = 0; y <= Field.Map.Height; y += TileSize)
        {
            for (var x = 0; x <= Field.Map.Width; x += TileSize)
            {
                InstantiatePlaceTile(x, y);
                if (budget.IsSpent)
                    yield return null;
            }
        }
    }

    /// <summary>Updates the tiles under and around the element.</summary>
    public void UpdatePlaceTiles(MapElement elem)
    {
        foreach (var point in GetPlaceTilesPosition(elem, elem.MapPosition))
            InstantiatePlaceTile(point.x, point.y);
    }

    /// <summary>Returns the positions of the tiles that can change when the element is placed at <paramref name="basePos"/> or removed.</summary>
    public IEnumerable<VectorInt2> GetPlaceTilesPosition(MapElement elem, int basePos)
    {
        if (!elem.BlocksPlacement() && elem.CanMove())
            yield break;
        var (left, top) = Field.Map.GetXY(basePos);
        var (right, bottom) = (Math.Min(left + elem.Width + Margin, Field.Map.Width), Math.Min(top + elem.Height + Margin, Field.Map.Height));
        for (var y = Math.Max(top - Margin, 0); y <= bottom; y += TileSize)
        {
            for (var x = Math.Max(left - Margin, 0); x <= right; x += TileSize)
                yield return new VectorInt2(x, y);
        }
    }

    public void UpdatePlaceTilesFromCommand(MoveCommand command)
    {
        var points = new HashSet<VectorInt2>();
        for (var i = 0; i < command.BuildingId.Count; i++)
        {
            var (id, from, to) = (command.BuildingId[i], command.OldPosition[i], command.NewPosition[i]);
            var moved = FindById(to, id) ?? FindById(from, id);
            if (moved == null)
            {
                LogService.LogWarning(
                    $"Problem when updating placetiles from command? {Field.GetMapElement(from)} id expected to be {id}");
                continue;
            }
            points.UnionWith(GetPlaceTilesPosition(moved, from));
            points.UnionWith(GetPlaceTilesPosition(moved, to));
        }
        foreach (var point in points)
            InstantiatePlaceTile(point.x, point.y);
    }

    public void InstantiatePlaceTile(int x, int y)
    {
        if (!Field.Map.IsOnMap(x, y))
            return;
        var mapPos = Field.Map.GetPosFromXY(x, y);
        PlaceTileRenderer.Remove(mapPos);
        var mask = (IsBlockedIncludingTemporary(x, y - TileSize) ? 8 : 0)
            | (IsBlockedIncludingTemporary(x - TileSize, y - TileSize) ? 4 : 0)
            | (IsBlockedIncludingTemporary(x, y) ? 2 : 0)
            | (IsBlockedIncludingTemporary(x - TileSize, y) ? 1 : 0);
        if (mask != 0 && !(mask == AllBlockedMask && IsInsideBuildings(x, y)))
            PlaceTileRenderer.Enqueue(mask, GetWorldCenterPositionFromXY(x, y), mapPos);
    }

    /// <summary>Returns whether the cell is blocked for units and headquarters. Elements that the player is moving don't block it.</summary>
    public bool IsBlockedIncludingTemporary(int x, int y) => Field.GetPlacementValue(x, y) - GetTemporaryPlacementValue(x, y) > 0;

    /// <summary>Returns how many of the elements that the player is moving still block the cell in the model.</summary>
    public int GetTemporaryPlacementValue(int x, int y)
    {
        var count = 0;
        if (TouchSystem.FieldMode == TouchSystem.TFieldMode.SELECTION)
            return count;
        foreach (var view in SelectedMapElements)
        {
            if (view.MapElement!.BlocksPlacement() && Covers(view.MapElement, x, y, Margin))
                count++;
        }
        return count;
    }

    /// <summary>
    /// Returns whether an element that blocks placement stands on the cell. Elements that the player is moving don't count.
    /// </summary>
    public bool IsBlockingMapElementAtIncludingTemporary(int x, int y)
    {
        if (TouchSystem.FieldMode != TouchSystem.TFieldMode.SELECTION)
        {
            foreach (var view in SelectedMapElements)
            {
                if (view.MapElement!.BlocksPlacement() && Covers(view.MapElement, x, y, 0))
                    return false;
            }
        }
        return Field.IsBlockingMapElementAt(x, y);
    }

    public void DestroyPlaceTiles() => GameLogicComponent.ClearPlaceTiles();

    private static bool Covers(MapElement element, int x, int y, int margin)
    {
        element.GetLeftTopPosition(out var left, out var top);
        return x >= left - margin && y >= top - margin && x < left + element.Width + margin && y < top + element.Height + margin;
    }

    private MapElement? FindById(int mapPos, int id) => Field.GetMapElement(mapPos) is { } found && found.GetId() == id ? found : null;

    private bool IsInsideBuildings(int x, int y)
        => IsBlockingMapElementAtIncludingTemporary(x, y)
            && IsBlockingMapElementAtIncludingTemporary(x - TileSize, y)
            && IsBlockingMapElementAtIncludingTemporary(x, y - TileSize)
            && IsBlockingMapElementAtIncludingTemporary(x - TileSize, y - TileSize);
}
