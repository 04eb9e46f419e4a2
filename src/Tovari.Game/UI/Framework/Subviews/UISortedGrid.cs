using Tovari.Engine;

namespace Tovari;

/// <summary>The grid for all that screens name in their records: its order never depends on chance.</summary>
public class UISortedGrid : Grid
{
    /// <summary>Sorts by the children's <see cref="IListPlace.Index"/>, the highest first. Off, they keep the order of the tree.</summary>
    public bool SortsByIndex { get; set; }

    /// <summary>Puts buttons that are off behind the others.</summary>
    public bool ClosedLast { get; set; }

    /// <summary>The name that sorts last comes first.</summary>
    public void SetDESCNameSort() => Comparison = static (a, b) => string.CompareOrdinal(b.Name, a.Name);

    protected override void Sort(List<Transform> children)
    {
        if (Comparison == null && SortsByIndex)
            SortStably(children, static (a, b) => IndexOf(b).CompareTo(IndexOf(a)));
        else
            base.Sort(children);
        if (ClosedLast)
            SortStably(children, static (a, b) => IsClosed(a).CompareTo(IsClosed(b)));
    }

    private static bool IsClosed(Transform child) => child.SceneObject.GetComponent<VKUIButtonComponent>() is { IsEnabled: false };

    private static int IndexOf(Transform child) => child.SceneObject.GetComponent<IListPlace>()?.Index ?? int.MinValue;
}
