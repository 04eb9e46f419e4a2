namespace Tovari;

/// <summary>Gets the state of a request for reinforcements.</summary>
[WireType]
public class GetReinforcementCountCommand : ServiceFunctionCommand<GetReinforcementCountResult, ReinforcementService>
{
    private readonly long targetUserId;
    private readonly long requestId;

    /// <param name="requestId">The timeline post with the request.</param>
    /// <param name="targetUserId">The player who made the request.</param>
    public GetReinforcementCountCommand(long requestId, long targetUserId) => (this.requestId, this.targetUserId) = (requestId, targetUserId);

    public override GetReinforcementCountResult Execute(ReinforcementService service) => service.GetReinforcementCount(requestId, targetUserId);
}

[WireType]
public class GetReinforcementCountResult
{
    public GetReinforcementCountResult(int sentCount, List<Card>? contents, List<int>? counts, int notAvailableIndex)
    {
        (SentCount, NotAvilableIndex) = (sentCount, notAvailableIndex);
        (Cards, UnitCounts) = contents == null || counts == null ? ([], []) : (contents.ToArray(), counts.ToArray());
    }

    /// <summary>How often the current user has sent units for this request.</summary>
    public int SentCount { get; private set; }

    /// <summary>The cards of all units in the reinforcement castle of the player who made the request.</summary>
    public Card[] Cards { get; private set; }

    /// <summary>The number of units for each entry of <see cref="Cards"/>.</summary>
    public int[] UnitCounts { get; private set; }

    /// <summary>The index of the first entry of <see cref="Cards"/> whose units have to wait for a later battle; −1 for none.</summary>
    public int NotAvilableIndex { get; private set; }
}

/// <summary>Sends units of one card to a player who has requested reinforcements.</summary>
[WireType]
public class SendUnitToReinforcementCommand(long requestId, long targetId, long cardId, int unitCount)
    : ServiceFunctionCommand<SendUnitResult, ReinforcementService>
{
    private readonly long requestId = requestId;
    private readonly long targetId = targetId;
    private readonly long cardId = cardId;
    private readonly int unitCount = unitCount;

    public override SendUnitResult Execute(ReinforcementService service) => service.SendUnit(requestId, targetId, cardId, unitCount);
}

[WireType]
public class SendUnitResult
{
    public enum ErrorType : byte
    {
        None,
        IsMineRequest,
        AlreadyMaxSent,
        NotEnoughSpace,
        NotHaveReinforcementCastle,
    }

    /// <summary>How often the sender has sent units for this request. Not the number of units.</summary>
    public int TotalSentCount { get; set; }

    /// <summary>Whether the receiver's reinforcement castle is full now.</summary>
    public bool IsMax { get; set; }

    /// <summary>Whether the sender can't send any more units for this request.</summary>
    public bool IsReachedSendLimit { get; set; }

    public ErrorType Error { get; set; }
}
