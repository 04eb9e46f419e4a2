using Tovari.Engine;

namespace Tovari;

/// <summary>Moves the particles of an effect even while the time scale is 0.</summary>
public class UnscaledTimeParticleComponent : Component
{
    private const float PausedScaleThreshold = 0.01f;

    private ParticleEmitter? system;

    protected override void OnCreate() => system = SceneObject.GetComponent<ParticleEmitter>();

    protected override void OnUpdate()
    {
        if (World.Clock.Scale < PausedScaleThreshold)
            system?.Simulate(World.Clock.RealDelta, withChildren: true, restart: false);
    }
}
