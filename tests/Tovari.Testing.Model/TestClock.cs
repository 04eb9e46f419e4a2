namespace Tovari;

/// <summary>Replaces the Clock and CommandTime of TimeService until this object is disposed of. Only for tests of the collection "Clock".</summary>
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
