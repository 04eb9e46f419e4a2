namespace Tovari.Engine;

/// <summary>
/// The folders in which the program stores files. They are created on first use; the path is empty if the program can't write there. Can be
/// used on any thread.
/// </summary>
public static class Storage
{
    /// <summary>The environment variable that replaces the data folder, for tests and to play with several saves.</summary>
    public const string DataFolderVariable = "TOVARI_DATA";

    private const string Name = "tovari";

    /// <summary>The file in the data folder that a running game keeps locked.</summary>
    public const string LockFileName = "in use";

    /// <summary>Stored so that the garbage collector doesn't close the file, which would end the lock.</summary>
    private static FileStream? lockFile;

    private static readonly Lazy<string> LazyDataFolder = new(() => PrepareFolder(
        Environment.GetEnvironmentVariable(DataFolderVariable) is { Length: > 0 } chosen
            ? Path.GetFullPath(chosen)
            : Path.Combine(GetUserFolder("XDG_DATA_HOME", ".local/share"), Name)));

    private static readonly Lazy<string> LazyCacheFolder = new(() => PrepareFolder(Path.Combine(GetUserFolder("XDG_CACHE_HOME", ".cache"), Name)));

    // Also true if the path is empty: the program can't write there, so there are no files to protect.
    private static readonly Lazy<bool> LazyLockSucceeded = new(() => DataFolder.Length == 0 || LockFolder(DataFolder) != null);

    /// <summary>The folder for permanent data, such as saves. By default, each user of the machine has his own.</summary>
    public static string DataFolder => LazyDataFolder.Value;

    /// <summary>
    /// Locks the data folder until this process ends, because two games that save to the same folder would destroy each other's files.
    /// Returns false if another process has locked it.
    /// </summary>
    public static bool LockDataFolder() => LazyLockSucceeded.Value;

    /// <summary>The folder for files that can be downloaded again.</summary>
    public static string CacheFolder => LazyCacheFolder.Value;

    /// <summary>Free space for this user on the drive with <see cref="CacheFolder"/>, in bytes.</summary>
    public static long AvailableBytesOnCacheDrive => CacheFolder.Length == 0 ? 0 : new DriveInfo(CacheFolder).AvailableFreeSpace;

    /// <summary>
    /// Locks a folder with a file that stays open. The system closes it when the process ends, even after a crash. Returns null on an
    /// <see cref="IOException"/>, for example because another process has locked the folder.
    /// </summary>
    internal static FileStream? LockFolder(string folder)
    {
        var file = new FileInfo(Path.Combine(folder, LockFileName));
        try
        {
            // Files that were copied from a disc can be read-only.
            if (file is { Exists: true, IsReadOnly: true })
                file.IsReadOnly = false;
            return lockFile = new FileStream(file.FullName, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }

    /// <summary>
    /// Returns the folder from the environment variable if that is an absolute path, otherwise the system's usual folder, which is the same for data
    /// and cache on Windows and macOS.
    /// </summary>
    internal static string GetUserFolder(string variable, string defaultLinuxFolder)
    {
        var customFolder = Environment.GetEnvironmentVariable(variable);
        if (Path.IsPathFullyQualified(customFolder ?? ""))
            return customFolder!;
        return OperatingSystem.IsLinux()
            ? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), defaultLinuxFolder)
            : Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData);
    }

    /// <summary>Creates the folder and returns its path, or an empty path if files can't be written there.</summary>
    internal static string PrepareFolder(string folder)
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
            DebugLog.LogEngineWarning($"{folder} isn't writable: {error.Message}");
            return "";
        }
    }
}
