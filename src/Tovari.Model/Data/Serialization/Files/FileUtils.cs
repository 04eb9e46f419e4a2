using System.Buffers.Binary;

namespace Tovari;

/// <summary>
/// The program's own files, all of them in one folder. A failure is logged and told by the result, never raised.
/// </summary>
/// <remarks>
/// A file is the length of its data and the data. Records that must last have a side file with their checksum, and may
/// rotate over several files (slots), which tell by a number which of them is the newest. The cacheFolder flags select nothing.
/// </remarks>
public static partial class FileUtils
{
    // Files are written under this name first and then renamed: a crash leaves the old file or the new one, whole.
    private const string UnfinishedEnd = ".new";
    private const string UnreadableEnd = ".unreadable";

    // Windows renames no file that another program reads, and virus scanners read each new one for a moment.
    private const int MostAttempts = 25;
    private const int BetweenAttempts = 20;

    /// <summary>Where the player's files lie; empty when there is nowhere to write. The program tells it.</summary>
    public static Func<string> DataFolder { get; set; } = static () => "";

    /// <summary>Keeps the folder for this process alone; false when another one has it.</summary>
    public static Func<bool> ClaimDataFolder { get; set; } = static () => true;

    public static string GetCacheFolder() => DataFolder();

    /// <summary>Empty when there is nowhere to write.</summary>
    public static string GetDocumentsFolder() => DataFolder();

    public static string GetFullFilename(string filename, bool cacheFolder = false) => $"{DataFolder()}/{filename}";

    public static bool Exists(string filename, bool cacheFolder = false) => File.Exists(GetFullFilename(filename));

    public static bool GetLastWrittenDate(string filename, bool cacheFolder, out DateTime date)
    {
        var exists = Exists(filename);
        date = exists ? File.GetLastWriteTimeUtc(GetFullFilename(filename)) : DateTime.MinValue;
        return exists;
    }

    /// <summary>Side files stay.</summary>
    public static void DeleteFiles(string[] filenames, bool cacheFolder = false)
    {
        foreach (var filename in filenames)
        {
            Delete(GetFullFilename(filename));
            // A crash may have left a copy, and it may be a secret that somebody wants gone.
            Delete(GetFullFilename(filename + UnfinishedEnd));
        }
    }

    public static void DeleteFilesWithWildcard(string pattern, bool cacheFolder = false)
    {
        if (DataFolder().Length == 0)
            return;
        foreach (var end in new[] { "", UnfinishedEnd })
            Array.ForEach(Directory.GetFiles(DataFolder(), pattern + end), Delete);
    }

    /// <summary>
    /// Out of the game's way, for whoever may still save something of them: a newer version of the game may read what this one can't. Each goes
    /// with its side file, without which nothing reads it, and what was set aside earlier stays.
    /// </summary>
    public static void SetAside(string[] filenames)
    {
        string[] all = [.. filenames, .. filenames.Select(GetSideFilename)];
        var end = UnreadableEnd;
        for (var i = 2; Array.Exists(all, filename => Exists(filename + end)); i++)
            end = UnreadableEnd + i;
        foreach (var fullName in all.Where(static filename => Exists(filename)).Select(static filename => GetFullFilename(filename)))
        {
            try
            {
                File.Move(fullName, fullName + end);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                LogService.LogWarning($"Couldn't set file [{fullName}] aside: {error.Message}");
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
            AllowChange(fullName);
            File.Delete(fullName);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogService.LogWarning($"Couldn't delete file [{fullName}]: {error.Message}");
        }
    }

    /// <summary>Writes the file under its unfinished name.</summary>
    private static bool Prepare(string filename, ReadOnlySpan<byte> data, ReadOnlySpan<byte> end = default)
    {
        var fullName = GetFullFilename(filename);
        try
        {
            // The name would lead to the root of the disk.
            if (DataFolder().Length == 0)
                throw new IOException("There is no folder to write to");
            if (!ClaimDataFolder())
                throw new IOException("Another game saves here");
            using var file = new FileStream(fullName + UnfinishedEnd, ForThisUserOnly());
            Span<byte> length = stackalloc byte[4];
            BinaryPrimitives.WriteInt32LittleEndian(length, data.Length);
            file.Write(length);
            file.Write(data);
            file.Write(end);
            // The rename could otherwise reach the disk before the data.
            file.Flush(flushToDisk: true);
            return true;
        }
        catch (Exception error)
        {
            LogService.LogWarning($"Couldn't save file [{fullName}]: {error.Message}");
            // Half a file would keep a full disk full.
            Delete(fullName + UnfinishedEnd);
            return false;
        }
    }

    /// <summary>Puts a prepared file in the place of the old one, in one step.</summary>
    private static bool Finish(string filename)
    {
        var fullName = GetFullFilename(filename);
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                AllowChange(fullName);
                File.Move(fullName + UnfinishedEnd, fullName, overwrite: true);
                return true;
            }
            catch (Exception) when (OperatingSystem.IsWindows() && attempt < MostAttempts)
            {
                Thread.Sleep(BetweenAttempts);
            }
            catch (Exception error)
            {
                LogService.LogWarning($"Couldn't save file [{fullName}]: {error.Message}");
                return false;
            }
        }
    }

    /// <summary>Windows neither replaces nor deletes what is marked as read-only, such as a whole save that was copied from a disc.</summary>
    private static void AllowChange(string fullName)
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

    // Among the files are the login credential and the player's own record.
    private static FileStreamOptions ForThisUserOnly()
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
