using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// An empty data folder, so that a walk starts as a new player and doesn't touch the user's saves and downloads. If the environment names a data
/// folder, that is used instead and not deleted.
/// </summary>
internal sealed class TemporaryData : IDisposable
{
    private readonly DirectoryInfo? folder;

    public TemporaryData()
    {
        if (!string.IsNullOrEmpty(Environment.GetEnvironmentVariable(Storage.DataFolderVariable)))
            return;
        folder = Directory.CreateTempSubdirectory("tovari-walk");
        Environment.SetEnvironmentVariable(Storage.DataFolderVariable, folder.FullName);
        Environment.SetEnvironmentVariable("XDG_CACHE_HOME", folder.FullName);
    }

    /// <summary>False for a folder from the environment, in which each walk continues with the data of the last one.</summary>
    public bool UsesTemporaryFolder => folder != null;

    /// <summary>Deletes the files of a temporary folder, so that the next walk starts as a new player, too.</summary>
    public void Clear()
    {
        // Keeps the folders, because the program creates them only once.
        foreach (var file in folder?.EnumerateFiles("*", SearchOption.AllDirectories) ?? [])
        {
            if (file.Name != Storage.LockFileName)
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
            // The lock file in the folder is open until the process ends, and Windows doesn't delete open files.
        }
    }
}
