namespace Tovari.Engine;

/// <summary>
/// A grid in the order of its children's <see cref="IListPlace"/>, whatever the order in which they were made. Children
/// without one come last; equal ones keep the order of the tree.
/// </summary>
public class SortedGrid : Grid
{
    /// <summary>The highest index first.</summary>
    public bool Descending { get; set; }

    protected override void Sort(List<Transform> children)
        => SortStably(children, Comparison ?? ByPlace);

    private int ByPlace(Transform a, Transform b)
    {
        var (first, second) = (a.SceneObject.GetComponent<IListPlace>(), b.SceneObject.GetComponent<IListPlace>());
        if (first == null || second == null)
            return (first == null).CompareTo(second == null);
        var order = (first.Index, first.SubIndex).CompareTo((second.Index, second.SubIndex));
        return Descending ? -order : order;
    }
}
