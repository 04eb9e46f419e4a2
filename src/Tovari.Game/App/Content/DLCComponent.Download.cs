using System.Collections;
using System.Security.Cryptography;
using System.Text.Json;

namespace Tovari;

/// <summary>
/// Downloads the packs of a content server. If the download fails, shows a dialog from which the player returns to the title. Packs that are already
/// complete are kept.
/// </summary>
public partial class DLCComponent
{
    private const string LIST_JSON_NAME = "list.txt";
    private const string dlcDataJsonName = "dlcpacklist.dat";
    private const int MAX_PARALLEL = 3;

    /// <summary>Minimum target frame rate while content is downloaded and loaded: the coroutines check the progress once per frame.</summary>
    private const int MinFrameRate = 60;

    // The download of a pack that has reached this progress counts as complete and can't time out.
    private const float PackCompleteProgress = 0.9999f;

    private const string DLCFailureMessage_a = "コンテンツのダウンロードに失敗しました。\n通信環境が不安定です。時間をおいてもう一度お試しください。";
    private const string DLCFailureMessage_b = "コンテンツのダウンロードに失敗しました。\n時間をおいてもう一度お試しください。";
    private const string LowOnDiskSpaceMessage = "端末の空き容量が不足しています。\n十分な空き容量を確保して、もう一度お試しください。";

    private const string UnprotectedConnectionMessage = "コンテンツサーバーとの通信が保護されていません。\nダウンロードを中止しました。接続先の設定をご確認ください。";

    /// <summary>The number of current downloads.</summary>
    private int count;

    /// <summary>The number of packs that aren't ready yet.</summary>
    private int todo;

    /// <summary>Calculates the key that a list of packs must contain: the MD5 checksum of the file from the property "packs" to the end.</summary>
    public static string GetMD5FromJSON(byte[] bytes)
    {
        var start = bytes.AsSpan().IndexOf("\"pa"u8);
        return FileUtils.ToHexString(MD5.HashData(bytes.AsSpan(start < 0 ? Math.Max(bytes.Length - 2, 0) : start)));
    }

    protected override void OnDestroy()
    {
        WWWWrapper.AbortAll();
        base.OnDestroy();
    }

    private static List<DLCPackJson> GetOldPackList()
        => FileUtils.LoadWithMD5<DLCDataJson>(dlcDataJsonName, out var last) && last!.packs is { } packs ? packs : [];

