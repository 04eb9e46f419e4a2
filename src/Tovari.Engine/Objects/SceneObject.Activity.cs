namespace Tovari.Engine;

public sealed partial class SceneObject
{
    private bool held;

    /// <summary>The object's own flag, whatever its parents say.</summary>
    public bool ActiveSelf { get; private set; } = true;

    /// <summary>Whether the object and all its parents are active.</summary>
    public bool ActiveInHierarchy { get; private set; }

    /// <summary>How often the object went from active to inactive, for those who must begin anew after it.</summary>
    internal int Rests { get; private set; }

    /// <summary>Changes the own flag only. Hooks of this branch run before the call returns.</summary>
    public void SetActive(bool active)
    {
        if (ActiveSelf == active)
            return;
        ActiveSelf = active;
        RefreshActivity();
    }

    /// <summary>Brings the flags of the whole branch up to date, then runs the hooks that follow from them.</summary>
    internal void RefreshActivity()
    {
        if (Lifetime != Lifetime.Alive || !MarkActivity())
            return;
        var branch = ListPool<SceneObject>.Take();
        Collect(branch);
        foreach (var item in branch)
            item.WakeOrRest();
        ListPool<SceneObject>.Give(branch);
        if (!ActiveInHierarchy)
            World.Coroutines.StopHomeless();
    }

    /// <summary>Lets each component meet the object's present state; hooks may change it on the way.</summary>
    private void WakeOrRest()
    {
        var all = ListPool<Component>.Take();
        all.AddRange(components);
        foreach (var component in all)
            component.Sync();
        ListPool<Component>.Give(all);
    }

    private bool MarkActivity()
    {
        var parent = Transform.Parent?.SceneObject;
        var active = ActiveSelf && !held && (parent == null || parent.ActiveInHierarchy && parent.Lifetime < Lifetime.Ending);
        if (active == ActiveInHierarchy)
            return false;
        ActiveInHierarchy = active;
        if (!active)
            Rests++;
        foreach (var child in Transform.Children)
            child.SceneObject.MarkActivity();
        return true;
    }

    internal void Collect(List<SceneObject> branch)
    {
        branch.Add(this);
        foreach (var child in Transform.Children)
            child.SceneObject.Collect(branch);
    }
}
