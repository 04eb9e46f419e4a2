namespace Tovari;

/// <summary>Wants to know what was destroyed or built during a battle.</summary>
public interface IRemoveMapElementHandler
{
    /// <summary>Elements destroyed, and walls opened, since the last call. The list belongs to the caller.</summary>
    void RemoveMapElement(ClearableList<MapElement> mapElements);

    void AddMapElement(List<MapElement> mapElements);
}
