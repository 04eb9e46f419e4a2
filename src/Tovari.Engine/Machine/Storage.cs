namespace Tovari.Engine;

/// <summary>
/// The folders that the program may write to, on any thread. They exist once they have been asked for; an empty path
/// says that the machine gives no room to write.
/// </summary>
public static class Storage
{
    /// <summary>Set in the environment, it replaces the data folder: for tests, and to play with several saves.</summary>
    public const string DataVariable = "TOVARI_DATA";

    private const string Name = "tovari";

    /// <summary>The file in the data folder that says whose it is.</summary>
    public const string ClaimName = "in use";

    private static FileStream? claim;

    private static readonly Lazy<string> LazyDataFolder = new(() => Prepare(
        Environment.GetEnvironmentVariable(DataVariable) is { Length: > 0 } chosen
            ? Path.GetFullPath(chosen)
            : Path.Combine(UserFolder("XDG_DATA_HOME", ".local/share"), Name)));

    private static readonly Lazy<string> LazyCacheFolder = new(() => Prepare(Path.Combine(UserFolder("XDG_CACHE_HOME", ".cache"), Name)));

    private static readonly Lazy<bool> LazyClaim = new(() => DataFolder.Length == 0 || Claim(DataFolder) != null);

    /// <summary>What must last: one folder for each user of the machine.</summary>
    public static string DataFolder => LazyDataFolder.Value;

    /// <summary>
    /// Keeps the data folder for this process until it ends; false when another one has it. Two games that save into one
    /// folder would destroy each other's files.
    /// </summary>
    public static bool ClaimDataFolder() => LazyClaim.Value;

    /// <summary>What can be made again; the user may empty it between two runs.</summary>
    public static string CacheFolder => LazyCacheFolder.Value;

    /// <summary>Bytes left to this user where <see cref="CacheFolder"/> lies.</summary>
    public static long FreeCacheBytes => CacheFolder.Length == 0 ? 0 : new DriveInfo(CacheFolder).AvailableFreeSpace;

    /// <summary>The open file is the claim. The system lets go of it with the process, however that ends.</summary>
    internal static FileStream? Claim(string folder)
    {
        var file = new FileInfo(Path.Combine(folder, ClaimName));
        try
        {
            // As all are in a save that was copied from a disc.
            if (file is { Exists: true, IsReadOnly: true })
                file.IsReadOnly = false;
            return claim = new FileStream(file.FullName, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }

    /// <summary>The folder named by the variable; one that isn't absolute must be ignored. Other systems than Linux have one for both.</summary>
    internal static string UserFolder(string variable, string usual)
    {
        var chosen = Environment.GetEnvironmentVariable(variable);
        if (Path.IsPathFullyQualified(chosen ?? ""))
            return chosen!;
        return OperatingSystem.IsLinux()
            ? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), usual)
            : Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData);
    }

    /// <summary>Makes the folder for this user alone and proves that files can be written there.</summary>
    internal static string Prepare(string folder)
    {
        try
        {
            if (OperatingSystem.IsWindows())
                Directory.CreateDirectory(folder);
            else
                Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            File.Create(Path.Combine(folder, Path.GetRandomFileName()), 1, FileOptions.DeleteOnClose).Dispose();
            return folder;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            DebugLog.Remark($"{folder} can't be written: {error.Message}");
            return "";
        }
    }
}
