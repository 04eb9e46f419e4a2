using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Arranges the children of its object: when it is enabled, before its first update, and whenever <see cref="Reposition"/> is called. Ignores
/// children that are marked for destruction.
/// </summary>
public abstract class Layout : Component
{
    private readonly List<Transform> arrangedChildren = [];
    private readonly HandlerList<Layout> repositioned = new();
    private bool hasStarted;

    /// <summary>Whether inactive children are ignored.</summary>
    public bool SkipsInactive { get; set; } = true;

    /// <summary>The point of the arranged rectangle that is at the object's position.</summary>
    public Pivot Pivot { get; set; } = Pivot.TopLeft;

    /// <summary>Seconds in which children move to new positions; 0 moves them immediately. Ignored until the layout has started.</summary>
    public float MoveSeconds { get; set; }

    /// <summary>Raised after the children were arranged.</summary>
    public event Action<Layout> Repositioned
    {
        add => repositioned.Add(value);
        remove => repositioned.Remove(value);
    }

    /// <summary>
    /// Arranges the children, with an animation if <see cref="MoveSeconds"/> is set. Otherwise, tweens that are already moving children to the right
    /// position continue.
    /// </summary>
    public void Reposition()
    {
        UpdateArrangedChildren();
        Place(arrangedChildren);
        repositioned.Raise(this);
    }

    /// <summary>Returns the children that the layout arranges, in their order.</summary>
    public IReadOnlyList<Transform> GetChildren()
    {
        UpdateArrangedChildren();
        return arrangedChildren.ToArray();
    }

    /// <summary>Sorts the children. Without an override they keep the order of the hierarchy.</summary>
    protected virtual void Sort(List<Transform> children)
    {
    }

    protected abstract void Place(List<Transform> children);

    protected override void OnEnable() => Reposition();

    /// <summary>Arranges the children again, because some may have been added since the layout was enabled.</summary>
    protected override void OnStart()
    {
        Reposition();
        hasStarted = true;
    }

    protected void Move(Transform child, Vector2 to)
    {
        var place = new Vector3(to, child.LocalPosition.Z);
        if (MoveSeconds > 0 && hasStarted && child.SceneObject.ActiveInHierarchy)
        {
            TweenPosition.Begin(child.SceneObject, MoveSeconds, place).IgnoreTimeScale = true;
            return;
        }
        if (child.SceneObject.GetComponent<TweenPosition>() is { IsEnabledInScene: true } tween)
        {
            // Otherwise an animation of new children would end in the first frame, when the layout arranges them again.
            if (tween.To == place)
                return;
            tween.Enabled = false;
        }
        child.LocalPosition = place;
    }

    private void UpdateArrangedChildren()
    {
        arrangedChildren.Clear();
        foreach (var child in Transform.Children)
        {
            if (!SkipsInactive || child.SceneObject.ActiveSelf)
                arrangedChildren.Add(child);
        }
        Sort(arrangedChildren);
    }
}
