using System.Collections;
using System.Globalization;
using ExtraMaster;
using Tovari.Engine;

namespace Tovari;

/// <summary>Makes the game's content ready: that which came with the program and, where a server has some, newer packs.</summary>
public partial class DLCComponent : CoStopperMonoBehaviour
{
    /// <summary>The weight of one operation in the progress.</summary>
    private const int RES_VALUE = 500000;

    private const string TAG_SOUND = "sound";

    private const string FailureMessage = "ゲームデータの読み込みに失敗しました。\nゲームを入れ直してください。";

    /// <summary>Locked for other threads, which may ask for tags.</summary>
    private readonly Dictionary<string, AsyncOperationSimple> operationDict = [];

    private bool startedAsyncLoad;
    private string? version;

    /// <summary>
    /// Opens the tables of sounds on the main thread. What it gives reads them on any, and gives what takes them into use on the main one:
    /// nothing is ready before that.
    /// </summary>
    internal static Func<Func<Action>>? OpenSounds { get; set; }

    /// <summary>Told beside the frames.</summary>
    internal static event Action? MastersRead;

    internal static event Action? LoadBegun;

    /// <summary>Nobody can play without the content. The player must hear why.</summary>
    internal static event Action<string>? Failed;

    /// <summary>It is known what to load. A server tells it once it lets the player in.</summary>
    public bool IsStarted { get; private set; }

    /// <summary>Everything is ready.</summary>
    public bool IsFullyDone { get; private set; }

    /// <summary>It is known which packs there are.</summary>
    public bool DoneInitializing { get; private set; }

    /// <summary>No pack is on its way any more.</summary>
    public bool IsDLCProcessingDone => todo == 0;

    public bool IsDoneLoadingResources => startedAsyncLoad && operationDict.Count == 0;

    /// <summary>Loads the masters at once, for a scene without a session.</summary>
    public static void LoadMaster()
    {
        if (!Masters.IsLoaded)
            ReadMasters()();
        else if (!ExtraMapElementMasters.Instance.IsLoaded)
            ReadExtraMasters()();
    }

    /// <summary>For a game without a server. Only the first start does anything.</summary>
    public void StartDLC() => StartDLC("local");

    /// <param name="dlcListVersion">The content that the server works with.</param>
    public void StartDLC(int dlcListVersion) => StartDLC(GetVersion(dlcListVersion));

    /// <summary>Whether packs of another version were taken. Only a new scene can load those of this one.</summary>
    internal bool HasOtherThan(int dlcListVersion)
        => IsStarted && GameEnvironment.GetVokSettings().EnableDLC && version != GetVersion(dlcListVersion);

    /// <summary>Whether everything that is loaded under the tag is there.</summary>
    public bool IsTagDone(string tag)
    {
        lock (operationDict)
            return startedAsyncLoad && operationDict.Values.All(operation => operation.Tag != tag);
    }

    /// <summary>Files are read on the main thread. What this gives can run on any.</summary>
    private static Action ReadMasters()
    {
        var master = Open(GameEnvironment.MasterPath);
        var spells = Open(GameEnvironment.SpellTypePath);
        var loadExtra = ReadExtraMasters();
        return () =>
        {
            DebugUtils.Measure(() => Masters.LoadAll(master), "LoadMaster");
            Masters.LoadSpells(spells);
            // After the others, which make these out of date.
            loadExtra();
        };
    }

    private static Action ReadExtraMasters()
    {
        if (!EnvironmentUtils.IS_LOAD_EXTRA_MAPELEMENT_MASTER)
            return static () => { };
        var extra = Open(GameEnvironment.ExtraMapElementMasterPath);
        return () =>
        {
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

    private static string GetVersion(int dlcListVersion) => dlcListVersion.ToString(CultureInfo.InvariantCulture);

    private void StartDLC(string version)
    {
        if (IsStarted)
            return;
        (IsStarted, this.version) = (true, version);
        LogService.Logger ??= EngineDebugLogger.CreateLogger();
        var baseUrl = $"{GameEnvironment.GetServerInfo().DLCAddress}{version}/";
        LogService.LogOnClient("Starting DLC component... " + baseUrl + LIST_JSON_NAME);
        LogService.LogOnClient("DLC開始");
        UnloadAssetsDictionary();
        if (GameEnvironment.GetVokSettings().EnableDLC)
        {
            StartCoroutine(DownloadAndLoad(baseUrl));
            return;
        }
        // What was downloaded for a server is in nobody's way here, but takes room.
        ContentPackCache.Clear();
        DoneInitializing = true;
        StartCoroutine(Load(FailureMessage));
    }

    private IEnumerator DownloadAndLoad(string baseUrl)
    {
        var frameRate = Time.TargetFrameRate;
        using var awake = new StayAwake("Download");
        try
        {
            Time.TargetFrameRate = Math.Max(frameRate, LeastFrameRate);
            yield return DownloadPacks(baseUrl);
            yield return Load(DLCFailureMessage_b);
        }
        finally
        {
            Time.TargetFrameRate = frameRate;
        }
    }

    private IEnumerator Load(string failureMessage)
    {
        do
        {
            if (TryAsyncLoad() is { } error)
            {
                LogService.LogError("DLC Failure: " + error);
                CreateRestartDialog(failureMessage);
                yield break;
            }
            yield return null;
        }
        while (operationDict.Count > 0);
        DebugLog.Log("Finished caching resources asynchronously");
        LogService.LogOnClient("DLC完了");
        Resources2.LoadTexts(isLocal: false);
        yield return null;
        IsFullyDone = true;
    }

    /// <summary>Begins the load with the first call, and takes away what is done. The first error ends the load.</summary>
    private Exception? TryAsyncLoad()
    {
        lock (operationDict)
        {
            if (!startedAsyncLoad)
                StartAsyncLoad();
            foreach (var (name, operation) in operationDict.ToArray())
            {
                if (operation.Error != null)
                    return operation.Error;
                if (operation.isDone && operationDict.Remove(name))
                    resLoadSet.MarkProcessed(name);
            }
        }
        return null;
    }

    private void StartAsyncLoad()
    {
        startedAsyncLoad = true;
        Action? loadMasters = null;
        EnqueueAsyncOperation("Master", () => loadMasters = ReadMasters(), () =>
        {
            loadMasters!();
            MastersRead?.Invoke();
        }, null, "");
        Func<Action>? readSounds = null;
        Action? useSounds = null;
        EnqueueAsyncOperation("Sound", () => readSounds = OpenSounds?.Invoke(), () =>
        {
            WaitForSounds();
            useSounds = readSounds?.Invoke();
        }, () => useSounds?.Invoke(), "");
        EnqueueAsyncOperation("Loader", LoadBegun, null, null, "");
    }

    private void WaitForSounds()
    {
        while (!IsTagDone(TAG_SOUND))
            Thread.Sleep(1);
    }

    private void EnqueueAsyncOperation(string name, Action? startAction, Action? action, Action? endAction, string tag)
    {
        operationDict.Add(name, new AsyncOperationSimple(startAction, action, endAction, tag));
        resLoadSet.AddToProcess(RES_VALUE);
        resLoadSet.AddLoadStart(name, new ProgressEstimateData(TimeService.UtcNow, RES_VALUE), overwrite: true);
    }
}
