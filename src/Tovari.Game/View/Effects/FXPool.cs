using Tovari.Engine;

namespace Tovari;

/// <summary>Keeps effects that have ended for the next time.</summary>
public static partial class FXPool
{
    public static void ReleaseInstance(SceneObject it) => throw new NotImplementedException();
}
