namespace Tovari;

/// <summary>A scene of an event's story was unlocked.</summary>
[WireType]
public class ActivateStoryNotify
{
    /// <summary>Id of the event.</summary>
    public int ParentId { get; set; }

    /// <summary>Id of the scene, as created by <see cref="StoryDatabase.CreateUniqueId"/>.</summary>
    public uint StoryId { get; set; }
}

/// <summary>A battle was added to one of the player's histories.</summary>
[WireType]
public class AddBattleHistoryNotify
{
    public BattleHistoryType Type { get; set; }

    public BattleHistorySummary? Summary { get; set; }
}

/// <summary>A message for the player has arrived.</summary>
[WireType]
public class AddDirectMessageNotify
{
    public DirectMessage? DirectMessage { get; set; }
}

/// <summary>Another player became a friend.</summary>
[WireType]
public class AddFriendNotify
{
    public FriendInfo? FriendInfo { get; set; }
}

/// <summary>A news item was published.</summary>
[WireType]
public class AddNewsNotify
{
    public NewsSummary? NewsSummary { get; set; }
}

/// <summary>Another player has sent units to the player's reinforcement castle.</summary>
[WireType]
public class AddReinforcementUnitsNotify
{
    private DateTime time = TimeService.UtcNow;

    public Card? Card { get; set; }

    public int UnitCount { get; set; }

    /// <summary>The sender's name.</summary>
    public string? Owner { get; set; }

    /// <summary>When the units were sent. The client ignores them if it has already received a later state of the castle.</summary>
    public DateTime Time => time;
}

/// <summary>A player posted on a timeline.</summary>
[WireType]
public class AddTweetNotify
{
    public TweetMessage? TweetMessage { get; set; }
}

/// <summary>The state of the client differs from that of the server.</summary>
[WireType]
public class DesyncNotify
{
    /// <summary>For the log, not for the player.</summary>
    public string? Details { get; set; }

    public override string ToString() => $"{nameof(DesyncNotify)}[{Details}]";
}

/// <summary>
/// The server has ended the connection with this hash, for example because the player has logged in again. An empty hash means the current
/// connection.
/// </summary>
[WireType]
public class DisconnectionNotify
{
    public string? Hash { get; set; }
}

/// <summary>The complete contents of the player's reinforcement castle at a certain time.</summary>
[WireType]
public class EnableReinforcementStatusNotify
{
    public EnableReinforcementStatusNotify(List<Pair<Card, int>>? cards, DateTime time)
    {
        Cards = cards?.Select(c => c.t1).ToArray();
        UnitCounts = cards?.Select(c => c.t2).ToArray();
        Time = time;
    }

    public Card[]? Cards { get; private set; }

    /// <summary>Number of units of each card in <see cref="Cards"/>.</summary>
    public int[]? UnitCounts { get; private set; }

    public DateTime Time { get; private set; }
}

/// <summary>The attack that prevented the player from logging in is over.</summary>
[WireType]
public class EndLoginWaitNotify;

/// <summary>Announces the number of minutes until maintenance begins.</summary>
[WireType]
public class MaintenanceNotify
{
    public int Minutes { get; set; }
}

/// <summary>The server has queued updates of quest counters, which the client must request.</summary>
[WireType]
public class NeedApplyQuestConditionQueueNotify;

/// <summary>The friend list must be loaded again.</summary>
[WireType]
public class NeedRefleshFriendListNotify;

/// <summary>The player's own timeline must be loaded again.</summary>
[WireType]
public class NeedRefleshTimeLineNotify;

/// <summary>The player opened a news item. The game ignores this notification.</summary>
[WireType]
public class OpenNewsNotify
{
    public long NewsId { get; set; }

    public NewsType NewsType { get; set; }
}

/// <summary>Requests the client's log for the developers.</summary>
[WireType]
public class PleaseSendClientLogNotify;

/// <summary>The league's data have changed. The game ignores this notification.</summary>
[WireType]
public class RefleshCurrentLeagueDataNotify;

/// <summary>The number of sent friend requests has changed.</summary>
[WireType]
public class RefreshSentFriendRequestsNotify;

/// <summary>A battle was removed from one of the player's histories.</summary>
[WireType]
public class RemoveBattleHistoryNotify
{
    public BattleHistoryType Type { get; set; }

    public long HistoryId { get; set; }
}

/// <summary>A message to the player was deleted.</summary>
[WireType]
public class RemoveDirectMessageNotify
{
    public long Id { get; set; }
}

/// <summary>The player with this id is no longer a friend.</summary>
[WireType]
public class RemoveFriendNotify
{
    public long Id { get; set; }
}

/// <summary>A news item was deleted.</summary>
[WireType]
public class RemoveNewsNotify
{
    public long NewsId { get; set; }

    public NewsType NewsType { get; set; }
}

/// <summary>A post was deleted.</summary>
[WireType]
public class RemoveTweetNotify
{
    public long TweetMessageId { get; set; }
}

/// <summary>The player has sent reinforcement units to a friend, or received some from him. Contains the new totals.</summary>
[WireType]
public class UpdateFriendReinUnitCountNotify(long userId, int giveDonation, int receivedDonation)
{
    private DateTime notifyDate = TimeService.UtcNow;

    public long UserId { get; private set; } = userId;

    public int GiveDonation { get; private set; } = giveDonation;

    public int ReceivedDonation { get; private set; } = receivedDonation;

    /// <summary>When the notification was created. The client ignores it unless it is newer than the numbers in the friend list.</summary>
    public DateTime NotifyDate => notifyDate;
}

/// <summary>Counters of quest conditions of this type have changed on the server.</summary>
[WireType]
public class UpdateQuestConditionNotify(QuestConditionType type)
{
    public QuestConditionType Type { get; private set; } = type;
}

/// <summary>The free space has changed in the reinforcement castle of a player who requested units on a timeline.</summary>
[WireType]
public class UpdateReinfCastleCostsNotify
{
    private DateTime notifyDate = TimeService.UtcNow;

    public long TweetMessageId { get; set; }

    /// <summary>Total cost of the units in the castle.</summary>
    public int TargetCost { get; set; }

    /// <summary>Maximum total cost of the units in the castle.</summary>
    public int TargetMaxCost { get; set; }

    /// <summary>When the notification was created. The client ignores it unless it is newer than the costs in the post.</summary>
    public DateTime NotifyDate => notifyDate;
}
