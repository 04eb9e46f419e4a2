namespace Tovari.Server;

/// <summary>Gives players what their battles for stages bring.</summary>
internal sealed class StageReports(GameServer server)
{
    private StageLoot Loot => server.State<StageLoot>();

    private RaidBossMaps RaidBossMaps => new(server);

    public static bool IsRaid(ReportCampaignResultCommand.IArguments report) => AllStoryData.GetCategory(report.StageNum) == CampaignData.StageCategory.RaidBossEvent;

    /// <param name="fight">Gets a copy of the attacker: a battle changes him, and if it is refused, nothing may have happened.</param>
    public ReportCampaignResult Settle(Account account, ReportCampaignResultCommand.IArguments report, Func<Player, StageBattle> fight)
    {
        var stageId = report.StageNum;
        var attacker = SavedRecord.Read(SavedRecord.Write(account.Player));
        var fought = fight(attacker);
        var battle = fought.Driver;
        var marks = StagePay.GetMarks(attacker, stageId);
        StagePay.Charge(attacker, stageId, battle);
        attacker.StageResults.UpdateResult(stageId, new(battle.BattleResult.CurrentStars, battle.BattleResult.BattleEndTime), TimeService.UtcNow);
        StagePay.TakeLoot(attacker, battle);
        battle.BattleResult.TrySetRewards(attacker, StagePay.Earn(attacker, stageId, battle.BattleResult, marks), ResourceChangeReason.UNKNOWN);
        account.Player = attacker;
        server.Accounts.Save(account);
        Loot.Take(account.Id, stageId, battle.BattleStatus.GetSimpleStolenResourceDict());
        server.Save<StageLoot>();
        var isRaid = IsRaid(report);
        if (AllStoryData.GetCategory(stageId) == CampaignData.StageCategory.ScoreEvent)
            new ScoreCourses(server).Count(account, AllStoryData.GetStageById(stageId), fought);
        else if (!isRaid)
            new ClearTimes(server).Enter(account, fought);
        return new ReportCampaignResult(attacker.Resources, []) { RaidBossBattleResult = isRaid ? RaidBossMaps.Count(account, report, battle.BattleResult) : null };
    }

    /// <summary>
    /// Those who have left in the middle of a raid battle: what they had done by then is fought to its end, as others wait for it. Call it
    /// before they come back, since their records must be complete when they see them.
    /// </summary>
    public void EndLeftRaids()
    {
        foreach (var account in RaidBossMaps.FindUnfinished().Where(static account => account.Session == null).ToList())
            EndLeftRaid(account);
    }

    public void EndLeftRaid(Account account)
    {
        if (RaidBossMaps.TakeUnfinished(account) is not { } report)
            return;
        try
        {
            server.Act(account, _ => EndLeftRaid(account, report));
        }
        catch (Exception error)
        {
            // Inputs that no game makes. They mustn't keep him out.
            server.Note(error);
        }
    }

    private void EndLeftRaid(Account account, ReportCampaignResultCommand.IArguments report)
    {
        if (RaidBossMaps.FindResult(account, report) != null)
            return;
        TimeService.CommandTime = TimeService.UtcNow;
        try
        {
            Settle(account, report, attacker => Referee.FightOn(attacker, Loot.GetLeft(account.Id, report.StageNum), report));
        }
        finally
        {
            TimeService.CommandTime = default;
        }
    }
}
