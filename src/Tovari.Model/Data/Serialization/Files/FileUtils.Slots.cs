namespace Tovari;

public static partial class FileUtils
{
    // Larger than the smallest step between two times that file systems tell apart.
    private static readonly TimeSpan ClearlyLater = TimeSpan.FromMilliseconds(10);

    /// <summary>Raised on the thread that saved, with the names of all slots.</summary>
    public static event Action<string[]> SavedObservers = static _ => { };

    /// <summary>Raised with what could not be written.</summary>
    public static event Action<string[], byte[]> RefusedObservers = static (_, _) => { };

    /// <summary>Writes into the slot after the newest, so that the last good copy stays.</summary>
    public static void SaveLatestFile(string[] saveFilenames, byte[]? data)
    {
        if (data == null)
            return;
        var newest = FindNewest(saveFilenames, out var newestTime);
        var target = saveFilenames[(newest + 1) % saveFilenames.Length];
        if (SaveWithMD5(target, new MemoryStream(data)))
        {
            MakeNewest(target, newestTime);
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
        foreach (var filename in saveFilenames.Where(static filename => Exists(filename)).OrderByDescending(GetTime))
        {
            if (LoadWithMD5(filename, false, out var data))
                yield return data!.ToArray();
            else
                LogService.LogWarning($"Error when loading data! Couldn't load file {filename}, trying backup");
        }

        static DateTime GetTime(string filename) => GetLastWrittenDate(filename, false, out var time) ? time : DateTime.MinValue;
    }

    /// <summary>-1 when there is none yet.</summary>
    private static int FindNewest(string[] saveFilenames, out DateTime newestTime)
    {
        var newest = -1;
        newestTime = DateTime.MinValue;
        for (var i = 0; i < saveFilenames.Length; i++)
        {
            if (GetLastWrittenDate(saveFilenames[i], false, out var time) && (newest < 0 || time > newestTime))
                (newest, newestTime) = (i, time);
        }
        return newest;
    }

    /// <summary>Only the time tells which slot counts, and the machine's clock may have been set back.</summary>
    private static void MakeNewest(string filename, DateTime formerTime)
    {
        if (GetLastWrittenDate(filename, false, out var time) && time <= formerTime)
            File.SetLastWriteTimeUtc(GetFullFilename(filename), formerTime + ClearlyLater);
    }
}
