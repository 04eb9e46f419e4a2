using Tovari.Engine;

namespace Tovari;

public abstract class UniqueMonoBehaviour : Component
{
    protected virtual void StartInternal()
    {
    }

    protected override void OnStart() => StartInternal();

    /// <summary>A place for components to name what they link to; templates check their links when they are built.</summary>
    protected void CheckPropertiesExternalLink(params Component?[] components)
    {
    }
}
