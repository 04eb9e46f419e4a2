using Tovari.Engine;

namespace Tovari;

/// <summary>Starts the particles of an effect each time the effect is activated.</summary>
public class ParticleEnablePlayComponent : Component
{
    [TemplateField] private ParticleEmitter[] particleSystems = [];

    protected override void OnEnable()
    {
        if (particleSystems.Length == 0)
            particleSystems = [.. SceneObject.GetComponentsInChildren<ParticleEmitter>()];
        foreach (var system in particleSystems)
        {
            if (!system.IsPlaying)
                system.Play();
        }
    }
}
