namespace Tovari.Server;

/// <summary>Data on the users' battles for stages.</summary>
public sealed class StageBattles
{
    /// <summary>Unfinished battles by user id, each as its last serialized report.</summary>
    public Dictionary<long, byte[]> Unfinished { get; set; } = [];

    /// <summary>Start of the last settled battle, by user id.</summary>
    public Dictionary<long, DateTime> LastStarts { get; set; } = [];

    /// <summary>The stages that each user has attacked, by user id. Includes defeats, which aren't saved in the players' records.</summary>
    public Dictionary<long, HashSet<int>> Attacked { get; set; } = [];

    public void AddSettledBattle(long userId, int stageId, DateTime start)
    {
        Unfinished.Remove(userId);
        LastStarts[userId] = start;
        if (!Attacked.TryGetValue(userId, out var stages))
            Attacked[userId] = stages = [];
        stages.Add(stageId);
    }
}

/// <summary>Settles reported battles for stages: their costs, loot and rewards.</summary>
internal sealed class StageReports(GameServer server)
{
    private StageLoot Loot => server.GetState<StageLoot>();

    private StageBattles Battles => server.GetState<StageBattles>();

    private RaidBossMaps RaidBossMaps => new(server);

    public static bool IsRaid(ReportCampaignResultCommand.IArguments report) => AllStoryData.GetCategory(report.StageNum) == CampaignData.StageCategory.RaidBossEvent;

    /// <summary>Saves an intermediate report of a battle.</summary>
    public void SaveReport(Account account, ReportCampaignResultCommand.IArguments report)
    {
        Battles.Unfinished[account.Id] = SerializeUtils.GetByteArray(report);
        server.Save<StageBattles>();
    }

    /// <summary>
    /// Returns whether this battle has been settled already, so that a repeated report pays nothing. Throws for a battle that began before the last
    /// settled one.
    /// </summary>
    public bool HasSettled(Account account, ReportCampaignResultCommand.IArguments report)
    {
        var last = Battles.LastStarts.GetValueOrDefault(account.Id);
        return report.BattleStartTime >= last ? report.BattleStartTime == last : throw new VokServiceException("A later battle has been settled already");
    }

    /// <param name="fight">Simulates the battle with the given copy of the player, which is dropped if an exception occurs.</param>
    public ReportCampaignResult Settle(Account account, ReportCampaignResultCommand.IArguments report, Func<Player, StageBattle> fight)
    {
        var stageId = report.StageNum;
        var attacker = SavedRecord.Read(SavedRecord.Write(account.Player));
        var stageBattle = fight(attacker);
        var battle = stageBattle.Battle;
        var receivedRewards = StageSettlement.GetReceivedRewards(attacker, stageId);
        StageSettlement.SubtractBattleCost(attacker, stageId, battle);
        attacker.StageResults.UpdateResult(stageId, new(battle.BattleResult.CurrentStars, battle.BattleResult.BattleEndTime), TimeService.UtcNow);
        StageSettlement.AddLoot(attacker, battle);
        new Letters(server).GiveOrSend(account, attacker, StageSettlement.ClaimNewRewards(attacker, stageId, battle.BattleResult, receivedRewards));
        account.Player = attacker;
        server.Accounts.Save(account);
        Battles.AddSettledBattle(account.Id, stageId, report.BattleStartTime);
        server.Save<StageBattles>();
        Loot.AddTaken(account.Id, stageId, battle.BattleStatus.GetSimpleStolenResourceDict());
        server.Save<StageLoot>();
        var isRaid = IsRaid(report);
        if (AllStoryData.GetCategory(stageId) == CampaignData.StageCategory.ScoreEvent)
            new ScoreCourses(server).CountBattle(account, AllStoryData.GetStageById(stageId), stageBattle);
        else if (!isRaid)
            new ClearTimes(server).AddVictory(account, stageBattle);
        return new ReportCampaignResult(attacker.Resources, []) { RaidBossBattleResult = isRaid ? RaidBossMaps.CountBattle(account, report, battle.BattleResult) : null };
    }

    /// <summary>
    /// Settles the unfinished battles of players who have disconnected. Each battle is simulated to its end with the inputs reported so far, so that
    /// its result counts in spite of the lost connection, also for the other members of a raid.
    /// </summary>
    public void EndAbandonedBattles()
    {
        foreach (var account in Battles.Unfinished.Keys.Select(server.Accounts.Find).OfType<Account>().Where(static account => account.Session == null).ToList())
            EndAbandonedBattle(account);
    }

    public void EndAbandonedBattle(Account account)
    {
        if (!Battles.Unfinished.Remove(account.Id, out var bytes))
            return;
        server.Save<StageBattles>();
        try
        {
            server.ChangePlayer(account, _ => EndAbandonedBattle(account, SerializeUtils.GetObject<ReportCampaignResultCommand.IArguments>(bytes)!));
        }
        catch (Exception error)
        {
            // The player must be able to log in even if his report is invalid.
            server.LogError(error);
        }
    }

    private void EndAbandonedBattle(Account account, ReportCampaignResultCommand.IArguments report)
    {
        if (HasSettled(account, report) || IsRaid(report) && RaidBossMaps.FindResult(account, report) != null)
            return;
        TimeService.CommandTime = TimeService.UtcNow;
        try
        {
            Settle(account, report, attacker => BattleSimulator.FightToEnd(attacker, Loot.GetRemaining(account.Id, report.StageNum), report));
            // The client would have sent this command after the battle.
            new UpdateSingleBattleResultCommand().Execute(account.Player);
        }
        finally
        {
            TimeService.CommandTime = default;
        }
    }
}
