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
    private readonly ProgressSetEstimate resLoadSet = new(140);
    private bool started;

    /// <summary>Everything is ready.</summary>
    public bool IsFullyDone { get; private set; }

    public float ResourceLoadingProgress => resLoadSet.Progress;

    public bool IsDoneLoadingResources => started && operationDict.Count == 0;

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

    /// <summary>Files are read on the main thread. What this gives can run on any.</summary>
    private static Action ReadMasters()
    {
        var (master, extra) = (Open(GameEnvironment.MasterPath), Open(GameEnvironment.ExtraMapElementMasterPath));
        var spells = Open(GameEnvironment.SpellTypePath);
        return () =>
        {
            Masters.LoadAll(master);
            Masters.LoadSpells(spells);
            // After the others, which make these out of date.
            ExtraMapElementMasters.Instance.Initialize();
            ExtraMapElementMasters.Instance.LoadAll(extra);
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
        LogService.LogOnClient("DLC開始");
        Action? loadMasters = null;
        EnqueueAsyncOperation("Master", new AsyncOperationSimple(() => loadMasters = ReadMasters(), () => loadMasters!(), null, ""));
        EnqueueAsyncOperation("Sound", new AsyncOperationSimple(SoundManager.Load, static () => { }, null, ""));
        while (operationDict.Count > 0)
        {
            yield return null;
            if (Sweep() is not { } error)
                continue;
            LogService.LogError("DLC Failure: " + error);
            GameEnvironment.GetGameLogicComponent()?.ShowRestartDialog("情報", FailureMessage, native: true, isMaint: false);
            yield break;
        }
        UIUtils.UpdateUIStrings(isLocal: false);
        LogService.LogOnClient("DLC完了");
        IsFullyDone = true;
    }

    private void EnqueueAsyncOperation(string name, AsyncOperationSimple operation)
    {
        operationDict.Add(name, operation);
        resLoadSet.AddToProcess(RES_VALUE);
        resLoadSet.AddLoadStart(name, TimeService.UtcNow, RES_VALUE, overwrite: true);
        StartCoroutine(operation.Run());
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
