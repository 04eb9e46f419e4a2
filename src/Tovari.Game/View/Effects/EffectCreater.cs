using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Creates the effects of buildings and units. Effects with a lifetime end automatically; the others end when they are removed or when their owner
/// is destroyed.
/// </summary>
public abstract partial class EffectCreater : Component
{
    /// <summary>
    /// Maximum lifetime of a shot's effect, which ends earlier if the shot lands. Without a lifetime, the effect would end with its owner.
    /// </summary>
    protected const float LONGEST_FLIGHT_SECONDS = 10;

    /// <summary>Compares owners by reference: the hash code of a building is its id, which changes when the building is bought.</summary>
    private readonly Dictionary<FieldElement, Dictionary<string, List<Effect>>> effectStack = new(ReferenceEqualityComparer.Instance);

    /// <summary>Lifetimes of effects by path, in seconds.</summary>
    private readonly Dictionary<string, float> deleteDelayCaches = [];

    protected static Scheduler Scheduler => EffectCreaterManager.Instance!.Scheduler;

    protected static FieldComponent? FieldComponent => GameEnvironment.GetFieldComponent();

    public void Unregister(EffectActionState? state) => state?.Unregister();

    /// <param name="deleteDelay">Lifetime in seconds of game time; 0 for an effect that stays until it is removed.</param>
    public Transform CreateEffect(string path, FieldElement owner, Transform parent, float deleteDelay, ClipWrap wrapMode, bool isForceChangeLayer = true)
    {
        var instance = FXPool.GetInstance(path, wrapMode, parent, isForceChangeLayer);
        AddEffectStack(owner, path, instance, deleteDelay);
        return instance.Transform;
    }

    /// <summary>Creates an effect that ends when its particles have ended.</summary>
    public Transform CreateAutoDeleteEffect(string path, FieldElement owner, Transform parent, ClipWrap wrapMode, out float lifeTime)
    {
        var instance = FXPool.GetInstance(path, wrapMode, parent, true);
        if (!deleteDelayCaches.TryGetValue(path, out lifeTime))
            deleteDelayCaches[path] = lifeTime = FxPoolObject.GetLifeTime(instance);
        AddEffectStack(owner, path, instance, lifeTime);
        return instance.Transform;
    }

    /// <summary>Returns how many effects with that path the owner has.</summary>
    public int GetStackCount(FieldElement owner, string path) => FindEffects(owner, path)?.Count ?? 0;

    /// <summary>Returns the oldest effect of the owner with that path; null if there is none.</summary>
    public SceneObject? GetFirstInEffectStack(FieldElement owner, string path) => FindEffects(owner, path) is [var first, ..] ? first.Instance : null;

    /// <param name="target">The effect; null for the oldest one with that path.</param>
    public void RemoveEffect(FieldElement owner, string path, SceneObject? target = null)
    {
        target ??= GetFirstInEffectStack(owner, path);
        if (!target.Exists())
            return;
        FindEffects(owner, path)?.RemoveAll(effect => effect.Instance == target);
        FXPool.ReleaseInstance(target);
    }

    /// <summary>Removes the effects of the owner, except those with a lifetime, which end automatically.</summary>
    public void RemoveEffects(FieldElement owner)
    {
        if (!effectStack.Remove(owner, out var paths))
            return;
        foreach (var effects in paths.Values)
        {
            foreach (var effect in effects)
            {
                if (!effect.IsTimed && effect.IsInUse)
                    FXPool.ReleaseInstance(effect.Instance);
            }
        }
    }

    /// <summary>Creates an effect that stays on the field when its owner disappears.</summary>
    public Transform CreateDestroyEvent(string path, FieldElement owner, Transform parent, float deleteDelay)
    {
        var effect = CreateEffect(path, owner, parent, deleteDelay, ClipWrap.Once);
        if (owner is Unit unit)
            Place(effect, unit.Position, unit.FixedAltitude);
        DetachFromOwner(effect);
        return effect;
    }

    /// <summary>Moves an effect by the offset in its settings, in which 1 stands for no offset.</summary>
    protected static void AddPosition(Transform effect, float x, float z) => effect.LocalPosition += new Vector3(x - 1, 0, z - 1);

    protected static int ToFrames(float seconds) => (int)(seconds * Scheduler.FIXED_FPS);

    protected static float ToSeconds(int frames) => frames * Scheduler.INVERSE_FIXED_FPS;

    protected static void Place(Transform effect, VectorFixedPoint2 position, FixedPoint height) =>
        Place(effect, position.ToVector3dAppendY(height));

    protected static void Place(Transform effect, VectorFixedPoint3 position)
    {
        if (FieldComponent is { } field)
            effect.Position = field.GetWorldPositionFromFixedPointPosition(position);
    }

    /// <summary>
    /// Attaches the effect to the field, so that it no longer moves with its owner. If it has a lifetime, it also stays when the owner disappears.
    /// </summary>
    protected static void DetachFromOwner(Transform effect)
    {
        if (FieldComponent is { } field)
            effect.SetParent(field.TransCache);
    }

    private void AddEffectStack(FieldElement owner, string path, SceneObject instance, float deleteDelay)
    {
        var effect = new Effect(instance, FXPool.GetUsageId(instance), deleteDelay > 0);
        GetOrAddEffects(owner, path).Add(effect);
        if (effect.IsTimed)
        {
            Scheduler.AddTask(0, () =>
            {
                if (effect.IsInUse)
                    RemoveEffect(owner, path, instance);
            }, ToFrames(deleteDelay));
        }
    }

    /// <summary>
    /// Returns the owner's effects with that path that are still in use; null or empty if there are none. Also removes ended effects from the list.
    /// </summary>
    private List<Effect>? FindEffects(FieldElement owner, string path)
    {
        var effects = effectStack.GetValueOrDefault(owner)?.GetValueOrDefault(path);
        effects?.RemoveAll(static effect => !effect.IsInUse);
        return effects;
    }

    private List<Effect> GetOrAddEffects(FieldElement owner, string path)
    {
        if (!effectStack.TryGetValue(owner, out var paths))
            effectStack[owner] = paths = [];
        if (!paths.TryGetValue(path, out var effects))
            paths[path] = effects = [];
        return effects;
    }

    /// <param name="IsTimed">Whether the effect has a lifetime, so that it ends automatically, even if its owner is destroyed before.</param>
    private readonly record struct Effect(SceneObject Instance, int UsageId, bool IsTimed)
    {
        /// <summary>Whether the effect is still in use by its owner. After its release, the pool may have reused the object.</summary>
        public bool IsInUse => Instance.Exists() && FXPool.GetUsageId(Instance) == UsageId;
    }
}
