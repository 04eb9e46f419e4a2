namespace Tovari;

/// <summary>A value whose timed changes end by themselves.</summary>
public interface IManageableRaiser
{
    void LogicUpdate(int gameTime, bool isInvalid);

    /// <summary>Cancels all changes that can be cancelled.</summary>
    void InvalidBuff();

    void Destroy();
}

/// <summary>
/// Ends the timed changes of all stats of one simulation. Values register with the present manager when they are made;
/// one made without a manager keeps its changes for good.
/// </summary>
public class RaiserManager(Scheduler scheduler)
{
    private readonly List<IManageableRaiser> values = [];
    private bool isDestroyed;

    public static RaiserManager? Instance
    {
        get => SessionState.Current.RaiserManager;
        set => SessionState.Current.RaiserManager = value;
    }

    public int GameTime => scheduler.GameTime;

    public void Add(IManageableRaiser value)
    {
        if (!isDestroyed)
            values.Add(value);
    }

    public void Remove(IManageableRaiser value)
    {
        if (!isDestroyed)
            values.Remove(value);
    }

    public void LogicUpdate()
    {
        // Values added meanwhile wait for the next frame, and those removed shorten the list.
        var count = values.Count;
        for (var i = 0; i < count && i < values.Count; i++)
            values[i].LogicUpdate(scheduler.GameTime, false);
    }

    public void Destroy()
    {
        isDestroyed = true;
        foreach (var value in values)
            value.Destroy();
        values.Clear();
    }
}
