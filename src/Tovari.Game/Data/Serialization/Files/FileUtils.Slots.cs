using Tovari.Engine;

namespace Tovari;

public static partial class FileUtils
{
    // Larger than the smallest step between two times that file systems tell apart.
    private static readonly TimeSpan ClearlyLater = TimeSpan.FromMilliseconds(10);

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
            GameLogicComponent.Instance?.RefusedFiles.TryRemove(saveFilenames[0], out _);
            return;
        }
        LogService.LogWarning("Error when saving data! Couldn't save file to " + target);
        GameLogicComponent.Instance?.RefusedFiles[saveFilenames[0]] = (saveFilenames, data);
        ShowSaveFailure();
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

    internal static void ShowSaveFailure()
    {
        // Logs are saved from several threads; dialogs belong to the main one.
        if (GameLogicComponent.Instance is { } session && session.Exists())
            session.World.Post(() => session.ShowRestartDialog("エラー",
                "セーブデータの書き込みに失敗しました。ストレージ残量を確認してもう一度お試しください。", false, false));
    }
}
