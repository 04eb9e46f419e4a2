using System.Collections.Concurrent;
using Tovari.Engine;

namespace Tovari;

/// <summary>The small files that a session keeps on this machine.</summary>
public partial class GameLogicComponent
{
    /// <summary>Several changes in a row are one save.</summary>
    private const float SaveDelay = 2;

    private const int SampleCards = 10;

    // Each set rotates over its names; the newest readable one counts.
    public static readonly string[] userFilenames = ["u1.dat", "u2.dat", "u3.dat"];
    public static readonly string[] fieldFilenames = ["t1.dat", "t2.dat"];
    public static readonly string[] termsOfServiceConditionFilenames = ["tos.dat"];
    public static readonly string[] soundSettingFilenames = SoundSetting.Filenames;
    public static readonly string[] attributionFilenames = ["af.dat"];
    public static readonly string[] clientLogFilenames = ClientLogRecorder.Filenames;
    public static readonly string[] sendLogFilenames = ["sl.dat"];
    public static readonly string[] popupStatusFilenames = ["ps.dat"];
    public static readonly string[] battleLessonFilenames = ["bl.dat"];

    /// <summary>The record that a map of the tutorial put in the place of the player's own.</summary>
    private Player? tutorialPlayer;

    /// <summary>What the disk refused last, by the first name of its set. Logs are saved from several threads.</summary>
    internal ConcurrentDictionary<string, (string[] Filenames, byte[] Data)> RefusedFiles { get; } = [];

    private int? savedGems;

    /// <summary>How many of the newest records could be read, but not played.</summary>
    private int unplayableRecords;

    /// <summary>Whether the player begins anew because no saved record could be read.</summary>
    internal bool HasLostRecord { get; private set; }

    /// <summary>The player's own record while a map of the tutorial stands in for it.</summary>
    public Player? TutorialBackupPlayer { get; set; }

