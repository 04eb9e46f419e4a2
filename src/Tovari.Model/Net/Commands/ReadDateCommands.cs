/*
 * Records and queries when the player last read something, in two ways. The commands for
 * PlayerService name a kind of date and a target, and return a long from the service. The
 * PlayerCommand types instead write a date straight into a Player record, and can be sent to the
 * server inside a PlayerExecuteCommand. Their CommandTime must be set before Execute runs, since
 * an unset one is the earliest possible DateTime.
 */
namespace Tovari;

[WireType]
public class GetLastReadDateCommand(ReadDateType readDateType, long targetId = GetLastReadDateCommand.DEFAULT_TARGET_ID)
    : ServiceFunctionCommand<long, PlayerService>
{
    /// <summary>The target id if the command isn't about another player's timeline.</summary>
    public const long DEFAULT_TARGET_ID = -1;

    /// <summary>
    /// Sets the target to 0, not to DEFAULT_TARGET_ID: new GetLastReadDateCommand() asks about
    /// target 0, but giving only a type asks about -1.
    /// </summary>
    public GetLastReadDateCommand() : this(ReadDateType.TimeLine, 0)
    {
    }

    public long TargetId { get; private set; } = targetId;

    public ReadDateType ReadDateType { get; private set; } = readDateType;

    public override long Execute(PlayerService service) => service.GetLastReadDate(ReadDateType, TargetId);
}

[WireType]
public class UpdateLastReadDateCommand(ReadDateType readDateType, long targetId = GetLastReadDateCommand.DEFAULT_TARGET_ID)
    : ServiceFunctionCommand<long, PlayerService>
{
    public UpdateLastReadDateCommand() : this(ReadDateType.TimeLine, 0)
    {
    }

    public long TargetId { get; private set; } = targetId;

    public ReadDateType ReadDateType { get; private set; } = readDateType;

    /// <summary>
    /// Updates the date and returns a value in one service call, so no separate
    /// GetLastReadDateCommand is needed.
    /// </summary>
    public override long Execute(PlayerService service) => service.GetAndUpdateLastReadDate(ReadDateType, TargetId);
}

[WireType]
public class UpdateNewsReadDateCommand : PlayerCommand
{
    public bool IsModifiedPlayer => true;

    public DateTime CommandTime { get; set; }

    /// <summary>
    /// Uses the command's time and not the clock, so the same command writes the same date to each
    /// copy of the record.
    /// </summary>
    public void Execute(Player player) => player.LastReadNewsListDate = CommandTime;
}

[WireType]
public class ReadDirectMessagesCommand : PlayerCommand
{
    public bool IsModifiedPlayer => true;

    public DateTime CommandTime { get; set; }

    /// <summary>
    /// Writes a different date from UpdateNewsReadDateCommand, so reading messages leaves the news
    /// date as it was.
    /// </summary>
    public void Execute(Player player) => player.LastReadDirectMessageDate = CommandTime;
}

/// <summary>Has no effect. <see cref="UpdateLastReadDateCommand"/> reports that the player has read a battle history.</summary>
[WireType]
public class ReadBattleHistoryCommand(BattleHistoryType battleHistoryType) : PlayerCommand
{
    public BattleHistoryType BattleHistoryType { get; private set; } = battleHistoryType;

    public bool IsModifiedPlayer => true;

    public DateTime CommandTime { get; set; }

    public void Execute(Player player)
    {
    }
}
