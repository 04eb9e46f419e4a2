using Tovari.Engine;

namespace Tovari;

/// <summary>Shows fire and smoke on a damaged building. The flames and the smoke grow with the damage.</summary>
public class BuildingDamageEffectComponent : Component
{
    private readonly Dictionary<ParticleEmitter, RandomRange> originalSizes = [];
    private MapElement? mapElement;
    private State state;

    [TemplateField] private ParticleEmitter[] fireParticleSystems = [];
    [TemplateField] private ParticleEmitter[] smokeParticleSystems = [];

    // Factors for the particle sizes in the template.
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

    /// <summary>Shows the damage of the element. Removes the handlers from the previous element, because the pool reuses this object.</summary>
    public void Initialize(MapElement element)
    {
        UnsubscribeFromElement();
        mapElement = element;
        mapElement.DamagedObservers += OnDamage;
        mapElement.DestroyObservers += UnsubscribeFromElement;
        state = State.None;
        SetParticleEnable(false);
        OnDamage(0);
    }

    protected override void OnCreate()
    {
        foreach (var emitter in fireParticleSystems.Concat(smokeParticleSystems))
            originalSizes.Add(emitter, emitter.StartSize);
    }

    protected override void OnDestroy() => UnsubscribeFromElement();

    private void OnDamage(int damage)
    {
        // Null if another handler of the same event has already removed this handler.
        if (mapElement == null)
            return;
        // Multiplies instead of dividing, to avoid rounding.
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

    private void SetParticleSize(ParticleEmitter[] emitters, float scale)
    {
        foreach (var emitter in emitters)
            emitter.StartSize = new RandomRange(originalSizes[emitter].Min * scale, originalSizes[emitter].Max * scale);
    }

    private void SetParticleEnable(bool isEmitting)
    {
        foreach (var emitter in originalSizes.Keys)
            emitter.Emitting = isEmitting;
    }

    private void UnsubscribeFromElement()
    {
        if (mapElement == null)
            return;
        mapElement.DamagedObservers -= OnDamage;
        mapElement.DestroyObservers -= UnsubscribeFromElement;
        mapElement = null;
    }
}
