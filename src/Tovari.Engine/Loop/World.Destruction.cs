namespace Tovari.Engine;

public sealed partial class World
{
    private readonly List<EngineObject> objectsToDestroy = [];

    /// <summary>Marks an object or a component for destruction. Its <c>OnDisable</c> and <c>OnDestroy</c> run at the end of the frame.</summary>
    internal void Destroy(EngineObject it)
    {
        if (it.Lifetime != Lifetime.Alive)
            return;
        if (it is Transform)
            throw new InvalidOperationException("A Transform can't be destroyed alone. Destroy its SceneObject instead.");
        SetLifetime(it, Lifetime.MarkedForDestruction);
        StopDrawing(it);
        (it as SceneObject)?.Transform.Unlink();
        objectsToDestroy.Add(it);
    }

    internal void DestroyNow(EngineObject it)
    {
        if (it.Lifetime is Lifetime.RunningLastHooks or Lifetime.Destroyed)
            return;
        if (it.Lifetime == Lifetime.Alive)
            Destroy(it);
        objectsToDestroy.Remove(it);
        CompleteDestruction(it);
    }

    /// <summary>
    /// Marks a new object or component as destroyed if its owner is destroyed or runs its last hooks, because the hooks of the new one would never
    /// run. Logs this at most once per owner.
    /// </summary>
    internal void DestroyIfOwnerIsDestroyed(EngineObject created, SceneObject owner)
    {
        if (owner.Lifetime < Lifetime.RunningLastHooks)
            return;
        SetLifetime(created, Lifetime.Destroyed);
        // Prevents further warnings about components and children of the new object.
        if (created is SceneObject createdObject)
            createdObject.HasLoggedLateCreation = true;
        if (owner.HasLoggedLateCreation)
            return;
        owner.HasLoggedLateCreation = true;
        DebugLog.LogEngineWarning($"{created} was created on {owner} during or after its destruction, and therefore counts as destroyed, too.");
    }

    /// <summary>Destroys all matching root objects, in up to 10 rounds because <c>OnDestroy</c> may create new ones.</summary>
    private void DestroyRoots(Predicate<SceneObject> condition)
    {
        for (var round = 0; round < 10; round++)
        {
            DestroyMarkedObjects();
            var roots = Roots.FindAll(r => condition(r.SceneObject));
            if (roots.Count == 0)
                break;
            foreach (var root in roots)
                DestroyNow(root.SceneObject);
        }
    }

    private void DestroyMarkedObjects()
    {
        // OnDestroy may mark further objects, which are destroyed in the same frame.
        for (var i = 0; i < objectsToDestroy.Count; i++)
        {
            var it = objectsToDestroy[i];
            // A marked component may already have been destroyed together with its object.
            if (it.Lifetime == Lifetime.MarkedForDestruction)
                CompleteDestruction(it);
        }
        objectsToDestroy.Clear();
    }

    private void CompleteDestruction(EngineObject it)
    {
        if (it is Component single)
        {
            SetLifetime(single, Lifetime.RunningLastHooks);
            single.CallLastHooks();
            SetLifetime(single, Lifetime.Destroyed);
            Coroutines.StopCoroutinesOfInactiveHosts();
            single.SceneObject.RemoveComponent(single);
            return;
        }
        if (it is not SceneObject root)
        {
            // Textures, sprites and materials aren't part of the scene tree and have no hooks.
            SetLifetime(it, Lifetime.Destroyed);
            return;
        }

        var branch = new List<SceneObject>();
        root.CollectBranch(branch);
        SetLifetime(it, Lifetime.RunningLastHooks);
        foreach (var item in branch)
        {
            foreach (var component in item.Components.ToArray())
                component.CallLastHooks();
        }
        SetLifetime(it, Lifetime.Destroyed);
        foreach (var item in branch)
            item.DeactivateAfterDestruction();
        Coroutines.StopCoroutinesOfInactiveHosts();
    }

    /// <summary>
    /// Stops drawing an object as soon as it is marked for destruction, because its replacement may be visible in this frame already.
    /// </summary>
    private void StopDrawing(EngineObject it)
    {
        if (it is IDrawable drawable)
            Module<Drawing>().Remove(drawable);
        if (it is Camera camera)
            Module<Drawing>().Remove(camera);
        if (it is not SceneObject item)
            return;
        foreach (var component in item.Components)
            StopDrawing(component);
        foreach (var child in item.Transform.Children)
            StopDrawing(child.SceneObject);
    }

    /// <summary>Sets the lifetime of a whole branch at once, so that no hook finds a partly destroyed branch.</summary>
    private static void SetLifetime(EngineObject it, Lifetime lifetime)
    {
        if (it.Lifetime < lifetime)
            it.Lifetime = lifetime;
        if (it is not SceneObject item)
            return;
        foreach (var component in item.Components)
        {
            if (component.Lifetime < lifetime)
                component.Lifetime = lifetime;
        }
        foreach (var child in item.Transform.Children)
            SetLifetime(child.SceneObject, lifetime);
    }
}
