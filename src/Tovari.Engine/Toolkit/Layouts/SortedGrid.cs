namespace Tovari.Engine;

/// <summary>
/// A grid that by default sorts its children by their <see cref="ISortedGridItem"/>. Children without this component come last; equal ones keep
/// the order of the hierarchy.
/// </summary>
public class SortedGrid : Grid
{
    /// <summary>Whether the highest index comes first.</summary>
    public bool Descending { get; set; }

    protected override void Sort(List<Transform> children)
        => SortStably(children, Comparison ?? CompareByIndex);

    private int CompareByIndex(Transform a, Transform b)
    {
        var (first, second) = (a.SceneObject.GetComponent<ISortedGridItem>(), b.SceneObject.GetComponent<ISortedGridItem>());
        if (first == null || second == null)
            return (first == null).CompareTo(second == null);
        var order = (first.Index, first.SubIndex).CompareTo((second.Index, second.SubIndex));
        return Descending ? -order : order;
    }
}
