namespace Tovari;

/// <summary>Gives each test run a folder of its own for the player's files.</summary>
internal static class DataFolder
{
    public static void Create()
    {
        var folder = Directory.CreateTempSubdirectory("tovari-tests").FullName;
        // Elsewhere the game tells the model.
        FileUtils.DataFolder = () => folder;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(folder, recursive: true);
    }
}
