using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A grid with additional sort options. Use it instead of a plain <see cref="Grid"/>, to which a <see cref="GUIViewInfo"/> can't be applied.
/// </summary>
public class UISortedGrid : Grid
{
    /// <summary>
    /// Whether to sort the children by <see cref="ISortedGridItem.Index"/>, the highest first. Ignored if <c>Comparison</c> is set.
    /// </summary>
    public bool SortsByIndex { get; set; }

    /// <summary>Whether disabled buttons come after all other children.</summary>
    public bool ClosedLast { get; set; }

    /// <summary>Makes the grid sort its children by name in descending order.</summary>
    public void SetDESCNameSort() => Comparison = static (a, b) => string.CompareOrdinal(b.Name, a.Name);

    protected override void Sort(List<Transform> children)
    {
        if (Comparison == null && SortsByIndex)
            SortStably(children, static (a, b) => GetIndex(b).CompareTo(GetIndex(a)));
        else
            base.Sort(children);
        if (ClosedLast)
            SortStably(children, static (a, b) => IsDisabledButton(a).CompareTo(IsDisabledButton(b)));
    }

    private static bool IsDisabledButton(Transform child) => child.SceneObject.GetComponent<VKUIButtonComponent>() is { IsEnabled: false };

    /// <summary>Returns the lowest number for children without an index, so that they come last.</summary>
    private static int GetIndex(Transform child) => child.SceneObject.GetComponent<ISortedGridItem>()?.Index ?? int.MinValue;
}
