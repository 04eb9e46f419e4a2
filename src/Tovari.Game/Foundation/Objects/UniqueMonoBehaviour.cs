using Tovari.Engine;

namespace Tovari;

public abstract class UniqueMonoBehaviour : Component
{
    protected virtual void StartInternal()
    {
    }

    protected override void OnStart() => StartInternal();

    /// <summary>Does nothing. Derived classes list the components that they need; these links are checked when templates are built.</summary>
    protected void CheckPropertiesExternalLink(params Component?[] components)
    {
    }
}
