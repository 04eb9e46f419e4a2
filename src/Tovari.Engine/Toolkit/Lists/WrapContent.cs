using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Lets the children of its object come round again: what leaves the list above on one side appears on the other. They
/// stand in one row, or in one column when the list moves up and down.
/// </summary>
public class WrapContent : ListPart
{
    private readonly HandlerList<(SceneObject Child, int Place)> placed = new();
    private Layout? layout;

    /// <summary>From the middle of one child to that of the next.</summary>
    public float ItemSize { get; set; } = 100;

    /// <summary>The first place that a child may take, counted to the right or downwards from the object's own.</summary>
    public int MinIndex { get; set => Limit(ref field, value); }

    /// <summary>The last place. When both limits are equal the strip goes on endlessly.</summary>
    public int MaxIndex { get; set => Limit(ref field, value); }

    /// <summary>Raised when a child has got another place in the strip, so that it can show what belongs there.</summary>
    public event Action<(SceneObject Child, int Place)> Placed
    {
        add => placed.Add(value);
        remove => placed.Remove(value);
    }

    /// <summary>To the right or downwards.</summary>
    private Vector2 Direction => List is { IsUpright: true } ? -Vector2.UnitY : Vector2.UnitX;

    /// <summary>Puts the children in a row from the object's own place, in the order of its layout, else of the tree.</summary>
    public void SortAndPlace()
    {
        var children = Children();
        for (var i = 0; i < children.Count; i++)
            Place(children[i], i);
        WrapAround();
    }

    /// <summary>
    /// Brings the last child from the other end, so that there is one more to the right or below with 1, to the left or
    /// above with -1.
    /// </summary>
    public void Wrap(int direction)
    {
        var children = Children();
        if (children.Count < 2 || direction == 0)
            return;
        var last = children.MinBy(c => PlaceOf(c) * Math.Sign(direction))!;
        Move(last, PlaceOf(last) + children.Count * Math.Sign(direction));
    }

    protected override void Join(Scrollable list)
    {
        list.Moved += OnMoved;
        list.IsEndless = MinIndex == MaxIndex;
    }

    protected override void Leave(Scrollable list)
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

    /// <summary>The layout has put all children back on one side: when it was shown again, or because one came or went.</summary>
    private void OnRepositioned(Layout? by)
    {
        if (Started)
            WrapAround();
    }

    private void OnMoved(Scrollable moving) => WrapAround();

    /// <summary>Keeps the children evenly around the middle of the list.</summary>
    private void WrapAround()
    {
        if (List is not { } moving || ItemSize <= 0)
            return;
        var (min, max) = moving.View;
        var middle = Transform.InverseTransformPoint(moving.Frame.TransformPoint(new Vector3((min + max) / 2, 0)));
        var center = Vector2.Dot(new Vector2(middle.X, middle.Y), Direction) / ItemSize;
        var children = Children();
        foreach (var child in children)
        {
            var place = PlaceOf(child);
            var rounds = MathF.Round((center - place) / children.Count);
            // A child just half a round away is at home on both sides.
            if (rounds != 0 && MathF.Abs(center - place) > children.Count / 2f + 0.01f)
                Move(child, place + (int)rounds * children.Count);
        }
    }

    private void Move(Transform child, int place)
    {
        if (MinIndex == MaxIndex || place >= MinIndex && place <= MaxIndex)
            Place(child, place);
    }

    private void Place(Transform child, int place)
    {
        child.LocalPosition = new Vector3(Direction * place * ItemSize, child.LocalPosition.Z);
        placed.Raise((child.SceneObject, place));
    }

    private int PlaceOf(Transform child)
        => (int)MathF.Round(Vector2.Dot(new Vector2(child.LocalPosition.X, child.LocalPosition.Y), Direction) / ItemSize);

    private IReadOnlyList<Transform> Children()
        => SceneObject.GetComponent<Layout>()?.GetChildren() ?? [.. Transform.Children.Where(static c => c.SceneObject.ActiveSelf)];

    private void Limit(ref int field, int value)
    {
        field = value;
        if (IsRunning && List is { } moving)
            moving.IsEndless = MinIndex == MaxIndex;
    }
}
