namespace Tovari;

[WireType]
public abstract class NewsReward(object? reward)
{
    private object? reward = reward;

    public abstract string TypeIdString { get; }

    /// <summary>-1 when the reward is no card.</summary>
    public abstract long CardId { get; }

    public abstract int Count { get; }

    public abstract ItemSet CreateItemSet();

    /// <summary>What the reward holds. A record in a field without a type arrives as a JSON tree, so it is read on first use.</summary>
    protected T Get<T>() where T : class
    {
        if (!SerializeUtils.TryCleanup<T>(reward, out var value) || value == null)
            throw new InvalidCastException($"The reward is no {typeof(T).Name}");
        reward = value;
        return value;
    }
}