    /// <summary>
    /// Returns whether the connection is protected against manipulation: it uses HTTPS or stays on this machine. The checksums in the list offer no
    /// such protection.
    /// </summary>
    private static bool IsConnectionProtected(string address)
        => Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.IsLoopback);

    private IEnumerator DownloadPacks(string baseUrl)
    {
        if (!IsConnectionProtected(baseUrl))
        {
            LogService.LogError("DLC Failure: content must be downloaded over HTTPS, not from " + baseUrl);
            CreateRestartDialog(UnprotectedConnectionMessage);
            yield break;
        }
        DLCDataJson? list;
        using (var www = new WWWWrapper(new WebRequest(baseUrl + LIST_JSON_NAME), WWWWrapper.TextTimeoutProgress))
        {
            www.Send();
            yield return www;
            list = ReadPackList(www);
        }
        if (list == null)
            yield break;
        DoneInitializing = true;

        var packs = list.packs ?? [];
        ContentPackCache.DeleteAllExcept(packs);
        if (!HasDiskSpaceFor(packs))
            yield break;
        todo = packs.Count;
        foreach (var pack in packs)
            StartCoroutine(DownloadAndCache(baseUrl + pack.url, pack, ContentPackCache.IsVersionCached(pack)));
        FileUtils.SaveWithMD5(dlcDataJsonName, list);
        while (todo > 0)
            yield return null;
    }

    /// <summary>Returns the list of packs. If it can't be used, shows a dialog and returns null.</summary>
    private DLCDataJson? ReadPackList(WWWWrapper www)
    {
        if (www.ErrorType.IsNotNone() || !www.IsSuccess)
        {
            CreateDLCFailureDialog(www);
            return null;
        }
        LogService.LogOnClient("[DLC -- RAW LIST.TXT]: " + www.text);
        try
        {
            var list = PlainJson.Read<DLCDataJson>(www.text!);
            if (FindPackListError(list, GetMD5FromJSON(www.bytes!)) is not { } fault)
                return list;
            CreateDLCFailureDialog(fault);
        }
        catch (JsonException error)
        {
            CreateDLCFailureDialog($"Exception while deserializing JSON! [{error.Message}] Data: {www.text}");
        }
        return null;
    }

    private static string? FindPackListError(DLCDataJson list, string checksum)
    {
        if (checksum != list.key)
            return $"Hash different from expected! {checksum} vs {list.key}";
        if (list.packs?.Contains(null!) == true)
            return "The list of content packs has an empty entry";
        // This limit also prevents overflows when the sizes of packs are added up elsewhere.
        return list.packs?.Sum(static pack => pack.size) > ContentPackCache.MaxTotalSize ? "The content packs are larger than the maximum size of the cache" : null;
    }

    /// <summary>Returns whether the free disk space exceeds the total size of the packs that aren't cached yet. If not, shows a dialog.</summary>
    private bool HasDiskSpaceFor(List<DLCPackJson> packs)
    {
        var requiredDiskSpace = packs.Where(static pack => !ContentPackCache.IsVersionCached(pack)).Sum(static pack => pack.size);
        var available = ApplicationUtils.GetAvailableStorage;
        if (available > requiredDiskSpace)
            return true;
        var urls = packs.Select(static pack => pack.url).ToHashSet();
        var usedDiskSpace = GetOldPackList().Where(pack => urls.Contains(pack.url)).Sum(static pack => pack.size);
        LogService.LogWarning($"AvailableStorage:{available}, requiredDiskSpace:{requiredDiskSpace}, usedDiskSpace:{usedDiskSpace}");
        LogService.LogWarning($"diff:{requiredDiskSpace - available}");
        CreateDLCLowOnDiskSpaceDialog(requiredDiskSpace - available);
        return false;
    }

    /// <summary>Downloads a pack if it isn't cached, opens it and registers its folders.</summary>
    private IEnumerator DownloadAndCache(string address, DLCPackJson pack, bool isCached)
    {
        var size = (int)pack.size;
        packLoadSet.AddToProcess(size);
        if (!isCached)
            downloadSet.AddToProcess(size);
        // Waits until the coroutines of all packs have been started, because a failure must stop all of them.
        yield return null;
        if (!isCached)
        {
            while (count >= MAX_PARALLEL)
                yield return null;
            count++;
        }
        LogService.LogOnClient($"DLC url:{address} hash:{pack.Version:x32} crc:{pack.crc:x4} cache:{isCached}");
        using var www = new WWWWrapper(new PackRequest(address, pack, isCached), isCached ? 0 : PackCompleteProgress);
        www.Send();
        if (isCached)
            StartEstimate(overwrite: true);

        var lastProgress = 0f;
        while (!www.isDone)
        {
            if (!isCached)
                UpdateProgress(www.progress, overwrite: true);
            yield return null;
        }
        if (!isCached)
        {
            // Marks the rest of the pack as downloaded, because the loop can end before it has read the final progress.
            UpdateProgress(1, overwrite: false);
            count--;
        }

        if (www.ErrorType.IsNotNone() || !isCached && !www.IsSuccess)
        {
            LogService.LogOnClient($"DLC Failure [url:{address}, error:{www.error}, responseCode: {www.responseCode}, progress: {www.progress}]");
            if (!TryReportFullDisk())
                CreateDLCFailureDialog(www);
        }
        else if (!SetAssetsDictionary(((PackRequest)www.parent).DetachPack(), address))
        {
            if (!TryReportFullDisk())
                CreateDLCFailureDialog("");
        }
        else
        {
            packLoadSet.MarkProcessed(address);
            todo--;
        }

        void UpdateProgress(float progress, bool overwrite)
        {
            downloadSet.MarkProcessed((int)((double)progress * size) - (int)((double)lastProgress * size));
            if (progress >= PackCompleteProgress && progress != lastProgress)
                StartEstimate(overwrite);
            lastProgress = progress;
        }

        void StartEstimate(bool overwrite) => packLoadSet.AddLoadStart(address, new ProgressEstimateData(TimeService.UtcNow, size), overwrite);

        bool TryReportFullDisk()
        {
            // Adds this pack to the remaining amount, because it must be downloaded again.
            if (!isCached)
                downloadSet.UndoProgress(size);
            var (remaining, available) = (downloadSet.RemainingAmount, ApplicationUtils.GetAvailableStorage);
            LogService.LogWarning($"remainingAmount: {remaining}, availableStorage:{available}");
            if (available >= remaining)
                return false;
            CreateDLCLowOnDiskSpaceDialog(remaining - available);
            return true;
        }
    }

    private void CreateDLCFailureDialog(WWWWrapper www)
    {
        LogService.LogError($"DLC Failure [url:{www.url}, error:{www.error}, responseCode: {www.responseCode}]");
        CreateRestartDialog(DLCFailureMessage_a);
    }

    private void CreateDLCFailureDialog(string error)
    {
        if (error.Length > 0)
            LogService.LogError(error);
        CreateRestartDialog(DLCFailureMessage_b);
    }

    private void CreateDLCLowOnDiskSpaceDialog(long size)
    {
        LogService.LogError($"{LowOnDiskSpaceMessage}\n不足: {size} byte");
        CreateRestartDialog(LowOnDiskSpaceMessage);
    }

    /// <summary>Raises <see cref="Failed"/>, whose handler shows the dialog, and stops all coroutines of this component.</summary>
    private void CreateRestartDialog(string message)
    {
        Failed?.Invoke(message);
        StopAllCoroutines();
    }
}
