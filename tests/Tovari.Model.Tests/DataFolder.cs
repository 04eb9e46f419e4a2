namespace Tovari;

/// <summary>Creates a temporary folder for the files that the tests save.</summary>
internal static class DataFolder
{
    public static void Create()
    {
        var folder = Directory.CreateTempSubdirectory("tovari-tests").FullName;
        // In the game, ModelBinding sets this property.
        FileUtils.DataFolder = () => folder;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(folder, recursive: true);
    }
}
