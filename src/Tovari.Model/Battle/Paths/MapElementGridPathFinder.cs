namespace Tovari;

/// <summary>A path finder toward the map elements of one class, shared by all units with the same range and favourite.</summary>
public interface MapElementGridPathFinder : IGridPathFinder, IRemoveMapElementHandler
{
    int Range { get; }

    Type Target { get; }

    CardElement ChangeElement { get; }

    bool WallJumping { get; }

    /// <summary>The registrations that share this finder; kept by the field.</summary>
    int RefCount { get; set; }

    /// <summary>The element to attack from a cell.</summary>
    MapElement? GetNearestMapElementInRange(int pos);
}
