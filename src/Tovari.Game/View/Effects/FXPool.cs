using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A pool of effects, which are identified by the path of their template. Callers must release effects after use, and never destroy them.
/// </summary>
public static class FXPool
{
    private static Pool Current => World.Current.State<Pool>();

    /// <param name="wrapMode">How the clips are repeated. <c>Loop</c> also repeats the particles.</param>
    /// <param name="isForceChangeSortingLayer">Whether to draw the effect in front of all buildings and units, except for the parts whose layer is
    /// set by an <see cref="EffectLayerComponent"/>; false to keep the layers of the template.</param>
    public static SceneObject GetInstance(string path, ClipWrap wrapMode, Transform? parent, bool isForceChangeSortingLayer) =>
        Current.Get(path, wrapMode, VKLayers.FX_LAYER, parent, isForceChangeSortingLayer);

    public static SceneObject GetInstance(string path, Transform? parent) => GetInstance(path, ClipWrap.Default, parent, true);

    public static SceneObject GetInstanceUI(string path, ClipWrap wrapMode, Transform? parent, bool isForceChangeSortingLayer) =>
        Current.Get(path, wrapMode, VKLayers.NGUI_LAYER, parent, isForceChangeSortingLayer);

    /// <summary>Fills the pool until it contains <paramref name="poolCount"/> unused effects with that path.</summary>
    public static void PreLoad(string path, int poolCount)
    {
        if (poolCount > 0)
            Current.PreLoad(path, poolCount);
    }

    /// <summary>
    /// Returns a number that is different each time an effect is taken from the pool. Callers can store the number to check later whether they still
    /// use the effect, or whether it was released and reused. Returns 0 for effects that aren't in use or are never pooled.
    /// </summary>
    public static int GetUsageId(SceneObject instance) => Current.GetUsageId(instance);

    /// <summary>
    /// Returns an effect to the pool, or destroys it if its template isn't pooled. Ignores other objects, and effects that were released before.
    /// </summary>
    public static void ReleaseInstance(SceneObject? instance)
    {
        if (instance.Exists())
            Current.Release(instance!);
        else
            LogService.LogWarning("Can't release an effect that was already destroyed");
    }

    /// <summary>Destroys an object. Effects of the field that are attached to it return to the pool instead.</summary>
    public static void ReleaseAndDestroy(SceneObject root)
    {
        foreach (var transform in root.GetComponentsInChildren<Transform>(includeInactive: true))
        {
            if (transform.SceneObject.Layer == VKLayers.FX_LAYER)
                Current.Release(transform.SceneObject);
        }
        Scene.Destroy(root);
    }

    /// <summary>Returns all effects to the pool for reuse.</summary>
    public static void ReleaseAll() => Current.ReleaseAll();

    /// <summary>Destroys all effects of the pool, including those in use.</summary>
    public static void Destroy() => Current.Clear();

    private class Pool
    {
        private readonly Dictionary<string, Stack<FxPoolObject>> pool = [];

        /// <summary>The effects in use, which callers must release. The key is the root object of the effect.</summary>
        private readonly Dictionary<SceneObject, (FxPoolObject Effect, int UsageId)> releaseDictionary = [];

        private SceneObject? root;
        private int lastUsageId;

        private Transform Root
        {
            get
            {
                if (!root.Exists())
                {
                    // Has a panel because the pool also contains effects of the UI.
                    root = new SceneObject("FXPool");
                    root.AddComponent<Panel>();
                }
                return root!.Transform;
            }
        }

        public SceneObject Get(string path, ClipWrap wrapMode, int layer, Transform? parent, bool isForceChangeSortingLayer)
        {
            if (string.IsNullOrEmpty(path))
                throw new ArgumentException("path が空です。");
            var effect = Find(path) ?? new FxPoolObject(path, parent);
            if (effect.IsNeverPooled)
                return effect.Instance;
            releaseDictionary[effect.Instance] = (effect, ++lastUsageId);
            effect.Start(wrapMode, layer, parent, isForceChangeSortingLayer);
            return effect.Instance;
        }

        public int GetUsageId(SceneObject instance) => releaseDictionary.GetValueOrDefault(instance).UsageId;

        public void PreLoad(string path, int poolCount)
        {
            if (Resources2.LoadPrefab(path, allowNull: true) == null)
            {
                LogService.LogWarning($"Exception when preloading {path} : there is no template with this path");
                return;
            }
            var ready = GetStack(path);
            while (ready.Count < poolCount)
            {
                var effect = new FxPoolObject(path, Root);
                if (effect.IsNeverPooled)
                {
                    Scene.Destroy(effect.Instance);
                    pool.Remove(path);
                    return;
                }
                effect.Instance.SetActive(false);
                ready.Push(effect);
            }
        }

        public void Release(SceneObject instance)
        {
            if (instance.Tag == FxPoolObject.DONT_USE_FX_POOL)
            {
                Scene.Destroy(instance);
                return;
            }
            if (!releaseDictionary.Remove(instance, out var entry))
                return;
            entry.Effect.Stop(Root);
            GetStack(entry.Effect.Path).Push(entry.Effect);
        }

        public void ReleaseAll()
        {
            foreach (var instance in releaseDictionary.Keys.ToArray())
            {
                if (instance.Exists())
                    Release(instance);
            }
            releaseDictionary.Clear();
        }

        public void Clear()
        {
            var usedEffects = releaseDictionary.Values.Select(static entry => entry.Effect);
            foreach (var effect in usedEffects.Concat(pool.Values.SelectMany(static effects => effects)))
            {
                if (effect.Instance.Exists())
                    Scene.Destroy(effect.Instance);
            }
            releaseDictionary.Clear();
            pool.Clear();
        }

        private FxPoolObject? Find(string path)
        {
            while (GetStack(path).TryPop(out var effect))
            {
                if (effect.Instance.Exists())
                    return effect;
            }
            return null;
        }

        private Stack<FxPoolObject> GetStack(string path)
        {
            if (!pool.TryGetValue(path, out var effects))
                pool[path] = effects = new();
            return effects;
        }
    }
}
