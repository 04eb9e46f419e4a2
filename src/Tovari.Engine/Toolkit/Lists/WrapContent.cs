using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Reuses the children of its object for a long or endless strip: while the list scrolls, the outermost children on one side are moved to the
/// other. The children form one row, or one column if the list scrolls up and down.
/// </summary>
public class WrapContent : ListPart
{
    private readonly HandlerList<(SceneObject Child, int Index)> placed = new();
    private Layout? layout;

    /// <summary>Distance between the positions of two adjacent children.</summary>
    public float ItemSize { get; set; } = 100;

    /// <summary>The lowest index to which children wrap, counted to the right or downwards from the object's position.</summary>
    public int MinIndex { get; set => SetLimit(ref field, value); }

    /// <summary>The highest index to which children wrap. If both limits are equal, the strip is endless.</summary>
    public int MaxIndex { get; set => SetLimit(ref field, value); }

    /// <summary>Raised when a child was moved to an index, so that handlers can update what it shows.</summary>
    public event Action<(SceneObject Child, int Index)> Placed
    {
        add => placed.Add(value);
        remove => placed.Remove(value);
    }

    /// <summary>The direction in which the indices rise.</summary>
    private Vector2 Direction => List is { IsVertical: true } ? -Vector2.UnitY : Vector2.UnitX;

    /// <summary>
    /// Gives the children the indices 0, 1, 2 and so on, then distributes them around the visible area, within the limits. Their order is that of
    /// the layout on the object or, without a layout, that of the hierarchy.
    /// </summary>
    public void SortAndPlace()
    {
        var children = GetChildren();
        for (var i = 0; i < children.Count; i++)
            Place(children[i], i);
        WrapAround();
    }

    /// <summary>Moves the outermost child from one end to the other: to the right or bottom for 1, to the left or top for -1.</summary>
    public void Wrap(int direction)
    {
        var children = GetChildren();
        if (children.Count < 2 || direction == 0)
            return;
        var last = children.MinBy(c => IndexOf(c) * Math.Sign(direction))!;
        Move(last, IndexOf(last) + children.Count * Math.Sign(direction));
    }

    protected override void SubscribeTo(Scrollable list)
    {
        list.Moved += OnMoved;
        list.IsEndless = MinIndex == MaxIndex;
    }

    protected override void UnsubscribeFrom(Scrollable list)
    {
        list.Moved -= OnMoved;
        list.IsEndless = false;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        layout = SceneObject.GetComponent<Layout>();
        if (layout != null)
            layout.Repositioned += OnRepositioned;
        OnRepositioned(layout);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (layout != null)
            layout.Repositioned -= OnRepositioned;
    }

    protected override void OnStart()
    {
        base.OnStart();
        SortAndPlace();
    }

    /// <summary>Called when the component is enabled, and when the layout has rearranged the children.</summary>
    private void OnRepositioned(Layout? source)
    {
        if (HasStarted)
            WrapAround();
    }

    private void OnMoved(Scrollable list) => WrapAround();

    /// <summary>Distributes the children around the middle of the visible area, within the limits.</summary>
    private void WrapAround()
    {
        if (List is not { } list || ItemSize <= 0)
            return;
        var (min, max) = list.View;
        var middle = Transform.WorldToLocalPoint(list.Frame.LocalToWorldPoint(new Vector3((min + max) / 2, 0)));
        var middleIndex = Vector2.Dot(new Vector2(middle.X, middle.Y), Direction) / ItemSize;
        var children = GetChildren();
        foreach (var child in children)
        {
            var index = IndexOf(child);
            var rounds = MathF.Round((middleIndex - index) / children.Count);
            // A child stays if the middle is exactly between its position and the next possible one. Otherwise it would jump back and forth.
            if (rounds != 0 && MathF.Abs(middleIndex - index) > children.Count / 2f + 0.01f)
                Move(child, index + (int)rounds * children.Count);
        }
    }

    private void Move(Transform child, int index)
    {
        if (MinIndex == MaxIndex || index >= MinIndex && index <= MaxIndex)
            Place(child, index);
    }

    private void Place(Transform child, int index)
    {
        child.LocalPosition = new Vector3(Direction * index * ItemSize, child.LocalPosition.Z);
        placed.Raise((child.SceneObject, index));
    }

    private int IndexOf(Transform child)
        => (int)MathF.Round(Vector2.Dot(new Vector2(child.LocalPosition.X, child.LocalPosition.Y), Direction) / ItemSize);

    private IReadOnlyList<Transform> GetChildren()
        => SceneObject.GetComponent<Layout>()?.GetChildren() ?? [.. Transform.Children.Where(static c => c.SceneObject.ActiveSelf)];

    private void SetLimit(ref int field, int value)
    {
        field = value;
        if (IsEnabledInScene && List is { } list)
            list.IsEndless = MinIndex == MaxIndex;
    }
}
