using Tovari.Engine;

namespace Tovari;

/// <summary>Selects a whole row of walls, and rotates the selection by 90°.</summary>
public partial class MapElementComponent
{
    /// <summary>Distance between adjacent walls, in cells.</summary>
    private const int WallStep = 2;

    /// <summary>Selects the longer of the two rows of walls through this one. A row ends before the next corner or branch.</summary>
    public void ExtendSelection()
    {
        DebugLog.Log("Extending selection...");
        var field = FieldComponent!.Field;
        var (x, y) = Map.GetXY(MapElement!.MapPosition);
        var (left, right) = (x - GetRowLength(field, x, y, -WallStep, 0), x + GetRowLength(field, x, y, WallStep, 0));
        var (top, bottom) = (y - GetRowLength(field, x, y, 0, -WallStep), y + GetRowLength(field, x, y, 0, WallStep));
        if (left == right && top == bottom)
            return;
        var isVertical = right - left < bottom - top;
        foreach (var view in FieldComponent.SceneObject.GetComponentsInChildren<MapElementComponent>())
        {
            if (view.MapElement?.MapType != MapElement.MapType)
                continue;
            var (otherX, otherY) = Map.GetXY(view.MapElement.MapPosition);
            if (isVertical ? otherX != x || otherY < top || otherY > bottom : otherY != y || otherX < left || otherX > right)
                continue;
            RegisterMapElementComponent(view, true);
            view.StartAnimation();
        }
    }

    /// <summary>Rotates the selection by 90° around its centre. If it can't be placed there, the player can drag it to another position.</summary>
    public void RotateSelection()
    {
        DebugLog.Log("Rotating...");
        var (field, selected) = (FieldComponent!, FieldComponent!.SelectedMapElements);
        var rotatedCells = Rotate(selected.ConvertAll(view => ToTuple(Map.GetXY(view.TemporaryOrRealPos))), Map.Width, Map.Height);
        for (var i = 0; i < selected.Count; i++)
            selected[i].TemporaryMove(Map.GetPosFromXY(rotatedCells[i].X, rotatedCells[i].Y));
        UpdateMultiSelectionDifferences();
        selected.ForEach(static view => view.UpdatePosition(true));

        var command = GetMoveCommand();
        var mode = TouchSystem.FieldMode;
        var isValid = field.IsMovementValid();
        if (isValid)
        {
            TryToSendMoveCommand(command);
            SafeUIUtils.SafeShow(GetCurrentGroupButtonView());
        }
        else
        {
            TouchSystem.FieldMode = TouchSystem.TFieldMode.MOVE;
            SafeUIUtils.SafeHide(GetCurrentGroupButtonView());
        }
        selected.ForEach(view => view.UpdateMoveDisplaysInner(isValid));
        field.UpdatePlaceTilesFromCommand(command);
        TouchSystem.FieldMode = mode;
        lastArrowsDisplayCount = -1;
        ToggleMovementArrowsVisible(IsSelected());
        ShowAllDisplayBoxes();
    }

    /// <summary>Rotates cells by 90° around their common centre. Keeps the coordinates even and the cells on the map.</summary>
    internal static List<(int X, int Y)> Rotate(List<(int X, int Y)> cells, int mapWidth, int mapHeight)
    {
        var (minX, maxX) = (cells.Min(static c => c.X), cells.Max(static c => c.X));
        var (minY, maxY) = (cells.Min(static c => c.Y), cells.Max(static c => c.Y));
        var (width, height) = (maxX - minX, maxY - minY);
        var half = width - height + 1 >> 1;
        var shiftX = Math.Max(0, -(minX + half)) - Math.Max(0, maxX - half + 1 - mapWidth);
        var shiftY = Math.Max(0, -(minY - half)) - Math.Max(0, maxY + half + 1 - mapHeight);
        // Corrects the rounding. Otherwise a centre between two cells would move with every rotation.
        var odd = -(width ^ height) & 3;
        var (oddX, oddY) = width < height ? (0, -((width ^ height) & 3)) : (odd, 0);
        return cells.ConvertAll(c => (
            shiftX + (minX + maxX - minY - maxY + oddX + 2 * c.Y) / 2 & ~1,
            shiftY + (minX + maxX + minY + maxY - oddY - 2 * c.X) / 2 & ~1));
    }

    private static (int X, int Y) ToTuple(Pair<int, int> pair) => (pair.t1, pair.t2);

    /// <summary>Returns how far the row of walls continues in one direction, in cells. It ends before the next corner or branch.</summary>
    private int GetRowLength(Field field, int x, int y, int stepX, int stepY)
    {
        var length = 0;
        while (IsWallAt(field, x + stepX, y + stepY)
            && !IsWallAt(field, x + stepX + stepY, y + stepY + stepX) && !IsWallAt(field, x + stepX - stepY, y + stepY - stepX))
        {
            (x, y) = (x + stepX, y + stepY);
            length += WallStep;
        }
        return length;
    }

    private bool IsWallAt(Field field, int x, int y)
        => field.Map.IsOnMap(x, y) && field.GetMapElement(field.Map.GetPosFromXY(x, y))?.MapType == MapElement!.MapType;
}
