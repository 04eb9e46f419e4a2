namespace Tovari;

/// <summary>Sets TimeService to a fixed time until this object is disposed of. Only for tests of the collection "Shared state".</summary>
public sealed class TestClock : TimeService.IClock, IDisposable
{
    private DateTime utcNow;

    public TestClock(DateTime utcNow)
    {
        UtcNow = utcNow;
        TimeService.Clock = this;
    }

    public DateTime UtcNow
    {
        get => utcNow;
        set => TimeService.CommandTime = utcNow = value;
    }

    public void Dispose()
    {
        TimeService.Clock = null;
        TimeService.CommandTime = DateTime.UtcNow;
    }
}
