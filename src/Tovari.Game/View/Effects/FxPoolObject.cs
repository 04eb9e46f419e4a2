using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>One effect of the pool, with what has to be set each time that it is handed out.</summary>
internal sealed class FxPoolObject
{
    private readonly List<ParticleEmitter> emitters;
    private readonly List<Renderer> renderers;
    private readonly List<Animator> animators;

    /// <summary>A missing template is told once, and is an effect that nobody sees.</summary>
    public FxPoolObject(string path, Transform? parent)
    {
        Path = path;
        Instance = Create(path, parent);
        emitters = Instance.GetComponentsInChildren<ParticleEmitter>(includeInactive: true);
        renderers = Instance.GetComponentsInChildren<Renderer>(includeInactive: true);
        animators = Instance.GetComponentsInChildren<Animator>(includeInactive: true);
    }

    public SceneObject Instance { get; }

    public string Path { get; }

    /// <summary>How long all of its particles take; 0 for an effect that doesn't end by itself.</summary>
    public static float GetLifeTime(SceneObject instance)
    {
        var emitters = instance.GetComponentsInChildren<ParticleEmitter>();
        return emitters.Count == 0 ? 0 : emitters.Max(static emitter => emitter.Duration + emitter.Life.Max);
    }

    public void Start(ClipWrap wrapMode, int layer, Transform? parent, bool isForceChangeSortingLayer)
    {
        var transform = Instance.Transform;
        if (parent != null && transform.Parent != parent)
        {
            transform.SetParent(parent, Parenting.KeepLocal);
            (transform.LocalPosition, transform.LocalScale) = (Vector3.Zero, Vector3.One);
        }
        Instance.SetLayerRecursively(layer);
        foreach (var renderer in renderers)
        {
            if (isForceChangeSortingLayer && renderer.SortingLayer == VKSortingLayers.DEFAULT)
                renderer.SortingLayer = VKSortingLayers.EFFECT;
        }
        foreach (var animator in animators)
        {
            // At the battle's own speed, whatever the clock of the pictures does.
            animator.IgnoreTimeScale = true;
            animator.Speed = GameEnvironment.GetGameLogicComponent()?.LogicSpeed.ToFloat() ?? 1;
        }
        Instance.SetActive(true);
        // Animations start their particles themselves.
        if (animators.Count > 0)
            return;
        foreach (var emitter in emitters)
        {
            emitter.Loop = wrapMode == ClipWrap.Loop;
            if (emitter.PlayOnEnable)
                emitter.Play();
        }
    }

    public void Stop(Transform poolRoot)
    {
        foreach (var emitter in emitters)
        {
            emitter.Stop();
            emitter.Clear();
        }
        Instance.SetActive(false);
        Instance.Transform.SetParent(poolRoot, Parenting.KeepLocal);
    }

    private static SceneObject Create(string path, Transform? parent)
    {
        if (Resources2.LoadPrefab(path, allowNull: true) is { } template)
            return parent == null ? Resources2.Instantiate2(template) : Resources2.Instantiate2(template, parent);
        LogService.LogWarning("There is no effect " + path);
        return new SceneObject(path, parent);
    }
}
