/*
 * Turns the hit points of a map element into one of four states, which decide whether the particle
 * emitters below this object run and how large the object is scaled. Initialize has to come first:
 * it subscribes to the element's damage and sets the starting state. OnDestroy gives the
 * subscription up again.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The fire on a building. It starts with the first damage and grows as the building gives way.</summary>
public class BuildingDamageEffectComponent : Component
{
    private enum State
    {
        None,
        Small,
        Middle,
        Large,
    }

    [TemplateField]
    private float smallSize = 0.5f;

    [TemplateField]
    private float middleSize = 0.75f;

    [TemplateField]
    private float largeSize = 1;

    private readonly List<ParticleEmitter> emitters = [];
    private MapElement? mapElement;
    private State state;

    public void Initialize(MapElement element)
    {
        // Detaches from an earlier element, so that a second call doesn't leave two subscriptions.
        Clear();
        mapElement = element;
        mapElement.DamagedObservers += OnDamage;
        SceneObject.GetComponentsInChildren(emitters, includeInactive: true);
        state = State.None;
        SetEmitting(false);
        // Reads the current hit points, so an element that is already damaged burns at once.
        OnDamage(0);
    }

    protected override void OnDestroy() => Clear();

    private void OnDamage(int damage)
    {
        // Parts of the whole, without fractions.
        var hp = (long)mapElement!.Hp;
        // With a maximum of 100, 100 gives None, 99 to 50 Small, 49 to 20 Middle and 19 or less
        // Large.
        var next = hp >= mapElement.MaxHp ? State.None
            : hp * 5 < mapElement.MaxHp ? State.Large
            : hp * 2 < mapElement.MaxHp ? State.Middle
            : State.Small;
        // None is ignored here, so a fire once lit is not put out at full health, though it can
        // shrink from Large to Small.
        if (next == state || next == State.None)
            return;
        if (state == State.None)
            SetEmitting(true);
        state = next;
        Transform.LocalScale = new Vector3(state switch { State.Small => smallSize, State.Middle => middleSize, _ => largeSize });
    }

    private void SetEmitting(bool isEmitting)
    {
        foreach (var emitter in emitters)
            emitter.Emitting = isEmitting;
    }

    private void Clear()
    {
        if (mapElement != null)
            mapElement.DamagedObservers -= OnDamage;
        mapElement = null;
        emitters.Clear();
    }
}
