namespace Tovari;

/// <summary>The footprints of a range that covers the whole field: everything is reached from everywhere.</summary>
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

/// <summary>Tells from where the elements of one class can be reached.</summary>
public interface IFootPrints
{
    int Range { get; }

    Type Target { get; }

    bool IsReachable(int startPos, MapElement goal);
}
