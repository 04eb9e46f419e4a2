namespace Tovari;

/// <summary>A path finder to the map elements of one class. The field stores one per <see cref="GridPathFinderStatus"/>; units share it.</summary>
public interface MapElementGridPathFinder : IGridPathFinder, IRemoveMapElementHandler
{
    int Range { get; }

    Type Target { get; }

    /// <summary>Always <see cref="CardElement.None"/>.</summary>
    CardElement ChangeElement { get; }

    bool WallJumping { get; }

    /// <summary>Number of registrations that share this path finder. Updated by the field.</summary>
    int RefCount { get; set; }

    /// <summary>Returns the nearest element that can be hit from a cell; null if there is none.</summary>
    MapElement? GetNearestMapElementInRange(int pos);
}
