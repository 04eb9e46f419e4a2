namespace Tovari.Server;

/// <summary>What is known of each user's battles for stages.</summary>
public sealed class StageBattles
{
    /// <summary>By user: the last that was heard of a battle which isn't over, as it travels.</summary>
    public Dictionary<long, byte[]> Unfinished { get; set; } = [];

    /// <summary>By user: when the last battle that was paid for began.</summary>
    public Dictionary<long, DateTime> LastStarts { get; set; } = [];
}

/// <summary>Gives players what their battles for stages bring.</summary>
internal sealed class StageReports(GameServer server)
{
    private StageLoot Loot => server.State<StageLoot>();

    private StageBattles Battles => server.State<StageBattles>();

    private RaidBossMaps RaidBossMaps => new(server);

    public static bool IsRaid(ReportCampaignResultCommand.IArguments report) => AllStoryData.GetCategory(report.StageNum) == CampaignData.StageCategory.RaidBossEvent;

    /// <summary>Keeps what is heard of a battle that goes on.</summary>
    public void Remember(Account account, ReportCampaignResultCommand.IArguments report)
    {
        Battles.Unfinished[account.Id] = SerializeUtils.GetByteArray(report);
        server.Save<StageBattles>();
    }

    /// <summary>A lost line can bring a report twice. Nobody fights two battles at once, so an older one can't be true.</summary>
    public bool HasCounted(Account account, ReportCampaignResultCommand.IArguments report)
    {
        var last = Battles.LastStarts.GetValueOrDefault(account.Id);
        return report.BattleStartTime >= last ? report.BattleStartTime == last : throw new VokServiceException("A later battle is over already");
    }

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
        new Letters(server).Give(account, attacker, StagePay.Earn(attacker, stageId, battle.BattleResult, marks));
        account.Player = attacker;
        server.Accounts.Save(account);
        Battles.Unfinished.Remove(account.Id);
        Battles.LastStarts[account.Id] = report.BattleStartTime;
        server.Save<StageBattles>();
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
    /// Those who have left in the middle of a battle: what they had done by then is fought to its end. Others wait for it in a raid, and
    /// nobody loses a battle with his line. Call it before they come back, since their records must be complete when they see them.
    /// </summary>
    public void EndLeftBattles()
    {
        foreach (var account in Battles.Unfinished.Keys.Select(server.Accounts.Find).OfType<Account>().Where(static account => account.Session == null).ToList())
            EndLeftBattle(account);
    }

    public void EndLeftBattle(Account account)
    {
        if (!Battles.Unfinished.Remove(account.Id, out var bytes))
            return;
        server.Save<StageBattles>();
        try
        {
            server.Act(account, _ => EndLeftBattle(account, SerializeUtils.GetObject<ReportCampaignResultCommand.IArguments>(bytes)!));
        }
        catch (Exception error)
        {
            // Inputs that no game makes. They mustn't keep him out.
            server.Note(error);
        }
    }

    private void EndLeftBattle(Account account, ReportCampaignResultCommand.IArguments report)
    {
        if (HasCounted(account, report) || IsRaid(report) && RaidBossMaps.FindResult(account, report) != null)
            return;
        TimeService.CommandTime = TimeService.UtcNow;
        try
        {
            Settle(account, report, attacker => Referee.FightOn(attacker, Loot.GetLeft(account.Id, report.StageNum), report));
            // The game asks for it at the end of each battle.
            new UpdateSingleBattleResultCommand().Execute(account.Player);
        }
        finally
        {
            TimeService.CommandTime = default;
        }
    }
}
