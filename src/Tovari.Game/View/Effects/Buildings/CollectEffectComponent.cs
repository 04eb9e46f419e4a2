using Tovari.Engine;

namespace Tovari;

/// <summary>Shows resources or gems that are taken from a building or obstacle. A larger amount creates more particles.</summary>
public class CollectEffectComponent : Component
{
    /// <summary>The amount from which the particle rates no longer increase, as a share of the building's capacity.</summary>
    [TemplateField] private float maximumRate = 1;

    /// <summary>Minimum of each particle rate, in particles per second.</summary>
    [TemplateField] private float minRate = 2;
    [TemplateField] private ParticleEmitter[] particleSystemArray = [];

    /// <summary>The particle rates in the template. They apply when the amount is <see cref="MaximumRate"/> or more.</summary>
    private float[] emissionRateArray = [];

    public float MaximumRate => maximumRate;

    public bool IsPlaying => Array.Exists(particleSystemArray, static system => system.IsPlaying);

    /// <param name="amount">The amount of resources as a share of the building's capacity, 0 to 1.</param>
    public void StartEffect(float amount)
    {
        var factor = Math.Clamp(amount / maximumRate, 0, 1);
        for (var i = 0; i < particleSystemArray.Length; i++)
        {
            particleSystemArray[i].Rate = Math.Max(factor * emissionRateArray[i], minRate);
            particleSystemArray[i].Play();
        }
    }

    public void StopEffect()
    {
        foreach (var system in particleSystemArray)
        {
            system.Stop();
            system.Clear();
        }
    }

    protected override void OnCreate()
    {
        if (particleSystemArray.Length == 0)
            particleSystemArray = [.. SceneObject.GetComponentsInChildren<ParticleEmitter>()];
        emissionRateArray = Array.ConvertAll(particleSystemArray, static system => system.Rate);
    }

    /// <summary>Only <see cref="StartEffect"/> starts the particles, not the activation of the object.</summary>
    protected override void OnEnable() => StopEffect();
}
