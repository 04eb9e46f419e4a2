namespace Tovari;

/// <summary>A scene of an event has opened.</summary>
[WireType]
public class ActivateStoryNotify
{
    public int ParentId { get; set; }

    /// <summary>The number under which it is read.</summary>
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

/// <summary>Somebody became a friend.</summary>
[WireType]
public class AddFriendNotify
{
    public FriendInfo? FriendInfo { get; set; }
}

/// <summary>News were published.</summary>
[WireType]
public class AddNewsNotify
{
    public NewsSummary? NewsSummary { get; set; }
}

/// <summary>Another player has sent units to the reinforcement castle.</summary>
[WireType]
public class AddReinforcementUnitsNotify
{
    private DateTime time = TimeService.UtcNow;

    public Card? Card { get; set; }

    public int UnitCount { get; set; }

    /// <summary>The sender's name.</summary>
    public string? Owner { get; set; }

    /// <summary>Units sent before the castle's last full update are in it already.</summary>
    public DateTime Time => time;
}

/// <summary>Somebody posted on a timeline.</summary>
[WireType]
public class AddTweetNotify
{
    public TweetMessage? TweetMessage { get; set; }
}

/// <summary>The server's state and this client's have come apart.</summary>
[WireType]
public class DesyncNotify
{
    /// <summary>For the log, not for the player.</summary>
    public string? Details { get; set; }

    public override string ToString() => $"{nameof(DesyncNotify)}[{Details}]";
}

/// <summary>A connection was lost: the one with this session hash, or any when it is empty.</summary>
[WireType]
public class DisconnectionNotify
{
    public string? Hash { get; set; }
}

/// <summary>All that the reinforcement castle holds at a time.</summary>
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

    /// <summary>One for each of the cards.</summary>
    public int[]? UnitCounts { get; private set; }

    public DateTime Time { get; private set; }
}

/// <summary>The attack that kept the player from his base is over.</summary>
[WireType]
public class EndLoginWaitNotify;

/// <summary>Maintenance begins in so many minutes.</summary>
[WireType]
public class MaintenanceNotify
{
    public int Minutes { get; set; }
}

/// <summary>Changes of quest counters wait on the server to be applied.</summary>
[WireType]
public class NeedApplyQuestConditionQueueNotify;

/// <summary>The friend list must be loaded again.</summary>
[WireType]
public class NeedRefleshFriendListNotify;

/// <summary>The player's own timeline must be loaded again.</summary>
[WireType]
public class NeedRefleshTimeLineNotify;

/// <summary>News were opened, perhaps on another device.</summary>
[WireType]
public class OpenNewsNotify
{
    public long NewsId { get; set; }

    public NewsType NewsType { get; set; }
}

/// <summary>The makers want to see the client log.</summary>
[WireType]
public class PleaseSendClientLogNotify;

/// <summary>The league's data have changed.</summary>
[WireType]
public class RefleshCurrentLeagueDataNotify;

/// <summary>The number of sent friend requests has changed.</summary>
[WireType]
public class RefreshSentFriendRequestsNotify;

/// <summary>A battle left one of the player's histories.</summary>
[WireType]
public class RemoveBattleHistoryNotify
{
    public BattleHistoryType Type { get; set; }

    public long HistoryId { get; set; }
}

/// <summary>A message was taken back.</summary>
[WireType]
public class RemoveDirectMessageNotify
{
    public long Id { get; set; }
}

/// <summary>The player with this id is no friend any more.</summary>
[WireType]
public class RemoveFriendNotify
{
    public long Id { get; set; }
}

/// <summary>News were taken back.</summary>
[WireType]
public class RemoveNewsNotify
{
    public long NewsId { get; set; }

    public NewsType NewsType { get; set; }
}

/// <summary>A post was taken back.</summary>
[WireType]
public class RemoveTweetNotify
{
    public long TweetMessageId { get; set; }
}

/// <summary>How many reinforcement units a friend has given and received so far.</summary>
[WireType]
public class UpdateFriendReinUnitCountNotify(long userId, int giveDonation, int receivedDonation)
{
    private DateTime notifyDate = TimeService.UtcNow;

    public long UserId { get; private set; } = userId;

    public int GiveDonation { get; private set; } = giveDonation;

    public int ReceivedDonation { get; private set; } = receivedDonation;

    /// <summary>Notices may overtake each other; the latest date counts.</summary>
    public DateTime NotifyDate => notifyDate;
}

/// <summary>The counters of all quest conditions of a type have changed on the server.</summary>
[WireType]
public class UpdateQuestConditionNotify(QuestConditionType type)
{
    public QuestConditionType Type { get; private set; } = type;
}

/// <summary>The reinforcement castle behind a request on a timeline was filled further.</summary>
[WireType]
public class UpdateReinfCastleCostsNotify
{
    private DateTime notifyDate = TimeService.UtcNow;

    public long TweetMessageId { get; set; }

    public int TargetCost { get; set; }

    public int TargetMaxCost { get; set; }

    /// <summary>Notices may overtake each other; the latest date counts.</summary>
    public DateTime NotifyDate => notifyDate;
}
