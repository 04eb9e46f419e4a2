using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// A fresh data folder, so that a walk starts like a new player and leaves the saves of whoever runs it alone. A folder
/// that was chosen in the environment is kept.
/// </summary>
internal sealed class TemporaryData : IDisposable
{
    private readonly DirectoryInfo? folder;

    public TemporaryData()
    {
        if (!string.IsNullOrEmpty(Environment.GetEnvironmentVariable(Storage.DataVariable)))
            return;
        folder = Directory.CreateTempSubdirectory("tovari-walk");
        Environment.SetEnvironmentVariable(Storage.DataVariable, folder.FullName);
    }

    /// <summary>The next walk starts like a new player, too.</summary>
    public void Clear()
    {
        foreach (var entry in folder?.EnumerateFileSystemInfos() ?? [])
        {
            if (entry is DirectoryInfo directory)
                directory.Delete(recursive: true);
            else if (entry.Name != Storage.ClaimName)
                entry.Delete();
        }
    }

    public void Dispose() => folder?.Delete(recursive: true);
}
