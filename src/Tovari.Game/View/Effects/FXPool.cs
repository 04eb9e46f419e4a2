using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Hands out effects by the path of their template, and keeps those that have ended for the next time. Who got one gives it back
/// and never destroys it.
/// </summary>
public static class FXPool
{
    private static Pool Current => World.Current.State<Pool>();

    /// <param name="wrapMode">Loops go on until they are given back.</param>
    /// <param name="isForceChangeSortingLayer">Draws the effect before everything on the field, but for the parts that its <see cref="EffectLayerComponent"/> orders.</param>
    public static SceneObject GetInstance(string path, ClipWrap wrapMode, Transform? parent, bool isForceChangeSortingLayer) =>
        Current.Get(path, wrapMode, VKLayers.FX_LAYER, parent, isForceChangeSortingLayer);

    public static SceneObject GetInstance(string path, Transform? parent) => GetInstance(path, ClipWrap.Default, parent, true);

    /// <summary>For effects among the widgets.</summary>
    public static SceneObject GetInstanceUI(string path, ClipWrap wrapMode, Transform? parent, bool isForceChangeSortingLayer) =>
        Current.Get(path, wrapMode, VKLayers.NGUI_LAYER, parent, isForceChangeSortingLayer);

    /// <summary>Sees to it that so many lie ready.</summary>
    public static void PreLoad(string path, int poolCount)
    {
        if (poolCount > 0)
            Current.PreLoad(path, poolCount);
    }

    /// <summary>
    /// A number that changes with each hand-out; 0 for what isn't handed out. Who comes back to an effect later knows by it
    /// whether it is still his.
    /// </summary>
    public static int GetHandOut(SceneObject instance) => Current.GetHandOut(instance);

    /// <summary>What isn't from here, or was given back before, is left alone.</summary>
    public static void ReleaseInstance(SceneObject? instance)
    {
        if (instance.Exists())
            Current.Release(instance!);
        else
            LogService.LogWarning("An effect was given back that is gone");
    }

    /// <summary>Saves the effects on an object before it goes.</summary>
    public static void ReleaseAndDestroy(SceneObject root)
    {
        foreach (var transform in root.GetComponentsInChildren<Transform>(includeInactive: true))
        {
            if (transform.SceneObject.Layer == VKLayers.FX_LAYER)
                Current.Release(transform.SceneObject);
        }
        Scene.Destroy(root);
    }

    /// <summary>Takes everything back, for the next time.</summary>
    public static void ReleaseAll() => Current.ReleaseAll();

    /// <summary>Takes everything back and lets it go.</summary>
    public static void Destroy() => Current.Clear();

    private class Pool
    {
        private readonly Dictionary<string, Stack<FxPoolObject>> pool = [];
        private readonly Dictionary<SceneObject, (FxPoolObject Effect, int HandOut)> releaseDictionary = [];
        private SceneObject? root;
        private int handOuts;

        private Transform Root
        {
            get
            {
                if (!root.Exists())
                {
                    // Effects for the interface rest here too, and widgets want a panel above them.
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
            releaseDictionary[effect.Instance] = (effect, ++handOuts);
            effect.Start(wrapMode, layer, parent, isForceChangeSortingLayer);
            return effect.Instance;
        }

        public int GetHandOut(SceneObject instance) => releaseDictionary.GetValueOrDefault(instance).HandOut;

        public void PreLoad(string path, int poolCount)
        {
            if (Resources2.LoadPrefab(path, allowNull: true) == null)
            {
                LogService.LogWarning($"Exception when preloading {path} : there is no such effect");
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
            if (!releaseDictionary.Remove(instance, out var known))
                return;
            known.Effect.Stop(Root);
            GetStack(known.Effect.Path).Push(known.Effect);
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
            var handedOut = releaseDictionary.Values.Select(static known => known.Effect);
            foreach (var effect in handedOut.Concat(pool.Values.SelectMany(static effects => effects)))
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
