namespace Tovari;

/// <summary>What has come of a request for units.</summary>
[WireType]
public class GetReinforcementCountCommand : ServiceFunctionCommand<GetReinforcementCountResult, ReinforcementService>
{
    private readonly long targetUserId;
    private readonly long requestId;

    /// <param name="requestId">The post.</param>
    /// <param name="targetUserId">Who asks in it.</param>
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

    /// <summary>How often the player has given to this request.</summary>
    public int SentCount { get; private set; }

    /// <summary>What the castle of the asking player holds.</summary>
    public Card[] Cards { get; private set; }

    /// <summary>One for each of the cards.</summary>
    public int[] UnitCounts { get; private set; }

    /// <summary>From this card on they have to wait for a later battle; −1 for none.</summary>
    public int NotAvilableIndex { get; private set; }
}

/// <summary>Gives units of one card to a request.</summary>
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

    public int TotalSentCount { get; set; }

    /// <summary>The castle is full now.</summary>
    public bool IsMax { get; set; }

    /// <summary>The sender can't give any more.</summary>
    public bool IsReachedSendLimit { get; set; }

    public ErrorType Error { get; set; }
}
