using System.Collections.Concurrent;
using Tovari.Engine;

namespace Tovari;

/// <summary>Saves and loads the player's record and other files on this machine, and loads the bases that are part of the game.</summary>
public partial class GameLogicComponent
{
    /// <summary>Time until most changes are saved, in seconds. Several changes within this time are saved together.</summary>
    private const float SaveDelay = 2;

    private const int InitialCardCount = 10;

    // Each array lists the files for one kind of data. They are written in turn, and the newest readable file is loaded.
    public static readonly string[] userFilenames = ["u1.dat", "u2.dat", "u3.dat"];
    public static readonly string[] fieldFilenames = ["t1.dat", "t2.dat"];
    public static readonly string[] termsOfServiceConditionFilenames = ["tos.dat"];
    public static readonly string[] soundSettingFilenames = SoundSetting.Filenames;
    public static readonly string[] attributionFilenames = ["af.dat"];
    public static readonly string[] clientLogFilenames = ClientLogRecorder.Filenames;
    public static readonly string[] sendLogFilenames = ["sl.dat"];
    public static readonly string[] popupStatusFilenames = ["ps.dat"];
    public static readonly string[] battleLessonFilenames = ["bl.dat"];

    /// <summary>The tutorial map that was loaded last. It must not be saved as the player's record.</summary>
    private Player? tutorialPlayer;

    /// <summary>Data that couldn't be written. The key is the first of the file names.</summary>
    internal ConcurrentDictionary<string, (string[] Filenames, byte[] Data)> UnsavedFiles { get; } = [];

    private int? savedGemAmount;

    /// <summary>Number of the newest records to skip: they can be read, but their towns can't be built.</summary>
    private int unplayableRecordCount;

    /// <summary>Whether the player starts with a new record because no saved one could be read.</summary>
    internal bool HasLostRecord { get; private set; }

    /// <summary>The player's own record while a tutorial map replaces it; otherwise null.</summary>
    public Player? TutorialBackupPlayer { get; set; }

    /// <summary>Saves the player's record, unless it is stored on a server or belongs to a tutorial map.</summary>
    public void SaveUser(Player player)
    {
        if (UseNetwork() || player == tutorialPlayer)
            return;
        var stream = new MemoryStream();
        if (SerializeUtils.SerializeObject(stream, player) && SerializeUtils.SerializeObject(stream, new LocalPlayerData(player)))
            FileUtils.SaveLatestFile(userFilenames, stream.ToArray());
        else
            ShowSaveFailure();
    }

    public void ForceSaveAll()
    {
        CancelInvoke(nameof(ForceSaveAll));
        // Don't overwrite a good record with one whose town may be impossible to build. In the tutorial, the town is built later, so save anyway, unless
        // newer records were skipped.
        if (!IsInitialized && (unplayableRecordCount > 0 || Player.Instance is not { TutorialData.IsNotOver: true }))
        {
            SaveSoon();
            return;
        }
        if ((TutorialBackupPlayer ?? Player.Instance) is not { } player)
            return;
        savedGemAmount = player.Resources.Gems?.Amount;
        SaveUser(player);
    }

    /// <summary>Tries again to write the files that couldn't be written.</summary>
    /// <returns>False if that fails again. The player then sees the error message again.</returns>
    private bool SaveUnsavedFiles()
    {
        foreach (var (filenames, data) in UnsavedFiles.Values)
            FileUtils.SaveLatestFile(filenames, data);
        // A handler of FileUtils.SavedObservers has removed the entries of files that could be written.
        return UnsavedFiles.IsEmpty;
    }

    internal void StoreUnsavedFile(string[] filenames, byte[] data)
    {
        UnsavedFiles[filenames[0]] = (filenames, data);
        ShowSaveFailure();
    }

    /// <summary>Can be called on any thread. The dialog opens on the main thread.</summary>
    private void ShowSaveFailure() => World.Post(() => ShowRestartDialog("エラー",
        "セーブデータの書き込みに失敗しました。ストレージ残量を確認してもう一度お試しください。", false, false));

    /// <summary>
    /// Saves the record soon, or immediately if the number of gems has changed. Call this after changes that aren't player commands.
    /// </summary>
    public void SaveSoon()
    {
        if (IsInitialized && (TutorialBackupPlayer ?? Player.Instance)?.Resources.Gems?.Amount != savedGemAmount)
            ForceSaveAll();
        else if (!IsInvokePending(nameof(ForceSaveAll)))
            Invoke(ForceSaveAll, SaveDelay);
    }

    /// <summary>Returns the content of a separately saved field; null if there is none. The game itself never saves one.</summary>
    public byte[]? LoadLatestField() => FileUtils.LoadLatestFile(fieldFilenames);

    /// <summary>Loads the player's saved record, or creates a new one.</summary>
    public Player LoadUser()
    {
        HasLostRecord = false;
        if (!Array.Exists(userFilenames, static filename => FileUtils.Exists(filename)))
            return CreateSamplePlayer();
        if (ReadRecords().Skip(unplayableRecordCount).FirstOrDefault() is { } saved)
        {
            // In the tutorial, no obstacles grow while the player is away.
            saved.Field.CreateObstacles(silent: saved.TutorialData.IsNotOver);
            return saved;
        }
        LogService.LogWarning("None of the player's saved records can be read. Renaming the files and starting with a new record.");
        FileUtils.RenameUnreadable(userFilenames);
        HasLostRecord = true;
        return CreateSamplePlayer();
    }

