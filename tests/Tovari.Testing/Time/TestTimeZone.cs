namespace Tovari;

/// <summary>
/// Changes the time zone of the process until this object is disposed of. Has no effect on Windows. Only for tests of the collection "Shared state".
/// </summary>
public sealed class TestTimeZone : IDisposable
{
    private readonly string? previousZone = Environment.GetEnvironmentVariable("TZ");

    public TestTimeZone(string name) => Set(name);

    public void Dispose() => Set(previousZone);

    private static void Set(string? name)
    {
        Environment.SetEnvironmentVariable("TZ", name);
        TimeZoneInfo.ClearCachedData();
    }
}
