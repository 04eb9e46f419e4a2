using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The fire on a building. It starts with the first damage. As the building gives way flames and smoke grow, each in its own
/// measure, while the place that burns stays the same.
/// </summary>
public class BuildingDamageEffectComponent : Component
{
    private readonly Dictionary<ParticleEmitter, RandomRange> fullSizes = [];
    private MapElement? mapElement;
    private State state;

    [TemplateField] private ParticleEmitter[] fireParticleSystems = [];
    [TemplateField] private ParticleEmitter[] smokeParticleSystems = [];

    // Shares of the sizes that the template gives to the emitters.
    [TemplateField] private float fireSmallParticleSize = 0.5f;
    [TemplateField] private float fireMiddleParticleSize = 0.75f;
    [TemplateField] private float fireLargeParticleSize = 1;
    [TemplateField] private float smokeSmallParticleSize = 0.4f;
    [TemplateField] private float smokeMiddleParticleSize = 0.7f;
    [TemplateField] private float smokeLargeParticleSize = 1;

    private enum State
    {
        None,
        Small,
        Middle,
        Large,
    }

    /// <summary>The pool hands the same fire to one building after another.</summary>
    public void Initialize(MapElement element)
    {
        Forget();
        mapElement = element;
        mapElement.DamagedObservers += OnDamage;
        mapElement.DestroyObservers += Forget;
        state = State.None;
        SetParticleEnable(false);
        OnDamage(0);
    }

    protected override void OnCreate()
    {
        foreach (var emitter in fireParticleSystems.Concat(smokeParticleSystems))
            fullSizes.Add(emitter, emitter.StartSize);
    }

    protected override void OnDestroy() => Forget();

    private void OnDamage(int damage)
    {
        // It may have fallen to what another one did who heard of the same blow.
        if (mapElement == null)
            return;
        // Parts of the whole, without fractions.
        var hp = (long)mapElement.Hp;
        var next = hp >= mapElement.MaxHp ? State.None
            : hp * 5 < mapElement.MaxHp ? State.Large
            : hp * 2 < mapElement.MaxHp ? State.Middle
            : State.Small;
        if (next == state || next == State.None)
            return;
        if (state == State.None)
            SetParticleEnable(true);
        state = next;
        var (fire, smoke) = state switch
        {
            State.Small => (fireSmallParticleSize, smokeSmallParticleSize),
            State.Middle => (fireMiddleParticleSize, smokeMiddleParticleSize),
            _ => (fireLargeParticleSize, smokeLargeParticleSize),
        };
        SetParticleSize(fireParticleSystems, fire);
        SetParticleSize(smokeParticleSystems, smoke);
    }

    private void SetParticleSize(ParticleEmitter[] emitters, float share)
    {
        foreach (var emitter in emitters)
            emitter.StartSize = new RandomRange(fullSizes[emitter].Min * share, fullSizes[emitter].Max * share);
    }

    private void SetParticleEnable(bool isEmitting)
    {
        foreach (var emitter in fullSizes.Keys)
            emitter.Emitting = isEmitting;
    }

    private void Forget()
    {
        if (mapElement == null)
            return;
        mapElement.DamagedObservers -= OnDamage;
        mapElement.DestroyObservers -= Forget;
        mapElement = null;
    }
}
