using Tovari.Engine;

namespace Tovari;

/// <summary>A component that initializes itself in <see cref="StartInternal"/>. Not a singleton.</summary>
public abstract class UniqueMonoBehaviour : Component
{
    protected virtual void StartInternal()
    {
    }

    protected override void OnStart() => StartInternal();

    /// <summary>Does nothing, because the build of the templates already reports missing components.</summary>
    protected void CheckPropertiesExternalLink(params Component?[] components)
    {
    }
}
