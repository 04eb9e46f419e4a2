namespace Tovari;

/// <summary>Changes the time zone of the process until this object is disposed of. Only for tests of the collection "Clock".</summary>
public sealed class TestZone : IDisposable
{
    private readonly string? former = Environment.GetEnvironmentVariable("TZ");

    public TestZone(string name) => Set(name);

    public void Dispose() => Set(former);

    private static void Set(string? name)
    {
        Environment.SetEnvironmentVariable("TZ", name);
        TimeZoneInfo.ClearCachedData();
    }
}
