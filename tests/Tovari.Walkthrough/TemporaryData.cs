using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// A fresh data folder, so that a walk starts like a new player and leaves the saves and downloads of whoever runs it alone.
/// A folder that was chosen in the environment is kept.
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
        Environment.SetEnvironmentVariable("XDG_CACHE_HOME", folder.FullName);
    }

    /// <summary>Else a walk goes on from what the last one has left.</summary>
    public bool IsTemporary => folder != null;

    /// <summary>The next walk starts like a new player, too.</summary>
    public void Clear()
    {
        // The program takes its folders as made.
        foreach (var file in folder?.EnumerateFiles("*", SearchOption.AllDirectories) ?? [])
        {
            if (file.Name != Storage.ClaimName)
                file.Delete();
        }
    }

    public void Dispose()
    {
        try
        {
            folder?.Delete(recursive: true);
        }
        catch (IOException) when (OperatingSystem.IsWindows())
        {
            // The claim on the folder is open until the process has ended, and Windows keeps what is open.
        }
    }
}
