using System.Buffers.Binary;

namespace Tovari;

public static partial class FileUtils
{
    /// <summary>Raised on the thread that saved, with the names of all slots.</summary>
    public static event Action<string[]> SavedObservers = static _ => { };

    /// <summary>Raised with what could not be written.</summary>
    public static event Action<string[], byte[]> RefusedObservers = static (_, _) => { };

    /// <summary>Writes into the slot after the newest, so that the last good copy stays.</summary>
    public static void SaveLatestFile(string[] saveFilenames, byte[]? data)
    {
        if (data == null)
            return;
        var newest = FindNewest(saveFilenames, out var newestNumber);
        var target = saveFilenames[(newest + 1) % saveFilenames.Length];
        var number = new byte[saveFilenames.Length > 1 ? sizeof(long) : 0];
        if (number.Length > 0)
        {
            // The machine's clock may have been set back.
            BinaryPrimitives.WriteInt64LittleEndian(number, Math.Max(newestNumber + 1, DateTime.UtcNow.Ticks));
        }
        if (SaveWithMD5(target, data, number))
        {
            SavedObservers(saveFilenames);
            return;
        }
        LogService.LogWarning("Error when saving data! Couldn't save file to " + target);
        RefusedObservers(saveFilenames, data);
    }

    /// <summary>Null when no slot can be read.</summary>
    public static byte[]? LoadLatestFile(string[] saveFilenames) => LoadFiles(saveFilenames).FirstOrDefault();

    /// <summary>What every readable slot holds, the newest first, for whoever finds more wrong with it than its checksum tells.</summary>
    public static IEnumerable<byte[]> LoadFiles(string[] saveFilenames)
    {
        foreach (var filename in saveFilenames.Where(static filename => Exists(filename)).OrderByDescending(GetNumber))
        {
            if (LoadWithMD5(filename, false, out var data))
                yield return data!.ToArray();
            else
                LogService.LogWarning($"Error when loading data! Couldn't load file {filename}, trying backup");
        }
    }

    /// <summary>-1 when there is none yet.</summary>
    private static int FindNewest(string[] saveFilenames, out long newestNumber)
    {
        var newest = -1;
        newestNumber = 0;
        for (var i = 0; i < saveFilenames.Length; i++)
        {
            if (Exists(saveFilenames[i]) && GetNumber(saveFilenames[i]) is var number && (newest < 0 || number > newestNumber))
                (newest, newestNumber) = (i, number);
        }
        return newest;
    }

    /// <summary>
    /// Slots are numbered by the time at which they were saved, behind their data, where other readers don't look: a copied
    /// folder has new file times. Files from before that go by those.
    /// </summary>
    private static long GetNumber(string filename)
    {
        try
        {
            using var file = File.OpenRead(GetFullFilename(filename));
            file.Position = sizeof(int) + (long)BinaryPrimitives.ReadInt32LittleEndian(file.ReadBytes(sizeof(int), sizeof(int)));
            Span<byte> bytes = stackalloc byte[sizeof(long)];
            // A damaged file may hold anything there.
            if (file.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false) == bytes.Length
                && BinaryPrimitives.ReadInt64LittleEndian(bytes) is > 0 and var number && number < DateTime.MaxValue.Ticks)
                return number;
        }
        catch (Exception error)
        {
            LogService.LogWarning($"Couldn't load the number of [{filename}]: {error.Message}");
        }
        return GetLastWrittenDate(filename, false, out var time) ? time.Ticks : 0;
    }
}
