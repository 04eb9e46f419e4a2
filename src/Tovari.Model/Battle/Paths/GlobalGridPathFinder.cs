namespace Tovari;

/// <summary>Path finder for units whose range counts as unlimited. They never have to move, so every path ends where it begins.</summary>
public class GlobalGridPathFinder : MapElementGridPathFinder
{
    private readonly Field field;

    public GlobalGridPathFinder(Field field, Type targetType)
    {
        this.field = field;
        Target = targetType;
        CheckGoal();
    }

    public int Range => 31;

    public Type Target { get; }

    public CardElement ChangeElement => CardElement.None;

    public bool WallJumping => false;

    public int RefCount { get; set; } = 1;

    /// <summary>Determined at creation, and again when the field reports new or removed elements.</summary>
    public bool HasGoal { get; private set; } = true;

    public int Version { get; private set; }

    public bool HasGoalByPos(int pos) => HasGoal;

    public int GetPath(int pos) => pos;

    public int GetPath(int pos, Units? units) => pos;

    public int GetDestination(int pos, Units? units) => pos;

    public int GetCost(int pos) => 0;

    public void AddMapElement(List<MapElement> mapElements) => CheckGoal();

    public void RemoveMapElement(ClearableList<MapElement> mapElements) => CheckGoal();

    public MapElement? GetNearestMapElementInRange(int pos) =>
        field.GetNearestMapElement(field.Map.GetFixedPointPositionFromMapPosition(pos), Target);

    private void CheckGoal()
    {
        var alive = field.GetAlivedMapElementsByType(Target).Count > 0;
        if (alive == HasGoal)
            return;
        HasGoal = alive;
        Version++;
    }
}
