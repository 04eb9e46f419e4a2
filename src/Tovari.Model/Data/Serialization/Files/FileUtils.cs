using System.Buffers.Binary;

namespace Tovari;

/// <summary>
/// Reads and writes files in <see cref="DataFolder"/>, and reads text assets. Errors when loading and saving are logged, not thrown.
/// </summary>
/// <remarks>
/// A saved file contains the length of its data and the data. A second file contains the checksum. Data can also be saved in several files in turn
/// (slots). Each slot ends with a number that increases with every save. The cacheFolder parameters have no effect.
/// </remarks>
public static partial class FileUtils
{
    // Files are written with this suffix first and then renamed. So after a crash, either the old or the new file is complete.
    private const string TemporarySuffix = ".new";
    private const string UnreadableSuffix = ".unreadable";

    // Number of attempts to replace a file on Windows, and milliseconds between them. Windows can't replace a file while another program reads it,
    // and virus scanners read each new file for a moment.
    private const int MaxAttempts = 25;
    private const int AttemptInterval = 20;

    /// <summary>Returns the folder of the player's files; empty if there is no folder to write to. Set by the program.</summary>
    public static Func<string> DataFolder { get; set; } = static () => "";

    /// <summary>Reserves the folder for this process. Returns false if another process uses it. Set by the program.</summary>
    public static Func<bool> LockDataFolder { get; set; } = static () => true;

    public static string GetCacheFolder() => DataFolder();

    /// <summary>Returns an empty text if there is no folder to write to.</summary>
    public static string GetDocumentsFolder() => DataFolder();

    public static string GetFullFilename(string filename, bool cacheFolder = false) => $"{DataFolder()}/{filename}";

    public static bool Exists(string filename, bool cacheFolder = false) => File.Exists(GetFullFilename(filename));

    public static bool GetLastWrittenDate(string filename, bool cacheFolder, out DateTime date)
    {
        var exists = Exists(filename);
        date = exists ? File.GetLastWriteTimeUtc(GetFullFilename(filename)) : DateTime.MinValue;
        return exists;
    }

    /// <summary>Deletes the files, but not the files with their checksums.</summary>
    public static void DeleteFiles(string[] filenames, bool cacheFolder = false)
    {
        foreach (var filename in filenames)
        {
            Delete(GetFullFilename(filename));
            // After a crash there may be a temporary copy, which would keep the deleted data on the disk.
            Delete(GetFullFilename(filename + TemporarySuffix));
        }
    }

    public static void DeleteFilesWithWildcard(string pattern, bool cacheFolder = false)
    {
        if (DataFolder().Length == 0)
            return;
        foreach (var end in new[] { "", TemporarySuffix })
            Array.ForEach(Directory.GetFiles(DataFolder(), pattern + end), Delete);
    }

    /// <summary>
    /// Renames files that the game can't read, instead of deleting them: a newer version may be able to read them. Their checksum files are
    /// renamed as well, because the files can't be read without them. Files that were renamed earlier are kept.
    /// </summary>
    public static void RenameUnreadable(string[] filenames)
    {
        string[] all = [.. filenames, .. filenames.Select(GetChecksumFilename)];
        var suffix = UnreadableSuffix;
        for (var i = 2; Array.Exists(all, filename => Exists(filename + suffix)); i++)
            suffix = UnreadableSuffix + i;
        foreach (var fullName in all.Where(static filename => Exists(filename)).Select(static filename => GetFullFilename(filename)))
        {
            try
            {
                File.Move(fullName, fullName + suffix);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                LogService.LogWarning($"Couldn't rename the unreadable file [{fullName}]: {error.Message}");
            }
        }
    }

    private static void Delete(string fullName)
    {
        if (!File.Exists(fullName))
            return;
        LogService.Log($"Deleting {fullName}...");
        try
        {
            MakeWritable(fullName);
            File.Delete(fullName);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogService.LogWarning($"Couldn't delete file [{fullName}]: {error.Message}");
        }
    }

    /// <summary>Writes the file with its temporary name.</summary>
    /// <param name="end">Written after the data.</param>
    private static bool WriteTemporaryFile(string filename, ReadOnlySpan<byte> data, ReadOnlySpan<byte> end = default)
    {
        var fullName = GetFullFilename(filename);
        try
        {
            // Without a folder, the path would start at the root of the disk.
            if (DataFolder().Length == 0)
                throw new IOException("There is no folder with write access");
            if (!LockDataFolder())
                throw new IOException("Another instance of the game uses the folder");
            using var file = new FileStream(fullName + TemporarySuffix, CreatePrivateFileOptions());
            Span<byte> length = stackalloc byte[4];
            BinaryPrimitives.WriteInt32LittleEndian(length, data.Length);
            file.Write(length);
            file.Write(data);
            file.Write(end);
            // Without this, the rename could reach the disk before the data.
            file.Flush(flushToDisk: true);
            return true;
        }
        catch (Exception error)
        {
            LogService.LogWarning($"Couldn't save file [{fullName}]: {error.Message}");
            // An incomplete file would only take up space, possibly on a full disk.
            Delete(fullName + TemporarySuffix);
            return false;
        }
    }

    /// <summary>Replaces the old file with the one from <see cref="WriteTemporaryFile"/>, in a single step.</summary>
    private static bool ReplaceWithTemporaryFile(string filename)
    {
        var fullName = GetFullFilename(filename);
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                MakeWritable(fullName);
                File.Move(fullName + TemporarySuffix, fullName, overwrite: true);
                return true;
            }
            catch (Exception) when (OperatingSystem.IsWindows() && attempt < MaxAttempts)
            {
                Thread.Sleep(AttemptInterval);
            }
            catch (Exception error)
            {
                LogService.LogWarning($"Couldn't save file [{fullName}]: {error.Message}");
                return false;
            }
        }
    }

    /// <summary>Removes the read-only attribute, because Windows doesn't replace or delete files that have it.</summary>
    private static void MakeWritable(string fullName)
    {
        if (OperatingSystem.IsWindows() && new FileInfo(fullName) is { Exists: true, IsReadOnly: true } file)
            file.IsReadOnly = false;
    }

    private static bool Load(string filename, out byte[] data)
    {
        var fullName = GetFullFilename(filename);
        data = [];
        if (!File.Exists(fullName))
        {
            LogService.LogWarning($"Couldn't load file [{fullName}]");
            return false;
        }
        try
        {
            using var file = File.OpenRead(fullName);
            data = ReadData(file);
            return true;
        }
        catch (Exception error)
        {
            LogService.LogWarning($"Couldn't load file [{fullName}]: {error.Message}");
            return false;
        }
    }

    private static byte[] ReadData(Stream file)
    {
        var length = BinaryPrimitives.ReadInt32LittleEndian(file.ReadBytes(4, 4));
        return file.ReadBytes(length, int.MaxValue);
    }

    // Other users must not read the files, which include the login credential and the player's record.
    private static FileStreamOptions CreatePrivateFileOptions()
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
