namespace Tovari.Engine;

/// <summary>
/// Base of components that work with the list that scrolls their object. Contents are often created first and added to their list later, so
/// the list is looked up again before the first update and on every access.
/// </summary>
public abstract class ListPart : Component
{
    private Scrollable? list;

    /// <summary>The list that scrolls the object; null if there is none.</summary>
    public Scrollable? List
    {
        get
        {
            var found = Scrollable.FindFor(SceneObject);
            if (IsEnabledInScene)
                SetList(found);
            return found;
        }
    }

    /// <summary>
    /// Called when the enabled component has found its list. <see cref="UnsubscribeFrom"/> is called when the component is disabled or finds
    /// another list or none.
    /// </summary>
    protected abstract void SubscribeTo(Scrollable list);

    protected abstract void UnsubscribeFrom(Scrollable list);

    protected override void OnEnable() => SetList(Scrollable.FindFor(SceneObject));

    protected override void OnStart() => SetList(Scrollable.FindFor(SceneObject));

    protected override void OnDisable() => SetList(null);

    private void SetList(Scrollable? next)
    {
        if (list == next)
            return;
        var last = list;
        list = next;
        if (last.Exists())
            UnsubscribeFrom(last);
        if (next != null)
            SubscribeTo(next);
    }
}
