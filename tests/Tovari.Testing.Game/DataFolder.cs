namespace Tovari;

/// <summary>Creates a temporary data folder for a test run, so that tests don't use the files and downloads of a real player.</summary>
public static class DataFolder
{
    public static void Create()
    {
        var folder = Directory.CreateTempSubdirectory("tovari-tests").FullName;
        Environment.SetEnvironmentVariable(Storage.DataFolderVariable, folder);
        Environment.SetEnvironmentVariable("XDG_CACHE_HOME", folder);
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (IOException) when (OperatingSystem.IsWindows())
            {
                // The lock file in the folder stays open until the process ends, and Windows can't delete open files.
            }
        };
    }
}
