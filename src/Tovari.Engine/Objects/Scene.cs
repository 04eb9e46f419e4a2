namespace Tovari.Engine;

/// <summary>What code says about the scene as a whole: find, destroy, start again.</summary>
public static partial class Scene
{
    /// <summary>The first active object of that exact name, depth first from the first root.</summary>
    public static SceneObject? Find(string name)
    {
        foreach (var root in World.Current.Roots)
        {
            var found = root.SceneObject.FindInChildren(name);
            if (found != null)
                return found;
        }
        return null;
    }

    /// <summary>The active object that has had the tag for the longest time.</summary>
    public static SceneObject? FindWithTag(string tag) => World.Current.Tags.FindActive(tag);

    /// <summary>
    /// An object or one component: from now on it doesn't exist for anyone who asks, at the end of the frame its
    /// hooks run. Null and what is gone already are ignored.
    /// </summary>
    public static void Destroy(EngineObject? it)
    {
        if (it != null)
            World.Current.Destroy(it);
    }

    /// <summary>The same, in so many scaled seconds.</summary>
    public static void Destroy(SceneObject? it, float seconds) => it?.Transform.Invoke("Destroy", () => Destroy(it), seconds);

    /// <summary>Runs the destruction hooks before it returns.</summary>
    public static void DestroyNow(EngineObject? it)
    {
        if (it != null)
            World.Current.DestroyNow(it);
    }

    public static void Reload() => World.Current.RequestReload();
}
