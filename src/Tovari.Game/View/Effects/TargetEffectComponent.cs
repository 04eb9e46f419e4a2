using Tovari.Engine;

namespace Tovari;

/// <summary>Allows the animation of an effect to end the effect.</summary>
public class TargetEffectComponent : Component
{
    public void DestroyEffect() => FXPool.ReleaseInstance(SceneObject);
}
