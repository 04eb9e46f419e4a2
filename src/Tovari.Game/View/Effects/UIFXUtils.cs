using Tovari.Engine;

namespace Tovari;

/// <summary>Effects of the interface that end by themselves.</summary>
public static class UIFXUtils
{
    public static SceneObject CreateFX(string path, float deleteTime)
    {
        var effect = Create(path, GameEnvironment.GetUITarget()!);
        effect.Name = effect.Name.Replace("(Clone)", "");
        if (deleteTime > 0)
            SetDeleteTimer(effect, deleteTime, useFxPool: false);
        return effect;
    }

    /// <summary>Ends the effect after so many seconds. A later call replaces an earlier one.</summary>
    /// <param name="useFxPool">Keeps the object for the next effect of its kind.</param>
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

    /// <summary>Plays particles for as long as their emitter has them.</summary>
    public static void CreateParticleOnce(string path, SceneObject parent)
    {
        var effect = Create(path, parent);
        SetDeleteTimer(effect, effect.GetComponent<ParticleEmitter>()!.Duration, useFxPool: false);
    }

    /// <summary>For <see cref="ShowFX"/> later.</summary>
    public static SceneObject CreateInactiveFX(string path)
    {
        var effect = Create(path, GameEnvironment.GetUITarget()!);
        effect.SetActive(false);
        return effect;
    }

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
