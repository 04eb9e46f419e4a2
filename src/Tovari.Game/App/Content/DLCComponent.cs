using System.Collections;
using ExtraMaster;
using Tovari.Engine;

namespace Tovari;

/// <summary>Makes the game's content ready. All of it came with the program; newer packs need a server.</summary>
public class DLCComponent : CoStopperMonoBehaviour
{
    /// <summary>The weight of one operation in the progress.</summary>
    private const int RES_VALUE = 500000;

    private const string FailureMessage = "ゲームデータの読み込みに失敗しました。\nゲームを入れ直してください。";

    private readonly Dictionary<string, AsyncOperationSimple> operationDict = [];
    private readonly ProgressSet downloadSet = new();
    private readonly ProgressSetEstimate packLoadSet = new(245);
    private readonly ProgressSetEstimate resLoadSet = new(140);

    private bool started;
    private bool startedAsyncLoad;

    /// <summary>Everything is ready.</summary>
    public bool IsFullyDone { get; private set; }

    /// <summary>It is known which packs there are.</summary>
    public bool DoneInitializing { get; private set; }

    public float DownloadProgress => downloadSet.Progress;

    public int DataDownloaded => downloadSet.AmountProcessed;

    public int TotalDataToDownload => downloadSet.TotalAmount;

    public int DataLoaded => packLoadSet.AmountProcessed;

    public int TotalDataToLoad => packLoadSet.TotalAmount;

    public bool IsDoneDownloading => downloadSet.AmountProcessed >= downloadSet.TotalAmount;

    /// <summary>No pack is on its way any more.</summary>
    public bool IsDLCProcessingDone => DataLoaded >= TotalDataToLoad;

    public float ResourceLoadingProgress => resLoadSet.Progress;

    public bool IsDoneLoadingResources => startedAsyncLoad && operationDict.Count == 0;

    /// <summary>Loads the masters at once, for a scene without a session.</summary>
    public static void LoadMaster() => ReadMasters()();

    /// <summary>Only the first call does anything.</summary>
    public void StartDLC()
    {
        if (started)
            return;
        started = true;
        StartCoroutine(Run());
    }

    /// <summary>Whether everything that is loaded under the tag is there.</summary>
    public bool IsTagDone(string tag) => startedAsyncLoad && operationDict.Values.All(operation => operation.Tag != tag);

    /// <summary>Files are read on the main thread. What this gives can run on any.</summary>
    private static Action ReadMasters()
    {
        var (master, extra) = (Open(GameEnvironment.MasterPath), Open(GameEnvironment.ExtraMapElementMasterPath));
        var spells = Open(GameEnvironment.SpellTypePath);
        return () =>
        {
            DebugUtils.Measure(() => Masters.LoadAll(master), "LoadMaster");
            Masters.LoadSpells(spells);
            // After the others, which make these out of date.
            ExtraMapElementMasters.Instance.Initialize();
            DebugUtils.Measure(() => ExtraMapElementMasters.Instance.LoadAll(extra), "LoadExtraMapElementMaster");
        };
    }

    private static MemoryStream Open(string path)
    {
        var asset = Resources2.Load<TextAsset>(path, allowNull: false)!;
        Resources2.Release(asset);
        return new MemoryStream(asset.Bytes);
    }

    private IEnumerator Run()
    {
        if (GameEnvironment.GetVokSettings().EnableDLC)
            throw new NotImplementedException();
        LogService.Logger ??= EngineDebugLogger.CreateLogger();
        LogService.LogOnClient("DLC開始");
        // What was downloaded for a server is in nobody's way here, but takes room.
        ContentPackCache.Clear();
        DoneInitializing = true;
        while (!IsDLCProcessingDone)
            yield return null;
        StartAsyncLoad();
        while (operationDict.Count > 0)
        {
            yield return null;
            if (Sweep() is not { } error)
                continue;
            LogService.LogError("DLC Failure: " + error);
            GameEnvironment.GetGameLogicComponent()?.ShowRestartDialog("情報", FailureMessage, native: true, isMaint: false);
            yield break;
        }
        LogService.LogOnClient("DLC完了");
        UIUtils.UpdateUIStrings(isLocal: false);
        yield return null;
        IsFullyDone = true;
    }

    private void StartAsyncLoad()
    {
        startedAsyncLoad = true;
        Action? loadMasters = null;
        EnqueueAsyncOperation("Master", () => loadMasters = ReadMasters(), () => loadMasters!(), null, "");
        EnqueueAsyncOperation("Sound", null, null, SoundManager.Load, "");
        EnqueueAsyncOperation("Loader", Loader.FixActive, null, null, "");
    }

    private void EnqueueAsyncOperation(string name, Action? startAction, Action? action, Action? endAction, string tag)
    {
        operationDict.Add(name, new AsyncOperationSimple(startAction, action, endAction, tag));
        resLoadSet.AddToProcess(RES_VALUE);
        resLoadSet.AddLoadStart(name, TimeService.UtcNow, RES_VALUE, overwrite: true);
    }

    /// <summary>Takes away what is done; the first error ends the load.</summary>
    private Exception? Sweep()
    {
        foreach (var (name, operation) in operationDict.ToArray())
        {
            if (operation.Error != null)
                return operation.Error;
            if (operation.isDone && operationDict.Remove(name))
                resLoadSet.MarkProcessed(name);
        }
        return null;
    }
}
