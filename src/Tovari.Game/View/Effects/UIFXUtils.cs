using Tovari.Engine;

namespace Tovari;

/// <summary>Creates effects of the UI, which can end automatically after a given time.</summary>
public static class UIFXUtils
{
    /// <param name="deleteTime">Seconds until the effect is destroyed; 0 to keep it.</param>
    public static SceneObject CreateFX(string path, float deleteTime)
    {
        var effect = Create(path, GameEnvironment.GetUITarget()!);
        effect.Name = effect.Name.Replace("(Clone)", "");
        if (deleteTime > 0)
            SetDeleteTimer(effect, deleteTime, useFxPool: false);
        return effect;
    }

    /// <summary>Ends the effect after <paramref name="deleteTime"/> seconds. Replaces the time of an earlier call.</summary>
    /// <param name="useFxPool">True to return the object to the pool, false to destroy it.</param>
    public static void SetDeleteTimer(SceneObject? effect, float deleteTime, bool useFxPool)
    {
        if (!effect.Exists())
            return;
        var timer = effect.GetOrAddComponent<VKUITimerComponent>();
        timer.Clear();
        if (deleteTime <= 0)
        {
            Release(effect, useFxPool);
            return;
        }
        timer.Delay = deleteTime;
        timer.TimeoutEvent += it =>
        {
            it.Clear();
            Release(it.SceneObject, useFxPool);
        };
        timer.Activate();
    }

    /// <summary>Plays a particle effect once, for the duration of its emitter.</summary>
    public static void CreateParticleOnce(string path, SceneObject parent)
    {
        var effect = Create(path, parent);
        SetDeleteTimer(effect, effect.GetComponent<ParticleEmitter>()!.Duration, useFxPool: false);
    }

    /// <summary>Creates a hidden effect, which <see cref="ShowFX"/> shows later.</summary>
    public static SceneObject CreateInactiveFX(string path)
    {
        var effect = Create(path, GameEnvironment.GetUITarget()!);
        effect.SetActive(false);
        return effect;
    }

    /// <param name="deleteTime">Seconds until the effect is destroyed; 0 to keep it.</param>
    public static void ShowFX(SceneObject effect, float deleteTime)
    {
        effect.SetActive(true);
        if (deleteTime > 0)
            SetDeleteTimer(effect, deleteTime, useFxPool: false);
    }

    private static SceneObject Create(string path, SceneObject parent)
    {
        var effect = Resources2.LoadAndInstantiatePrefab(path, parent.Transform);
        effect.SetLayerRecursively(parent.Layer);
        return effect;
    }

    private static void Release(SceneObject effect, bool useFxPool)
    {
        if (useFxPool)
            FXPool.ReleaseInstance(effect);
        else
            Scene.Destroy(effect);
    }
}
