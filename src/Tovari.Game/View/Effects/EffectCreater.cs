using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Makes effects for elements of the field and knows them by their owner. Those with a delay go by themselves; the others when
/// they are removed or their owner falls.
/// </summary>
public abstract partial class EffectCreater : Component
{
    protected readonly Random random = new();

    private readonly Dictionary<FieldElement, Dictionary<string, List<SceneObject>>> effectStack = [];
    private readonly HashSet<SceneObject> notAutoDeleteEffects = [];

    /// <summary>Seconds.</summary>
    private readonly Dictionary<string, float> deleteDelayCaches = [];

    protected static Scheduler Scheduler => EffectCreaterManager.Instance!.Scheduler;

    protected static FieldComponent? FieldComponent => GameEnvironment.GetFieldComponent();

    public virtual void Unregister(EffectActionState? state) => state?.Unregister();

    /// <param name="deleteDelay">Seconds at the battle's speed; 0 for an effect that stays.</param>
    public Transform CreateEffect(string path, FieldElement owner, Transform parent, float deleteDelay, ClipWrap wrapMode, bool isForceChangeLayer = true)
    {
        var instance = FXPool.GetInstance(path, wrapMode, parent, isForceChangeLayer);
        GetOrAddList(owner, path).Add(instance);
        if (deleteDelay > 0)
            Scheduler.AddTask(0, () => RemoveEffect(owner, path, instance), ToFrames(deleteDelay));
        else
            notAutoDeleteEffects.Add(instance);
        return instance.Transform;
    }

    /// <summary>Lives as long as its particles do.</summary>
    public Transform CreateAutoDeleteEffect(string path, FieldElement owner, Transform parent, ClipWrap wrapMode, out float lifeTime)
    {
        if (!deleteDelayCaches.TryGetValue(path, out lifeTime))
        {
            var sample = FXPool.GetInstance(path, wrapMode, parent, true);
            deleteDelayCaches[path] = lifeTime = FxPoolObject.GetLifeTime(sample);
            FXPool.ReleaseInstance(sample);
        }
        return CreateEffect(path, owner, parent, lifeTime, wrapMode);
    }

    public int GetStackCount(FieldElement owner, string path) => FindList(owner, path)?.Count ?? 0;

    /// <summary>The oldest one.</summary>
    public SceneObject? GetFirstInEffectStack(FieldElement owner, string path) => FindList(owner, path) is [var first, ..] ? first : null;

    /// <param name="target">Null for the oldest one.</param>
    public void RemoveEffect(FieldElement owner, string path, SceneObject? target = null)
    {
        target ??= GetFirstInEffectStack(owner, path);
        if (target == null)
            return;
        FindList(owner, path)?.Remove(target);
        notAutoDeleteEffects.Remove(target);
        FXPool.ReleaseInstance(target);
    }

    /// <summary>Those that would stay. The others end in their own time.</summary>
    public void RemoveEffects(FieldElement owner)
    {
        if (!effectStack.Remove(owner, out var paths))
            return;
        foreach (var effect in paths.Values.SelectMany(static effects => effects))
        {
            if (notAutoDeleteEffects.Remove(effect))
                FXPool.ReleaseInstance(effect);
        }
    }

    /// <summary>Stays on the field when its owner goes.</summary>
    public Transform CreateDestroyEvent(string path, FieldElement owner, Transform parent, float deleteDelay)
    {
        var effect = CreateEffect(path, owner, parent, deleteDelay, ClipWrap.Once);
        Place(effect, owner.Position, owner is Unit unit ? unit.FixedAltitude : FixedPoint.ZERO);
        Leave(effect);
        return effect;
    }

    protected static int ToFrames(float seconds) => (int)(seconds * Scheduler.FIXED_FPS);

    protected static float ToSeconds(int frames) => frames * Scheduler.INVERSE_FIXED_FPS;

    protected static void Place(Transform effect, VectorFixedPoint2 position, FixedPoint height) =>
        Place(effect, position.ToVector3dAppendY(height));

    protected static void Place(Transform effect, VectorFixedPoint3 position)
    {
        if (FieldComponent is { } field)
            effect.Position = field.GetWorldPositionFromFixedPointPosition(position);
    }

    /// <summary>The effect stays where it is, whatever becomes of what it was made for.</summary>
    protected static void Leave(Transform effect)
    {
        if (FieldComponent is { } field)
            effect.SetParent(field.TransCache);
    }

    /// <summary>Away from a place on the ground.</summary>
    protected static void LookAwayFrom(Transform effect, VectorFixedPoint2 position)
    {
        var place = effect.Position;
        effect.LookAt(place + place - FieldComponent!.GetHalfWorldPositionFromFixedPointPosition(position) with { Y = place.Y });
    }

    protected static void LookAt(Transform effect, VectorFixedPoint2 position) =>
        effect.LookAt(FieldComponent!.GetHalfWorldPositionFromFixedPointPosition(position) with { Y = effect.Position.Y });

    /// <summary>Lets an effect fly with a projectile. It goes when that lands.</summary>
    protected void Follow(Transform effect, IShell shell, Vector3 offset, bool isTurning)
    {
        Leave(effect);
        var follower = effect.SceneObject.GetOrAddComponent<PositionComponent>();
        follower.IsRotateToDirection = isTurning;
        follower.Initialize(FieldComponent!, (IPositioned)shell, offset);
    }

    private List<SceneObject>? FindList(FieldElement owner, string path) => effectStack.GetValueOrDefault(owner)?.GetValueOrDefault(path);

    private List<SceneObject> GetOrAddList(FieldElement owner, string path)
    {
        if (!effectStack.TryGetValue(owner, out var paths))
            effectStack[owner] = paths = [];
        if (!paths.TryGetValue(path, out var effects))
            paths[path] = effects = [];
        return effects;
    }
}
