namespace Tovari;

/// <summary>A path finder to the map elements of one class, shared by all units with the same <see cref="GridPathFinderStatus"/>.</summary>
public interface MapElementGridPathFinder : IGridPathFinder, IRemoveMapElementHandler
{
    int Range { get; }

    Type Target { get; }

    CardElement ChangeElement { get; }

    bool WallJumping { get; }

    /// <summary>Number of registrations that share this path finder. Updated by the field.</summary>
    int RefCount { get; set; }

    /// <summary>Returns the element to attack from a cell.</summary>
    MapElement? GetNearestMapElementInRange(int pos);
}
