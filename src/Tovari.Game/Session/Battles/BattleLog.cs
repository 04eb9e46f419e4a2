using System.Collections;

namespace Tovari;

/// <summary>Stores the last battles on this machine, so that they can be watched again without a server.</summary>
internal sealed class BattleLog(GameLogicComponent session)
{
    private const string SummariesFilename = "bh.dat";
    private const int MaxBattles = 10;

    private Player? attacker;
    private Player? defender;
    private int[] spellTypeIds = [];
    private List<BattleHistorySummary>? summaries;
    private IEnumerator? saveRoutine;

    /// <summary>The stored battles, newest first.</summary>
    public List<BattleHistorySummary> Summaries => summaries ??= Load<BattleHistories>(SummariesFilename)?.BattleHistorySummaries ?? [];

    /// <summary>Returns the file name for a battle. The newest battle overwrites the oldest.</summary>
    public static string GetFilename(long replayId) => $"lb{replayId % MaxBattles}.dat";

    /// <summary>Copies both players before the battle changes them.</summary>
    public void CopyPlayers(Player attacking, Player attacked)
    {
        (attacker, defender) = (session.ClonePlayer(attacking), session.ClonePlayer(attacked));
        spellTypeIds = [.. attacking.Spells.Select(static spell => spell.SpellType.Id)];
    }

    /// <summary>Saves the battle in several steps, one per frame.</summary>
    public IEnumerator Save(BattlePlayer battle) => saveRoutine = SaveInSteps(battle);

    /// <summary>Completes the current save immediately, before its coroutine is stopped.</summary>
    public void FinishSaving()
    {
        while (saveRoutine?.MoveNext() == true)
        {
        }
        saveRoutine = null;
    }

    /// <summary>Returns null if the file is missing or unreadable.</summary>
    public LoggedBattle? Load(long replayId)
    {
        var battle = Load<LoggedBattle>(GetFilename(replayId));
        battle?.RestoreSpells();
        return battle;
    }

    private IEnumerator SaveInSteps(BattlePlayer battle)
    {
        // Start in the next frame, because the frame in which the battle ends is already slow.
        yield return null;
        // If the player gives up, no recorded input ends the battle, so the replay needs the final time.
        battle.EventRecorder.SetFinalGameTime(Math.Min(battle.Scheduler.GameTime, BattleStatus.MATCH_DURATION));
        var replay = new Replay(battle.EventRecorder, attacker!.SelectedTeamIndex, session.RngSeed, session.BattleStartTime);
        replay.SetPlayers(attacker, defender!);
        var stream = new MemoryStream();
        if (!SerializeUtils.SerializeObject(stream, new LoggedBattle { StageId = battle.SingleStageId, Replay = replay, SpellTypeIds = spellTypeIds }))
            yield break;
        yield return null;
        var summary = CreateSummary(battle);
        if (!FileUtils.SaveWithMD5(GetFilename(summary.ReplayId), stream))
            yield break;
        Summaries.Insert(0, summary);
        if (Summaries.Count > MaxBattles)
            Summaries.RemoveAt(MaxBattles);
        FileUtils.SaveWithMD5(SummariesFilename, new MemoryStream(SerializeUtils.GetByteArray(new BattleHistories(Summaries))));
    }

    private static T? Load<T>(string filename) where T : class
        => FileUtils.Exists(filename) && FileUtils.LoadWithMD5(filename, false, out var stream)
            && SerializeUtils.DeserializeObject<T>(stream!, out var content) ? content : null;

    /// <summary>Returns the id of the card type whose picture represents the battle; 0 for none.</summary>
    private int GetPictureCardTypeId() => session.IsSinglePlayer
        ? AllStoryData.GetStoryData(session.TargetUser).GetStageRecord(session.TargetUser)?.VisualCardId ?? 0
        : FreeBattleTown.GetLeader(defender!).Type.Id;

    private BattleHistorySummary CreateSummary(BattlePlayer battle)
    {
        var (status, result) = (battle.BattleStatus, battle.BattleResult);
        var id = Summaries is [var latest, ..] ? latest.ReplayId + 1 : 1;
        return new BattleHistorySummary
        {
            BattleHistoryId = id,
            ReplayId = id,
            ReplayVersion = Masters.VERSION,
            // ANDROID is the platform type of this program on all machines.
            BuildVersionAndroid = ApplicationUtils.GetBuildNumber(),
            OwnerName = session.IsSinglePlayer ? AllStoryData.GetStageById(session.TargetUser).name : defender!.Name,
            LeaderCardTypeId = GetPictureCardTypeId(),
            StealGold = status.GetStolenResourceByType(ResourceType.Gold).Amount,
            StealWheat = status.GetStolenResourceByType(ResourceType.Wheat).Amount,
            StealMilk = status.GetStolenResourceByType(ResourceType.Milk).Amount,
            BreakPercent = result.CurrentValue,
            Stars = result.CurrentStars,
            IsWin = result.Won,
            BattleTime = result.BattleEndTime / Scheduler.FIXED_FPS,
            CreateDate = TimeService.UtcNow,
        };
    }
}

/// <summary>A stored battle: its replay, and data that the replay doesn't contain.</summary>
[WireType]
public class LoggedBattle
{
    /// <summary>Id of the attacked stage; -1 for a free battle.</summary>
    public int StageId { get; set; }

    public Replay? Replay { get; set; }

    /// <summary>Ids of the attacker's spell types, because serialized players have no spells.</summary>
    public int[]? SpellTypeIds { get; set; }

    public void RestoreSpells()
    {
        if (SpellTypeIds == null || Replay?.AttackingPlayer?.Field.GetBuildingByType(MapType.MagicLaboratory) is not MagicLaboratory laboratory)
            return;
        foreach (var id in SpellTypeIds)
        {
            // The current master records may not contain the spell. Replays that were recorded with other master records are rejected later.
            if (Master<SpellType>.GetOrDefault(id) is { } type)
                laboratory.RegisterSpell(type);
        }
    }
}
