namespace Tovari.Engine;

/// <summary>
/// Works with the list that moves its object. Contents are often made first and put into their list afterwards, so the
/// list is looked for again before the first frame and whenever it is needed.
/// </summary>
public abstract class ListPart : Component
{
    private Scrollable? list;

    /// <summary>Null while there is none.</summary>
    public Scrollable? List
    {
        get
        {
            var found = Scrollable.Of(SceneObject);
            if (IsRunning)
                Follow(found);
            return found;
        }
    }

    /// <summary>Told of the list while the component is switched on.</summary>
    protected abstract void Join(Scrollable list);

    protected abstract void Leave(Scrollable list);

    protected override void OnEnable() => Follow(Scrollable.Of(SceneObject));

    protected override void OnStart() => Follow(Scrollable.Of(SceneObject));

    protected override void OnDisable() => Follow(null);

    private void Follow(Scrollable? next)
    {
        if (list == next)
            return;
        var last = list;
        list = next;
        if (last.Exists())
            Leave(last);
        if (next != null)
            Join(next);
    }
}
