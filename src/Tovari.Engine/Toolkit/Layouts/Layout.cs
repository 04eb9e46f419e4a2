using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Puts the children of its object in their places: when it is enabled, before its first frame, and whenever
/// <see cref="Reposition"/> is called. What is marked for destruction takes no place.
/// </summary>
public abstract class Layout : Component
{
    private readonly List<Transform> shown = [];
    private readonly HandlerList<Layout> repositioned = new();
    private bool isSettled;

    /// <summary>Children that are switched off take no place.</summary>
    public bool SkipsInactive { get; set; } = true;

    /// <summary>The point of the laid out rectangle that lies on the object's place.</summary>
    public Pivot Pivot { get; set; } = Pivot.TopLeft;

    /// <summary>Seconds that children take to new places once the layout has started; 0 puts them there at once.</summary>
    public float MoveSeconds { get; set; }

    /// <summary>Raised when all places are given.</summary>
    public event Action<Layout> Repositioned
    {
        add => repositioned.Add(value);
        remove => repositioned.Remove(value);
    }

    /// <summary>Gives all children their places before it returns.</summary>
    public void Reposition()
    {
        FindChildren();
        Place(shown);
        repositioned.Raise(this);
    }

    /// <summary>The children that take places, in the order in which they stand.</summary>
    public IReadOnlyList<Transform> GetChildren()
    {
        FindChildren();
        return shown.ToArray();
    }

    /// <summary>Changes the order of the children; without it they keep that of the tree.</summary>
    protected virtual void Sort(List<Transform> children)
    {
    }

    protected abstract void Place(List<Transform> children);

    protected override void OnEnable() => Reposition();

    /// <summary>Children may have come since the layout was enabled.</summary>
    protected override void OnStart()
    {
        Reposition();
        isSettled = true;
    }

    protected void Move(Transform child, Vector2 to)
    {
        var place = new Vector3(to, child.LocalPosition.Z);
        if (MoveSeconds > 0 && isSettled && child.SceneObject.ActiveInHierarchy)
        {
            // Dialogs rearrange their buttons while the game stands still.
            TweenPosition.Begin(child.SceneObject, MoveSeconds, place).IgnoreTimeScale = true;
            return;
        }
        if (child.SceneObject.GetComponent<TweenPosition>() is { IsRunning: true } tween)
            tween.Enabled = false;
        child.LocalPosition = place;
    }

    private void FindChildren()
    {
        shown.Clear();
        foreach (var child in Transform.Children)
        {
            if (!SkipsInactive || child.SceneObject.ActiveSelf)
                shown.Add(child);
        }
        Sort(shown);
    }
}