    /// <summary>
    /// Restarts with an older record, because the town of the latest one couldn't be built. If there is no older one, the player is asked what to do.
    /// </summary>
    /// <returns>False if a field was already built in this session, or if the record isn't from a file.</returns>
    internal bool TryStartWithOlderRecord()
    {
        if (UseNetwork() || IsInitialized || !Array.Exists(userFilenames, static filename => FileUtils.Exists(filename)))
            return false;
        unplayableRecordCount++;
        if (!ReadRecords().Skip(unplayableRecordCount).Any())
        {
            ShowTownFailure();
            return true;
        }
        IsLoadedOnce = false;
        StartNormalGame();
        // After the start, because the loading screen would hide the message.
        ShowNotificationAfterLoad(new NotificationLabelUIAction("最新の記録を読み込めませんでした。一つ前の記録で始めます。", Color.White));
        return true;
    }

    /// <summary>Loads a tutorial map, which replaces the player's base or is attacked by him.</summary>
    public Player LoadTutorialUser(int tutorialMapId)
    {
        TargetUser = tutorialMapId;
        return tutorialPlayer = LoadBase(MainStoryData.TutorialIdToFilename(tutorialMapId), "チュートリアル");
    }

    /// <summary>Replaces the player's record with a tutorial map until <see cref="SendAdvanceTutorialStepCommand"/> is called.</summary>
    public void LoadBackedUpTutorialUser(int tutorialMapId)
    {
        TutorialBackupPlayer = Player.Instance;
        SetPlayerInstance(LoadTutorialUser(tutorialMapId));
    }

    /// <summary>Loads the defender of a stage.</summary>
    internal Player LoadStagePlayer(int stageId) => LoadBase(AllStoryData.StageIdToFilename(stageId), AllStoryData.GetStageById(stageId).name);

    internal Player LoadFreeBattleTown(FreeBattleTown town) => LoadBase(town.Filename, $"対戦 {town.Level}-{town.Number}");

    /// <summary>Returns the player's readable saved records, newest first.</summary>
    private static IEnumerable<Player> ReadRecords() => FileUtils.LoadFilesNewestFirst(userFilenames).Select(ReadRecord).OfType<Player>();

    private static Player? ReadRecord(byte[] data)
    {
        try
        {
            var stream = new MemoryStream(data);
            if (!SerializeUtils.DeserializeObject<Player>(stream, out var player))
                return null;
            // Records of older versions end here.
            if (stream.Position < stream.Length && SerializeUtils.DeserializeObject<LocalPlayerData>(stream, out var local))
                local!.CopyTo(player!);
            player!.ResetFutureStartTimes(TimeService.UtcNow);
            return player;
        }
        catch (Exception error)
        {
            LogService.LogWarning("A saved record of the player can't be read: " + error);
            return null;
        }
    }

    /// <summary>Loads a base that is part of the game. Throws if that fails, because no other base may replace it.</summary>
    private static Player LoadBase(string filename, string name)
    {
        if (FileUtils.LoadTextMasterBytes(filename, out var data) && SerializeUtils.DeserializeObject<Player>(new MemoryStream(data!), out var player))
            return player!;
        throw new VokCommonException($"「{name}」の街を読み込めませんでした。");
    }

    /// <summary>Returns a copy without the data that isn't serialized, such as spells. If copying fails, returns the player himself.</summary>
    public Player ClonePlayer(Player player)
    {
        var stream = new MemoryStream();
        if (!SerializeUtils.SerializeObject(stream, player))
            return player;
        stream.Position = 0;
        return SerializeUtils.DeserializeObject<Player>(stream, out var clone) ? clone! : player;
    }

    public static SoundSetting LoadSoundSetting() => SoundSetting.Load();

    public static void SaveSoundSetting(SoundSetting setting) => setting.Save();

    /// <summary>Deletes the player's record and other files about his game, but not his login credentials.</summary>
    public void DeleteAllFiles()
    {
        foreach (var filenames in (string[][])[fieldFilenames, userFilenames, soundSettingFilenames, popupStatusFilenames, battleLessonFilenames])
            FileUtils.DeleteFiles(filenames);
        UnfinishedBattle.Delete();
        PendingStoryScene.Delete();
    }

    /// <summary>Creates the record of a new player, whose production buildings already contain the resources of an hour.</summary>
    public Player CreateSamplePlayer() => CreateNewPlayer(1, "テストユーザー");

    internal static Player CreateNewPlayer(long userId, string name)
    {
        var player = new Player(userId, name, fillField: true);
        player.InitializeCards(userId, [.. Enumerable.Repeat(Player.INITIAL_CARD_ID, InitialCardCount)]);
        foreach (var producer in player.Field.MapElements.OfType<ResourceProduceBuilding>())
            (producer.StoredResource as TimedResource)?.SetAmount(producer.ResourcePerHour, TimeService.UtcNow);
        return player;
    }
}
