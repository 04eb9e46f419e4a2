using Tovari.Engine;

namespace Tovari;

/// <summary>Groups of looping tweens that run in sync, even if they were started at different times.</summary>
public enum TweenSyncronizeGroup : byte
{
    NoSync,
    SkillGauges,
    BatchButtons,
}

public interface ISyncronizableTween
{
    TweenSyncronizeGroup SyncGroup { get; }

    bool UseSync => SyncGroup != TweenSyncronizeGroup.NoSync;

    /// <summary>Whether the tween is currently changing its object.</summary>
    bool IsRunning { get; }

    float Factor { get; }

    /// <summary>Starts the tween, unless it is already running.</summary>
    void PlaySync();

    /// <summary>Stops the tween and shows its start.</summary>
    void Stop();
}

/// <summary>Makes all running tweens of a group use the factor of the first one.</summary>
public static class TweenSyncronizer
{
    private static Dictionary<TweenSyncronizeGroup, ISyncronizableTween> Leaders => World.Current.State<Registry>().Leaders;

    public static void Remove(ISyncronizableTween tween)
    {
        if (Leaders.GetValueOrDefault(tween.SyncGroup) == tween)
            Leaders.Remove(tween.SyncGroup);
    }

    public static float GetFactorSyncronized(ISyncronizableTween tween)
    {
        if (!tween.UseSync || !tween.IsRunning)
            return tween.Factor;
        if (Leaders.TryGetValue(tween.SyncGroup, out var leader) && leader.IsRunning)
            return leader.Factor;
        Leaders[tween.SyncGroup] = tween;
        return tween.Factor;
    }

    private class Registry
    {
        public Dictionary<TweenSyncronizeGroup, ISyncronizableTween> Leaders { get; } = [];
    }
}

public class AlphaTweenSyncComponent : TweenAlpha, ISyncronizableTween
{
    public TweenSyncronizeGroup SyncGroup { get; set; }

    public void PlaySync()
    {
        if (!IsRunning)
            PlayForward();
    }

    public void Stop()
    {
        Enabled = false;
        base.Apply(0);
    }

    /// <summary>Ignores the easing, so that all tweens of a group have the same value.</summary>
    protected override void Apply(float value) => base.Apply(TweenSyncronizer.GetFactorSyncronized(this));

    protected override void OnDestroy() => TweenSyncronizer.Remove(this);
}

public class ColorTweenSyncComponent : TweenColor, ISyncronizableTween
{
    public TweenSyncronizeGroup SyncGroup { get; set; }

    public void PlaySync()
    {
        if (!IsRunning)
            PlayForward();
    }

    public void Stop()
    {
        Enabled = false;
        base.Apply(0);
    }

    protected override void Apply(float value) => base.Apply(TweenSyncronizer.GetFactorSyncronized(this));

    protected override void OnDestroy() => TweenSyncronizer.Remove(this);
}
