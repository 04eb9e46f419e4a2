using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Hands out effects by the path of their template, and keeps those that have ended for the next time. Who got one gives it back
/// and never destroys it.
/// </summary>
public static class FXPool
{
    /// <summary>Templates with this tag are made anew each time.</summary>
    private const string DONT_USE_FX_POOL = "DontUseFXPool";

    private static Pool Current => World.Current.State<Pool>();

    /// <param name="wrapMode">Loops go on until they are given back.</param>
    /// <param name="isForceChangeSortingLayer">Draws what names no sorting layer of its own before everything on the field.</param>
    public static SceneObject GetInstance(string path, ClipWrap wrapMode, Transform? parent, bool isForceChangeSortingLayer) =>
        Current.Get(path, wrapMode, VKLayers.FX_LAYER, parent, isForceChangeSortingLayer);

    public static SceneObject GetInstance(string path, Transform? parent) => GetInstance(path, ClipWrap.Default, parent, true);

    /// <summary>For effects among the widgets.</summary>
    public static SceneObject GetInstanceUI(string path, ClipWrap wrapMode, Transform? parent, bool isForceChangeSortingLayer) =>
        Current.Get(path, wrapMode, VKLayers.NGUI_LAYER, parent, isForceChangeSortingLayer);

    /// <summary>Sees to it that so many lie ready.</summary>
    public static void PreLoad(string path, int poolCount) => Current.PreLoad(path, poolCount);

    /// <summary>What isn't from here, or was given back before, is left alone.</summary>
    public static void ReleaseInstance(SceneObject? instance)
    {
        if (instance.Exists())
            Current.Release(instance!);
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

    /// <summary>Takes everything back and lets it go.</summary>
    public static void Destroy() => Current.Clear();

    private class Pool
    {
        private readonly Dictionary<string, Stack<FxPoolObject>> idle = [];
        private readonly Dictionary<SceneObject, FxPoolObject> handedOut = [];
        private SceneObject? root;

        private Transform Root => (root.Exists() ? root! : root = new SceneObject("FXPool")).Transform;

        public SceneObject Get(string path, ClipWrap wrapMode, int layer, Transform? parent, bool isForceChangeSortingLayer)
        {
            if (string.IsNullOrEmpty(path))
                throw new ArgumentException("path が空です。");
            var effect = Find(path) ?? new FxPoolObject(path, parent);
            if (effect.Instance.Tag == DONT_USE_FX_POOL)
                return effect.Instance;
            handedOut[effect.Instance] = effect;
            effect.Start(wrapMode, layer, parent, isForceChangeSortingLayer);
            return effect.Instance;
        }

        public void PreLoad(string path, int poolCount)
        {
            var ready = GetStack(path);
            while (ready.Count < poolCount)
            {
                var effect = new FxPoolObject(path, Root);
                if (effect.Instance.Tag == DONT_USE_FX_POOL)
                {
                    Scene.Destroy(effect.Instance);
                    return;
                }
                effect.Instance.SetActive(false);
                ready.Push(effect);
            }
        }

        public void Release(SceneObject instance)
        {
            if (instance.Tag == DONT_USE_FX_POOL)
            {
                Scene.Destroy(instance);
                return;
            }
            if (!handedOut.Remove(instance, out var effect))
                return;
            effect.Stop(Root);
            GetStack(effect.Path).Push(effect);
        }

        public void Clear()
        {
            foreach (var effect in handedOut.Values.Concat(idle.Values.SelectMany(static effects => effects)))
            {
                if (effect.Instance.Exists())
                    Scene.Destroy(effect.Instance);
            }
            handedOut.Clear();
            idle.Clear();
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
            if (!idle.TryGetValue(path, out var effects))
                idle[path] = effects = new();
            return effects;
        }
    }
}
