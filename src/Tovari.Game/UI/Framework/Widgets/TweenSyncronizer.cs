using Tovari.Engine;

namespace Tovari;

/// <summary>Groups of tweens that run in sync, even if they were started at different times. Tweens with NoSync run independently.</summary>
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

    /// <summary>Starts the tween, unless it is already running.</summary>
    void PlaySync();

    /// <summary>Stops the tween and shows its initial state.</summary>
    void Stop();
}

/// <summary>
/// Keeps all running tweens of a group in sync with the first one. When the first tween stops, the next one continues from the same position.
/// </summary>
public static class TweenSyncronizer
{
    private static Dictionary<TweenSyncronizeGroup, Tween> Leaders => World.Current.State<Registry>().Leaders;

    public static void Remove<T>(T tween) where T : Tween, ISyncronizableTween
    {
        if (Leaders.GetValueOrDefault(tween.SyncGroup) == tween)
            Leaders.Remove(tween.SyncGroup);
    }

    /// <summary>Returns the tween that the given one must follow. This can be the given tween itself.</summary>
    public static Tween GetLeader<T>(T tween) where T : Tween, ISyncronizableTween
    {
        if (!tween.UseSync || !tween.IsEnabledInScene)
            return tween;
        if (Leaders.TryGetValue(tween.SyncGroup, out var leader) && leader.IsEnabledInScene)
            return leader;
        return Leaders[tween.SyncGroup] = tween;
    }

    private class Registry
    {
        public Dictionary<TweenSyncronizeGroup, Tween> Leaders { get; } = [];
    }
}

public class AlphaTweenSyncComponent : TweenAlpha, ISyncronizableTween
{
    public TweenSyncronizeGroup SyncGroup { get; set; }

    public void PlaySync()
    {
        if (!IsEnabledInScene)
            PlayForward();
    }

    public void Stop()
    {
        Enabled = false;
        SetFactor(0);
    }

    /// <summary>Applies the progress of the group's first tween, without easing, so that all tweens of the group look the same.</summary>
    protected override void Apply(float easedFactor)
    {
        CopyProgress(TweenSyncronizer.GetLeader(this));
        base.Apply(Factor);
    }

    protected override void OnDestroy() => TweenSyncronizer.Remove(this);
}

public class ColorTweenSyncComponent : TweenColor, ISyncronizableTween
{
    public TweenSyncronizeGroup SyncGroup { get; set; }

    public void PlaySync()
    {
        if (!IsEnabledInScene)
            PlayForward();
    }

    public void Stop()
    {
        Enabled = false;
        SetFactor(0);
    }

    protected override void Apply(float easedFactor)
    {
        CopyProgress(TweenSyncronizer.GetLeader(this));
        base.Apply(Factor);
    }

    protected override void OnDestroy() => TweenSyncronizer.Remove(this);
}
