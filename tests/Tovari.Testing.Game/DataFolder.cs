namespace Tovari;

/// <summary>Gives each test run a folder of its own, so that no test meets the files and downloads of a real player.</summary>
public static class DataFolder
{
    public static void Create()
    {
        var folder = Directory.CreateTempSubdirectory("tovari-tests").FullName;
        Environment.SetEnvironmentVariable(Storage.DataVariable, folder);
        Environment.SetEnvironmentVariable("XDG_CACHE_HOME", folder);
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (IOException) when (OperatingSystem.IsWindows())
            {
                // The claim on the folder is open until the process has ended, and Windows keeps what is open.
            }
        };
    }
}
