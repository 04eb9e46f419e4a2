namespace Tovari.Engine;

public sealed partial class SceneObject
{
    /// <summary>True between <see cref="CreateOutsideTree"/> and <see cref="AddToTree"/>. The object is inactive during this time.</summary>
    private bool isOutsideTree;

    /// <summary>Whether the object itself is active, regardless of its parents.</summary>
    public bool ActiveSelf { get; private set; } = true;

    /// <summary>Whether the object is active in the scene, which requires that all its parents are active, too.</summary>
    public bool ActiveInHierarchy { get; private set; }

    /// <summary>How often the object has become inactive. An animator resets itself when this number has changed.</summary>
    internal int DeactivationCount { get; private set; }

    /// <summary>Sets <see cref="ActiveSelf"/>. Hooks such as <c>OnEnable</c> run in the whole branch before the call returns.</summary>
    public void SetActive(bool active)
    {
        if (ActiveSelf == active)
            return;
        ActiveSelf = active;
        RefreshActivity();
    }

    /// <summary>Updates <see cref="ActiveInHierarchy"/> in the whole branch, then calls the hooks that are due.</summary>
    internal void RefreshActivity()
    {
        if (Lifetime != Lifetime.Alive || !UpdateActiveInHierarchy())
            return;
        var branch = ListPool<SceneObject>.Rent();
        CollectBranch(branch);
        foreach (var item in branch)
            item.CallDueHooks();
        ListPool<SceneObject>.Return(branch);
        if (!ActiveInHierarchy)
            World.Coroutines.StopCoroutinesOfInactiveHosts();
    }

    /// <summary>Calls the hooks that are due on each component. Iterates over a copy, because hooks may add or remove components.</summary>
    private void CallDueHooks()
    {
        var all = ListPool<Component>.Rent();
        all.AddRange(components);
        foreach (var component in all)
            component.CallDueHooks();
        ListPool<Component>.Return(all);
    }

    /// <summary>Updates <see cref="ActiveInHierarchy"/> in the whole branch. Returns whether it has changed for this object.</summary>
    private bool UpdateActiveInHierarchy()
    {
        var parent = Transform.Parent?.SceneObject;
        // A parent stays active while its last hooks run, but objects that are moved below it meanwhile become inactive.
        var active = ActiveSelf && !isOutsideTree && (parent == null || parent.ActiveInHierarchy && parent.Lifetime < Lifetime.RunningLastHooks);
        if (active == ActiveInHierarchy)
            return false;
        ActiveInHierarchy = active;
        if (!active)
            DeactivationCount++;
        foreach (var child in Transform.Children)
            child.SceneObject.UpdateActiveInHierarchy();
        return true;
    }

    internal void CollectBranch(List<SceneObject> branch)
    {
        branch.Add(this);
        foreach (var child in Transform.Children)
            child.SceneObject.CollectBranch(branch);
    }
}
