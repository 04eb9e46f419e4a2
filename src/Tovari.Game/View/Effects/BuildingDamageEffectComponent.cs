using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The fire on a building. It starts with the first hit and grows as the building gives way.</summary>
public class BuildingDamageEffectComponent : Component
{
    /// <summary>The part of its hit points below which the fire is so large.</summary>
    private static readonly (float Hp, float Size)[] sizes = [(0.2f, 1), (0.5f, 0.75f), (1, 0.5f)];

    private readonly List<ParticleEmitter> emitters = [];
    private MapElement? mapElement;

    public void Initialize(MapElement element)
    {
        Clear();
        mapElement = element;
        mapElement.DamagedObservers += OnDamage;
        SceneObject.GetComponentsInChildren(emitters, includeInactive: true);
        OnDamage(0);
    }

    protected override void OnDestroy() => Clear();

    private void OnDamage(int damage)
    {
        var left = (float)mapElement!.Hp / Math.Max(mapElement.MaxHp, 1);
        var size = Array.Find(sizes, step => left < step.Hp).Size;
        foreach (var emitter in emitters)
            emitter.Emitting = size > 0;
        if (size > 0)
            Transform.LocalScale = new Vector3(size);
    }

    private void Clear()
    {
        if (mapElement != null)
            mapElement.DamagedObservers -= OnDamage;
        mapElement = null;
    }
}
