using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// A fresh data folder, so that a walk starts like a new player and leaves the saves and downloads of whoever runs it alone.
/// A folder that was chosen in the environment is kept.
/// </summary>
internal sealed class TemporaryData : IDisposable
{
    private readonly string? folder;

    public TemporaryData()
    {
        if (!string.IsNullOrEmpty(Environment.GetEnvironmentVariable(Storage.DataVariable)))
            return;
        folder = Directory.CreateTempSubdirectory("tovari-walk").FullName;
        Environment.SetEnvironmentVariable(Storage.DataVariable, folder);
        Environment.SetEnvironmentVariable("XDG_CACHE_HOME", folder);
    }

    public void Dispose()
    {
        if (folder != null)
            Directory.Delete(folder, recursive: true);
    }
}
