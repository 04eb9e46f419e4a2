/*
 * Collects requests to PlayerService that concern another player, who is named by user id. Most
 * only read data: a record, a base to visit, a last access date or a profile. The watcher commands
 * instead change state that outlasts the call: UpdateWatcherCommand starts a subscription, and
 * ReleaseWatcherCommand must later end it with the same type and target.
 */
namespace Tovari;

/// <summary>Gets another player's record, and whether he is a friend.</summary>
[WireType]
public class GetOtherPlayerCommand(long targetUserId) : ServiceFunctionCommand<OtherFriendInformation, PlayerService>
{
    private readonly long targetUserId = targetUserId;

    public override OtherFriendInformation Execute(PlayerService service) => service.GetOtherPlayer(targetUserId);
}

/// <summary>Gets another player with his base, for a visit.</summary>
[WireType]
public class RequestVisitStartCommand(long targetUserId) : ServiceFunctionCommand<Player, PlayerService>
{
    private readonly long targetUserId = targetUserId;

    public override Player Execute(PlayerService service) => service.GetPlayerForVisit(targetUserId);
}

[WireType]
public class GetLastAccessDateCommand : ServiceFunctionCommand<AccessDate, PlayerService>
{
    private readonly long targetPlayerId;

    /// <summary>
    /// Leaves the target id at 0, and Execute then passes that 0 to the service.
    /// </summary>
    public GetLastAccessDateCommand()
    {
    }

    /// <summary>
    /// Keeps only the id, so the player's record isn't part of the command. A null player fails
    /// here and not in Execute.
    /// </summary>
    public GetLastAccessDateCommand(Player targetPlayer) => targetPlayerId = targetPlayer.Id;

    public override AccessDate Execute(PlayerService service) => service.GetLastAccessDate(targetPlayerId);
}

/// <summary>
/// Wraps the date in a class, so the default result of a failed request is null and can't be
/// mistaken for a real date.
/// </summary>
[WireType]
public class AccessDate
{
    public DateTime DateTime { get; set; }
}

[WireType]
public class GetUserProfileCommand(long targetId) : ServiceFunctionCommand<GetUserProfileCommand.UserProfile, PlayerService>
{
    private readonly long targetId = targetId;

    public override UserProfile Execute(PlayerService service) => service.GetUserProfile(targetId);

    [WireType]
    public class UserProfile
    {
        public long Id { get; set; }

        public string? Name { get; set; }

        /// <summary>The castle's level, from 0.</summary>
        public int Level { get; set; }

        public int LeagueRate { get; set; }

        public QuestData? QuestData { get; set; }

        public int LeaderCardTypeId { get; set; }

        public DateTime LastAccessDate { get; set; }
    }
}

/// <summary>
/// The only member is 0, so it is also the value of an unset WatcherType.
/// </summary>
public enum WatcherType
{
    TimeLine,
}

/// <summary>Subscribes to notifications about another player's timeline, until <see cref="ReleaseWatcherCommand"/>.</summary>
[WireType]
public class UpdateWatcherCommand : ServiceFunctionCommand<int, PlayerService>
{
    public UpdateWatcherCommand(WatcherType type, long targetId) => (TargetId, WatcherType) = (targetId, type);

    public long TargetId { get; private set; }

    public WatcherType WatcherType { get; private set; }

    public override int Execute(PlayerService service)
    {
        service.UpdateWatcher(WatcherType, TargetId);
        // A fixed value with no information. It equals the default result of a failed request, so
        // only the future's Exception shows whether the subscription was made.
        return 0;
    }
}

/// <summary>
/// Ends a subscription made by UpdateWatcherCommand. Type and target id together identify it, so
/// pass the same pair.
/// </summary>
[WireType]
public class ReleaseWatcherCommand : ServiceFunctionCommand<int, PlayerService>
{
    public ReleaseWatcherCommand(WatcherType type, long targetId) => (TargetId, WatcherType) = (targetId, type);

    public long TargetId { get; private set; }

    public WatcherType WatcherType { get; private set; }

    public override int Execute(PlayerService service)
    {
        service.ReleaseWatcher(WatcherType, TargetId);
        return 0;
    }
}
