using Tovari.Engine;

namespace Tovari;

/// <summary>Keeps effects that have ended for the next time.</summary>
public static partial class FXPool
{
    public static void ReleaseInstance(SceneObject it) => Scene.Destroy(it);

    /// <summary>For what isn't always from the pool.</summary>
    public static void ReleaseAndDestroy(SceneObject it) => Scene.Destroy(it);

    /// <summary>Everything that it keeps.</summary>
    public static void Destroy()
    {
    }
}
