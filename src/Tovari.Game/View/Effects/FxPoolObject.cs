using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>An effect of the pool, with the components that <see cref="Start"/> and <see cref="Stop"/> need.</summary>
internal sealed class FxPoolObject
{
    /// <summary>The tag of templates that aren't pooled. Each use of such an effect creates a new object.</summary>
    public const string DONT_USE_FX_POOL = "DontUseFXPool";

    private readonly List<ParticleEmitter> emitters;
    private readonly List<Renderer> renderers;
    private readonly List<EffectLayerComponent> layers;
    private readonly List<ClipPlayer> clips;
    private readonly List<Animator> animators;
    private readonly Quaternion rotation;
    private bool isReused;

    /// <summary>Creates the effect from its template. If the template is missing, logs a warning and uses an empty object.</summary>
    public FxPoolObject(string path, Transform? parent)
    {
        Path = path;
        Instance = Create(path, parent);
        rotation = Instance.Transform.LocalRotation;
        emitters = Instance.GetComponentsInChildren<ParticleEmitter>(includeInactive: true);
        renderers = Instance.GetComponentsInChildren<Renderer>(includeInactive: true);
        layers = Instance.GetComponentsInChildren<EffectLayerComponent>(includeInactive: true);
        clips = Instance.GetComponentsInChildren<ClipPlayer>(includeInactive: true);
        animators = Instance.GetComponentsInChildren<Animator>(includeInactive: true);
    }

    public SceneObject Instance { get; }

    public string Path { get; }

    public bool IsNeverPooled => Instance.Tag == DONT_USE_FX_POOL;

    /// <summary>
    /// Returns the time until the last particle has ended, in seconds; 0 for an effect without particles, which doesn't end automatically.
    /// </summary>
    public static float GetLifeTime(SceneObject instance)
    {
        var emitters = instance.GetComponentsInChildren<ParticleEmitter>();
        return emitters.Count == 0 ? 0 : emitters.Max(static emitter => emitter.StartDelay + emitter.Duration + emitter.Life.Max);
    }

    public void Start(ClipWrap wrapMode, int layer, Transform? parent, bool isForceChangeSortingLayer)
    {
        Attach(parent);
        Instance.SetLayerRecursively(layer);
        if (isForceChangeSortingLayer)
            SetSortingLayers();
        foreach (var clip in clips)
            clip.Wrap = wrapMode;
        // The time of animators continues while a battle is paused, so the animators of new effects must be stopped here.
        var isStopped = TouchSystem.FieldComponent?.GameLogicComponent.LogicSpeed == FixedPoint.ZERO;
        foreach (var animator in animators)
            animator.Speed = isStopped ? 0 : 1;
        foreach (var emitter in emitters)
            (emitter.Loop, emitter.UsesSubEmitters) = (wrapMode == ClipWrap.Loop, true);
        Instance.SetActive(true);
        isReused = true;
        // Animations can start particles themselves.
        if (animators.Count > 0)
            return;
        foreach (var emitter in emitters)
        {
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
        Instance.Transform.SetParent(poolRoot);
    }

    private static SceneObject Create(string path, Transform? parent)
    {
        if (Resources2.LoadPrefab(path, allowNull: true) is { } template)
            return parent == null ? Resources2.Instantiate2(template) : Resources2.Instantiate2(template, parent);
        LogService.LogWarning("There is no template for the effect " + path);
        return new SceneObject(path, parent);
    }

    private void Attach(Transform? parent)
    {
        var transform = Instance.Transform;
        if (parent != null && transform.Parent != parent)
        {
            transform.SetParent(parent, Parenting.KeepLocalTransform);
            (transform.LocalPosition, transform.LocalScale) = (Vector3.Zero, Vector3.One);
        }
        // Removes the rotation from the previous use.
        if (isReused)
            transform.LocalRotation = rotation;
    }

    private void SetSortingLayers()
    {
        foreach (var renderer in renderers)
            renderer.SortingLayer = VKSortingLayers.EFFECT;
        foreach (var layer in layers)
            layer.InitializeSortingLayerId();
    }
}
