using System.Collections;
using System.Globalization;
using ExtraMaster;
using Tovari.Engine;

namespace Tovari;

/// <summary>Loads the content of the game: the built-in content, and newer packs if a server offers them.</summary>
public partial class DLCComponent : CoStopperMonoBehaviour
{
    /// <summary>Size of each operation for the calculation of the loading progress. All operations count the same.</summary>
    private const int RES_VALUE = 500000;

    private const string TAG_SOUND = "sound";

    private const string FailureMessage = "ゲームデータの読み込みに失敗しました。\nゲームを入れ直してください。";

    /// <summary>
    /// The operations that aren't done yet, by name. Changes are locked, because <see cref="IsTagDone"/> is also called on a background thread.
    /// </summary>
    private readonly Dictionary<string, AsyncOperationSimple> operationDict = [];

    private bool startedAsyncLoad;
    private string? version;

    /// <summary>
    /// Opens the sound tables. Must be called on the main thread. The returned function reads the tables and can run on any thread. It returns an
    /// action that activates them and must run on the main thread.
    /// </summary>
    internal static Func<Func<Action>>? OpenSounds { get; set; }

    /// <summary>Raised on a background thread when the masters have been loaded. <see cref="LoadMaster"/> doesn't raise it.</summary>
    internal static event Action? MastersLoaded;

    /// <summary>Raised on the main thread when the masters and sounds begin to load, after any packs have been downloaded.</summary>
    internal static event Action? LoadingStarted;

    /// <summary>Raised with a message for the player if the content can't be downloaded or loaded. Loading then stops.</summary>
    internal static event Action<string>? Failed;

    /// <summary>Whether loading has started. With a server, this happens after the version check, which returns the version of the content.</summary>
    public bool IsStarted { get; private set; }

    /// <summary>Whether everything is loaded.</summary>
    public bool IsFullyDone { get; private set; }

    /// <summary>Whether loading has started and the list of packs is known or not needed.</summary>
    public bool DoneInitializing { get; private set; }

    /// <summary>Whether all packs have been downloaded and opened. Also true before their download starts.</summary>
    public bool IsDLCProcessingDone => todo == 0;

    public bool IsDoneLoadingResources => startedAsyncLoad && operationDict.Count == 0;

    /// <summary>
    /// Loads the masters immediately if they aren't loaded yet. For tests and the test server, which don't load the rest of the content.
    /// </summary>
    public static void LoadMaster()
    {
        if (!Masters.IsLoaded)
            OpenMasters()();
        else if (!ExtraMapElementMasters.Instance.IsLoaded)
            OpenExtraMasters()();
    }

    /// <summary>Starts loading for a game without a server. Does nothing if loading has started already.</summary>
    public void StartDLC() => StartDLC("local");

    /// <param name="dlcListVersion">The version of the content that the server uses.</param>
    public void StartDLC(int dlcListVersion) => StartDLC(FormatVersion(dlcListVersion));

    /// <summary>Returns whether loading has started with another version of the downloaded content, so that the scene must be reloaded.</summary>
    internal bool HasOtherVersionThan(int dlcListVersion)
        => IsStarted && GameEnvironment.GetVokSettings().EnableDLC && version != FormatVersion(dlcListVersion);

    /// <summary>Returns whether all operations with this tag are done. Returns false before the operations start.</summary>
    public bool IsTagDone(string tag)
    {
        lock (operationDict)
            return startedAsyncLoad && operationDict.Values.All(operation => operation.Tag != tag);
    }

    /// <summary>
    /// Opens the files of the masters. Must be called on the main thread. The returned action reads the files and can run on any thread.
    /// </summary>
    private static Action OpenMasters()
    {
        var master = OpenMasterFile(GameEnvironment.MasterPath);
        var spells = OpenMasterFile(GameEnvironment.SpellTypePath);
        var loadExtra = OpenExtraMasters();
        return () =>
        {
            DebugUtils.Measure(() => Masters.LoadAll(master), "LoadMaster");
            Masters.LoadSpells(spells);
            // The extra masters are loaded last, because Masters.LoadAll marks them as outdated.
            loadExtra();
        };
    }

    /// <summary>Like <see cref="OpenMasters"/>, but only for the extra masters.</summary>
    private static Action OpenExtraMasters()
    {
        if (!EnvironmentUtils.IS_LOAD_EXTRA_MAPELEMENT_MASTER)
            return static () => { };
        var extra = OpenMasterFile(GameEnvironment.ExtraMapElementMasterPath);
        return () =>
        {
            ExtraMapElementMasters.Instance.Initialize();
            DebugUtils.Measure(() => ExtraMapElementMasters.Instance.LoadAll(extra), "LoadExtraMapElementMaster");
        };
    }

    private static MemoryStream OpenMasterFile(string path)
    {
        var asset = Resources2.Load<TextAsset>(path, allowNull: false)!;
        // The release only affects the cache: the bytes of the asset stay valid.
        Resources2.Release(asset);
        return new MemoryStream(asset.Bytes);
    }

    private static string FormatVersion(int dlcListVersion) => dlcListVersion.ToString(CultureInfo.InvariantCulture);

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
        // Without downloads, packs that were downloaded earlier aren't used and only occupy disk space.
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
            Time.TargetFrameRate = Math.Max(frameRate, MinFrameRate);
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

    /// <summary>
    /// Starts loading with the first call, and removes operations that have ended. If an operation has failed, returns its error, and the caller must
    /// stop loading.
    /// </summary>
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
        // Each operation has up to three steps: on the main thread, on a background thread, and again on the main thread.
        Action? loadMasters = null;
        EnqueueAsyncOperation("Master", () => loadMasters = OpenMasters(), () =>
        {
            loadMasters!();
            MastersLoaded?.Invoke();
        }, null, "");
        Func<Action>? readSounds = null;
        Action? applySounds = null;
        EnqueueAsyncOperation("Sound", () => readSounds = OpenSounds?.Invoke(), () =>
        {
            WaitForSounds();
            applySounds = readSounds?.Invoke();
        }, () => applySounds?.Invoke(), "");
        EnqueueAsyncOperation("Loader", LoadingStarted, null, null, "");
    }

    /// <summary>Waits for all operations with the tag "sound". Currently no operation has this tag, so it returns immediately.</summary>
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
