namespace Tovari;

/// <summary>Keeps the last battle on this machine, so that it can be watched again without a server.</summary>
internal sealed class BattleLog(GameLogicComponent session)
{
    public const string Filename = "lb.dat";

    private Player? attacker;
    private Player? defender;

    /// <summary>Takes both sides down before the battle changes them.</summary>
    public void Begin(Player attacking, Player attacked)
        => (attacker, defender) = (session.ClonePlayer(attacking), session.ClonePlayer(attacked));

    public void Save(BattlePlayer battle)
    {
        // A battle that was given up ends by no input, only by this clock.
        battle.EventRecorder.SetFinalGameTime(Math.Min(battle.Scheduler.GameTime, BattleStatus.MATCH_DURATION));
        var replay = new Replay(battle.EventRecorder, attacker!.SelectedTeamIndex, session.RngSeed, session.BattleStartTime);
        replay.SetPlayers(attacker, defender!);
        var stream = new MemoryStream();
        if (SerializeUtils.SerializeObject(stream, new LoggedBattle { Mode = battle.BattleMode, StageId = battle.SingleStageId, Replay = replay }))
            FileUtils.SaveWithMD5(Filename, stream);
    }

    /// <summary>Null when there is none, or none that can be read.</summary>
    public LoggedBattle? Load()
        => FileUtils.Exists(Filename) && FileUtils.LoadWithMD5(Filename, false, out var stream)
            && SerializeUtils.DeserializeObject<LoggedBattle>(stream!, out var battle) ? battle : null;
}

/// <summary>A replay, and what a server would tell beside it.</summary>
[WireType]
public class LoggedBattle
{
    public BattleMode Mode { get; set; }

    /// <summary>-1 outside of the stories.</summary>
    public int StageId { get; set; }

    public Replay? Replay { get; set; }
}
