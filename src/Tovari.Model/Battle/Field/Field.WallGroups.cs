namespace Tovari;

/// <summary>
/// Walls that touch along their sides form a group. Units in an assault use the groups to decide whether to go around a wall or to break it.
/// </summary>
public partial class Field
{
    private const int WALL_SIZE = 2;

    private readonly WallOutline wallOutline = new();
    private readonly HashSet<int> tmpWallPositions = [];
    private readonly Stack<int> tmpToProcess = [];
    private readonly List<Wall> currentWallGroup = [];
    private int maxWallGroupId;

    public void InitializeWallGroups()
    {
        maxWallGroupId = 0;
        List<Wall> walls = [.. mapElements.OfType<Wall>()];
        foreach (var wall in walls)
        {
            wall.GroupId = 0;
            wall.Extraneous = false;
        }
        GroupWalls(walls, 0);
    }

    /// <summary>Groups the remaining walls of a group again after the loss of one, because they may no longer be connected.</summary>
    public void AdjustWallGroups(Wall removedWall)
    {
        var remaining = mapElements.OfType<Wall>().Where(wall => wall.GroupId == removedWall.GroupId && wall.IsAlive && wall != removedWall);
        GroupWalls([.. remaining], removedWall.GroupId);
    }

    /// <param name="oldId">Id for the first group found; 0 for a new id.</param>
    private void GroupWalls(List<Wall> walls, int oldId)
    {
        tmpWallPositions.Clear();
        foreach (var wall in walls)
            tmpWallPositions.Add(wall.MapPosition);

        foreach (var wall in walls)
        {
            if (!tmpWallPositions.Remove(wall.MapPosition))
                continue;
            var id = oldId != 0 ? oldId : ++maxWallGroupId;
            oldId = 0;
            CollectWallGroup(wall.MapPosition);
            currentWallGroup.ForEach(member => member.GroupId = id);
            wallOutline.MarkExtraneousWalls(currentWallGroup);
        }
    }

    private void CollectWallGroup(int seed)
    {
        currentWallGroup.Clear();
        tmpToProcess.Push(seed);
        while (tmpToProcess.TryPop(out var pos))
        {
            // Where elements overlap, GetMapElement can return another element instead of the wall.
            if (GetMapElement(pos) is Wall wall)
                currentWallGroup.Add(wall);
            TryEnqueueWall(pos + WALL_SIZE);
            TryEnqueueWall(pos - WALL_SIZE);
            TryEnqueueWall(pos + WALL_SIZE * width);
            TryEnqueueWall(pos - WALL_SIZE * width);
        }
    }

    private void TryEnqueueWall(int pos)
    {
        if (tmpWallPositions.Remove(pos))
            tmpToProcess.Push(pos);
    }
}
