using Tovari.Engine;

namespace Tovari;

/// <summary>Lets the animation of an effect say when it is over.</summary>
public class TargetEffectComponent : Component
{
    public void DestroyEffect() => FXPool.ReleaseInstance(SceneObject);
}
