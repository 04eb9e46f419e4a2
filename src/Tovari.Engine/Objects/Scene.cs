namespace Tovari.Engine;

/// <summary>Finds, creates and destroys objects of the current world, and reloads its scene.</summary>
public static partial class Scene
{
    /// <summary>Returns the first active object with exactly this name, searching depth-first from the first root.</summary>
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

    /// <summary>Returns the active object that has had the tag for the longest time.</summary>
    public static SceneObject? FindWithTag(string tag) => World.Current.Tags.FindActiveObject(tag);

    /// <summary>
    /// Destroys an object or a single component. It counts as destroyed immediately, but its <c>OnDisable</c> and <c>OnDestroy</c> run at the end of
    /// the frame. Null and destroyed objects are ignored.
    /// </summary>
    public static void Destroy(EngineObject? it)
    {
        if (it != null)
            World.Current.Destroy(it);
    }

    /// <summary>Destroys an object after a delay in scaled time.</summary>
    public static void Destroy(SceneObject? it, float seconds) => it?.Transform.Invoke("Destroy", () => Destroy(it), seconds);

    /// <summary>Destroys an object or a single component and runs its <c>OnDisable</c> and <c>OnDestroy</c> before the call returns.</summary>
    public static void DestroyNow(EngineObject? it)
    {
        if (it != null)
            World.Current.DestroyNow(it);
    }

    /// <summary>Reloads the scene at the end of this frame.</summary>
    public static void Reload() => World.Current.RequestReload();
}