    /// <summary>Online the record lives on the server. A map of the tutorial is nobody's base and never saved.</summary>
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
        // A record whose town can't be built mustn't take the place of a sound one. The tutorial begins before there is a town.
        if (!IsInitialized && Player.Instance is not { TutorialData.IsNotOver: true })
        {
            SaveSoon();
            return;
        }
        if ((TutorialBackupPlayer ?? Player.Instance) is not { } player)
            return;
        savedGems = player.Resources.Gems?.Amount;
        SaveUser(player);
    }

    /// <summary>Tries again to write what the disk refused.</summary>
    /// <returns>False if it still does; the player is told again.</returns>
    private bool SaveRefusedFiles()
    {
        foreach (var (filenames, data) in RefusedFiles.Values)
            FileUtils.SaveLatestFile(filenames, data);
        return RefusedFiles.IsEmpty;
    }

    internal void KeepRefusedFile(string[] filenames, byte[] data)
    {
        RefusedFiles[filenames[0]] = (filenames, data);
        ShowSaveFailure();
    }

    /// <summary>Logs are saved from several threads; dialogs belong to the main one.</summary>
    private void ShowSaveFailure() => World.Post(() => ShowRestartDialog("エラー",
        "セーブデータの書き込みに失敗しました。ストレージ残量を確認してもう一度お試しください。", false, false));

    /// <summary>For every change of the player's record that isn't a player command. What gems were paid for is saved at once.</summary>
    public void SaveSoon()
    {
        if (IsInitialized && (TutorialBackupPlayer ?? Player.Instance)?.Resources.Gems?.Amount != savedGems)
            ForceSaveAll();
        else if (!IsInvoking(nameof(ForceSaveAll)))
            Invoke(ForceSaveAll, SaveDelay);
    }

    /// <summary>A field that was kept by itself, if there is one.</summary>
    public byte[]? LoadLatestField() => FileUtils.LoadLatestFile(fieldFilenames);

    /// <summary>The player's saved record, or a new one.</summary>
    public Player LoadUser()
    {
        HasLostRecord = false;
        if (!Array.Exists(userFilenames, static filename => FileUtils.Exists(filename)))
            return CreateSamplePlayer();
        if (ReadRecords().Skip(unplayableRecords).FirstOrDefault() is { } saved)
        {
            // Nothing may stand in the way of the first lessons.
            saved.Field.CreateObstacles(silent: saved.TutorialData.IsNotOver);
            return saved;
        }
        LogService.LogWarning("The player's record can't be read: it is set aside, and a new one begins");
        FileUtils.SetAside(userFilenames);
        unplayableRecords = 0;
        HasLostRecord = true;
        return CreateSamplePlayer();
    }

    /// <summary>Some faults of a record show only when its town is built. Without a sound one the player begins anew.</summary>
    /// <returns>False when the present one had its town already, or isn't from a file.</returns>
    internal bool TryStartWithOlderRecord()
    {
        if (UseNetwork() || IsInitialized || !Array.Exists(userFilenames, static filename => FileUtils.Exists(filename)))
            return false;
        unplayableRecords++;
        if (ReadRecords().Skip(unplayableRecords).Any())
            new NotificationLabelUIAction("最新の記録を読み込めませんでした。一つ前の記録で始めます。", Color.White).Perform();
        IsLoadedOnce = false;
        StartNormalGame();
        return true;
    }

    /// <summary>A map of the tutorial in the place of the player's base.</summary>
    public Player LoadTutorialUser(int tutorialMapId)
    {
        TargetUser = tutorialMapId;
        return tutorialPlayer = LoadBase(MainStoryData.TutorialIdToFilename(tutorialMapId), "チュートリアル");
    }

    /// <summary>The player's own record comes back with <see cref="SendAdvanceTutorialStepCommand"/>.</summary>
    public void LoadBackedUpTutorialUser(int tutorialMapId)
    {
        TutorialBackupPlayer = Player.Instance;
        SetPlayerInstance(LoadTutorialUser(tutorialMapId));
    }

    /// <summary>The defender of a stage of the stories.</summary>
    internal Player LoadStagePlayer(int stageId) => LoadBase(AllStoryData.StageIdToFilename(stageId), AllStoryData.GetStageById(stageId).name);

    internal Player LoadFreeBattleTown(FreeBattleTown town) => LoadBase(town.Filename, $"対戦 {town.Level}-{town.Number}");

    /// <summary>The player's saved records that can be read, the newest first.</summary>
    private static IEnumerable<Player> ReadRecords() => FileUtils.LoadFiles(userFilenames).Select(ReadRecord).OfType<Player>();

    private static Player? ReadRecord(byte[] data)
    {
        try
        {
            var stream = new MemoryStream(data);
            if (!SerializeUtils.DeserializeObject<Player>(stream, out var player))
                return null;
            // Records from before there was more end here.
            if (stream.Position < stream.Length && SerializeUtils.DeserializeObject<LocalPlayerData>(stream, out var local))
                local!.GiveTo(player!);
            player!.ForgetFuture(TimeService.UtcNow);
            return player;
        }
        catch (Exception error)
        {
            LogService.LogWarning("A record of the player has faults: " + error);
            return null;
        }
    }

    /// <summary>A base that came with the game. A battle against anything else in its place would be a lie.</summary>
    private static Player LoadBase(string filename, string name)
    {
        if (FileUtils.LoadTextMasterBytes(filename, out var data) && SerializeUtils.DeserializeObject<Player>(new MemoryStream(data!), out var player))
            return player!;
        throw new VokCommonException($"「{name}」の街を読み込めませんでした。");
    }

    /// <summary>The player himself when his record can't be written down or read again.</summary>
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

    public void DeleteAllFiles()
    {
        foreach (var filenames in (string[][])[fieldFilenames, userFilenames, soundSettingFilenames, popupStatusFilenames, battleLessonFilenames])
            FileUtils.DeleteFiles(filenames);
        UnfinishedBattle.Forget();
        UntoldStory.Forget();
    }

    /// <summary>What a newcomer starts with. His fields are ripe, so that the town gives him something on the first morning.</summary>
    public Player CreateSamplePlayer() => CreateNewcomer();

    internal static Player CreateNewcomer()
    {
        var player = new Player(1, "テストユーザー", fillField: true);
        player.InitializeCards(player.Id, [.. Enumerable.Repeat(Player.INITIAL_CARD_ID, SampleCards)]);
        foreach (var producer in player.Field.MapElements.OfType<ResourceProduceBuilding>())
            (producer.StoredResource as TimedResource)?.SetAmount(producer.ResourcePerHour, TimeService.UtcNow);
        return player;
    }
}
