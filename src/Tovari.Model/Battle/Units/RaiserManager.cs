using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>A value with timed changes, which <see cref="RaiserManager"/> ends.</summary>
public interface IManageableRaiser
{
    /// <summary>Whether updates can be skipped until the next <see cref="RaiserManager.ResumeUpdates"/>.</summary>
    bool IsIdle { get; }

    void LogicUpdate(int gameTime, bool isInvalid);

    /// <summary>Cancels all changes that can be cancelled.</summary>
    void InvalidBuff();

    void Destroy();
}

/// <summary>
/// Ends the timed changes of stats, which register with the current manager when they are created. Only battles call <see cref="LogicUpdate"/>, so
/// changes in the home base never expire.
/// </summary>
public class RaiserManager(Scheduler scheduler)
{
    private readonly List<IManageableRaiser> values = [];

    /// <summary>Whether the value with the same index needs updates.</summary>
    private readonly List<bool> needsUpdate = [];

    private bool isDestroyed;

    public static RaiserManager? Instance
    {
        get => SessionState.Current.RaiserManager;
        set => SessionState.Current.RaiserManager = value;
    }

    public int GameTime => scheduler.GameTime;

    public void Add(IManageableRaiser value)
    {
        if (isDestroyed)
            return;
        values.Add(value);
        needsUpdate.Add(false);
    }

    public void Remove(IManageableRaiser value)
    {
        if (isDestroyed || Find(value) is not (>= 0 and var index))
            return;
        values.RemoveAt(index);
        needsUpdate.RemoveAt(index);
    }

    /// <summary>Updates the value from now on, until it is idle again.</summary>
    public void ResumeUpdates(IManageableRaiser value)
    {
        if (Find(value) is >= 0 and var index)
            needsUpdate[index] = true;
    }

    public void LogicUpdate()
    {
        // The length before the updates, which can add and remove values.
        var count = values.Count;
        for (var i = 0; i < Math.Min(count, values.Count); i++)
        {
            var next = CollectionsMarshal.AsSpan(needsUpdate)[i..Math.Min(count, values.Count)].IndexOf(true);
            if (next < 0)
                return;
            i += next;
            var value = values[i];
            value.LogicUpdate(scheduler.GameTime, false);
            // If the update has removed values, this one may have moved in the list. It is then updated again in the next frame.
            if (i < values.Count && values[i] == value)
                needsUpdate[i] = !value.IsIdle;
        }
    }

    public void Destroy()
    {
        isDestroyed = true;
        foreach (var value in values)
            value.Destroy();
        values.Clear();
        needsUpdate.Clear();
    }

    private int Find(IManageableRaiser value)
    {
        var all = CollectionsMarshal.AsSpan(values);
        for (var i = 0; i < all.Length; i++)
        {
            if (ReferenceEquals(all[i], value))
                return i;
        }
        return -1;
    }
}
