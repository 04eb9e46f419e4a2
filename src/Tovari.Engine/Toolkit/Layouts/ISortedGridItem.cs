namespace Tovari.Engine;

/// <summary>A component that defines the position of its object in a sorted grid.</summary>
public interface ISortedGridItem
{
    int Index { get; }

    int SubIndex { get; }
}
