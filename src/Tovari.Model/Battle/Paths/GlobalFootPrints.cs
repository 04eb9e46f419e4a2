namespace Tovari;

/// <summary>Used for units whose range counts as unlimited: they can hit every element from every cell.</summary>
public class GlobalFootPrints(Type target) : IFootPrints, IRemoveMapElementHandler
{
    public int Range => 31;

    public Type Target => target;

    public bool IsReachable(int startPos, MapElement goal) => true;

    public void AddMapElement(List<MapElement> mapElements)
    {
    }

    public void RemoveMapElement(ClearableList<MapElement> mapElements)
    {
    }
}

/// <summary>Determines whether a unit can get close enough to an element to attack it.</summary>
public interface IFootPrints
{
    int Range { get; }

    Type Target { get; }

    bool IsReachable(int startPos, MapElement goal);
}
