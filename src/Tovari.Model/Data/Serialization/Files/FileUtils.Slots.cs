using System.Buffers.Binary;

namespace Tovari;

public static partial class FileUtils
{
    /// <summary>Raised when <see cref="SaveLatestFile"/> has succeeded, on the same thread, with the names of all slots.</summary>
    public static event Action<string[]> SavedObservers = static _ => { };

    /// <summary>Raised when <see cref="SaveLatestFile"/> has failed, with the names of all slots and the data.</summary>
    public static event Action<string[], byte[]> SaveFailedObservers = static (_, _) => { };

    /// <summary>Saves into the slot after the newest one. Slots are files that are used in turn.</summary>
    public static void SaveLatestFile(string[] saveFilenames, byte[]? data)
    {
        if (data == null)
            return;
        var newest = FindNewestSlotIndex(saveFilenames, out var newestNumber);
        var target = saveFilenames[(newest + 1) % saveFilenames.Length];
        var number = new byte[saveFilenames.Length > 1 ? sizeof(long) : 0];
        if (number.Length > 0)
        {
            // The time alone isn't sufficient, because the machine's clock may have been set back.
            BinaryPrimitives.WriteInt64LittleEndian(number, Math.Max(newestNumber + 1, DateTime.UtcNow.Ticks));
        }
        if (SaveWithMD5(target, data, number))
        {
            SavedObservers(saveFilenames);
            return;
        }
        LogService.LogWarning("Error when saving data! Couldn't save file to " + target);
        SaveFailedObservers(saveFilenames, data);
    }

    /// <summary>Returns null if no slot can be read.</summary>
    public static byte[]? LoadLatestFile(string[] saveFilenames) => LoadFilesNewestFirst(saveFilenames).FirstOrDefault();

    /// <summary>Returns the data of all readable slots, the newest first. So callers can fall back on an older one if the data are invalid.</summary>
    public static IEnumerable<byte[]> LoadFilesNewestFirst(string[] saveFilenames)
    {
        foreach (var filename in saveFilenames.Where(static filename => Exists(filename)).OrderByDescending(GetSaveNumber))
        {
            if (LoadWithMD5(filename, false, out var data))
                yield return data!.ToArray();
            else
                LogService.LogWarning($"Error when loading data! Couldn't load file {filename}, trying backup");
        }
    }

    /// <summary>Returns the index of the newest slot; -1 if there is none yet.</summary>
    private static int FindNewestSlotIndex(string[] saveFilenames, out long newestNumber)
    {
        var newest = -1;
        newestNumber = 0;
        for (var i = 0; i < saveFilenames.Length; i++)
        {
            if (Exists(saveFilenames[i]) && GetSaveNumber(saveFilenames[i]) is var number && (newest < 0 || number > newestNumber))
                (newest, newestNumber) = (i, number);
        }
        return newest;
    }

    /// <summary>
    /// Returns a number that is higher for newer slots: the time of the save in ticks, or more if the clock was set back. It is stored after the
    /// data, where other readers of the file ignore it. If it is missing or invalid, the file's modification time is used, which copying can change.
    /// </summary>
    private static long GetSaveNumber(string filename)
    {
        try
        {
            using var file = File.OpenRead(GetFullFilename(filename));
            file.Position = sizeof(int) + (long)BinaryPrimitives.ReadInt32LittleEndian(file.ReadBytes(sizeof(int), sizeof(int)));
            Span<byte> bytes = stackalloc byte[sizeof(long)];
            // In a damaged file, these bytes can have any value.
            if (file.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false) == bytes.Length
                && BinaryPrimitives.ReadInt64LittleEndian(bytes) is > 0 and var number && number < DateTime.MaxValue.Ticks)
                return number;
        }
        catch (Exception error)
        {
            LogService.LogWarning($"Couldn't read the time of the save in [{filename}]: {error.Message}");
        }
        return GetLastWrittenDate(filename, false, out var time) ? time.Ticks : 0;
    }
}
