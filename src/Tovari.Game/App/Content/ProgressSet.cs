namespace Tovari;

/// <summary>How much of an amount is done.</summary>
public class ProgressSet
{
    protected int totalAmount;
    protected int totalProcessed;

    public virtual int AmountProcessed => totalProcessed;

    public int TotalAmount => totalAmount;

    /// <summary>Nothing to do is done.</summary>
    public float Progress => totalAmount == 0 ? 1 : (float)AmountProcessed / totalAmount;

    public int RemainingAmount => totalAmount - AmountProcessed;

    public void AddToProcess(int size) => totalAmount += size;

    public void MarkProcessed(int size) => totalProcessed += size;

    public void UndoProgress(int size) => totalProcessed -= size;
}

/// <summary>
/// Items that don't tell how far they are: the share of each grows with the root of the time since its start, fast at first
/// and then ever slower.
/// </summary>
/// <param name="duration">The root of the milliseconds after which an item counts in full.</param>
public class ProgressSetEstimate(int duration) : ProgressSet
{
    private readonly Dictionary<string, (DateTime Start, int Size)> currentItems = [];

    public override int AmountProcessed => totalProcessed + currentItems.Values.Sum(item => Estimate(item.Start, item.Size));

    /// <param name="overwrite">Begins anew what has begun already.</param>
    public void AddLoadStart(string key, DateTime start, int size, bool overwrite)
    {
        if (overwrite || !currentItems.ContainsKey(key))
            currentItems[key] = (start, size);
    }

    public void MarkProcessed(string key)
    {
        if (currentItems.Remove(key, out var item))
            totalProcessed += item.Size;
    }

    internal int Estimate(DateTime start, int size)
    {
        var elapsed = (int)(TimeService.UtcNow - start).TotalMilliseconds;
        return Math.Clamp(MathUtils.Sqrt(elapsed) * (size / duration), 0, size);
    }
}
