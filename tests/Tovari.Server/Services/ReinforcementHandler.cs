/*
 * Lets a user send units to another user's reinforcement request. Both public queries go through
 * Find, which ties the request to its author and throws an exception if they don't match. SendUnit
 * then checks every condition before it takes wheat, and hands the units and the record of the
 * sender to Reinforcements and Boards.
 */
namespace Tovari.Server;

public class ReinforcementHandler : ServiceHandler, ReinforcementService
{
    public GetReinforcementCountResult GetReinforcementCount(long requestId, long targetId)
    {
        var (post, owner) = Find(requestId, targetId);
        // The list shows the contents for the author of the request, while the count comes from
        // the calling user's entry in the post.
        var (cards, counts) = owner.Player.GetContentsForCardList(out var notAvailableIndex);
        return new GetReinforcementCountResult(post.Givers.GetValueOrDefault(Account.Id), cards, counts, notAvailableIndex);
    }

    public SendUnitResult SendUnit(long requestId, long targetId, long cardId, int unitCount)
    {
        var (post, owner) = Find(requestId, targetId);
        if (owner == Account)
            return new SendUnitResult { Error = SendUnitResult.ErrorType.IsMineRequest };
        // One entry per giver means one delivery per request, whatever its size. The constant
        // values in the final result follow from this.
        if (post.Givers.ContainsKey(Account.Id))
            return new SendUnitResult { Error = SendUnitResult.ErrorType.AlreadyMaxSent };
        if (owner.Player.Field.GetAnyMapElement<ReinforcementCastle>() is not { } castle)
            return new SendUnitResult { Error = SendUnitResult.ErrorType.NotHaveReinforcementCastle };
        var card = Player.Cards.Find(card => card.Id == cardId) ?? throw new VokServiceException("The card doesn't belong to the user");
        // With a capacity of 30 and a total cost of 22, units worth 8 still fit. The card then
        // turns this room into a number of units.
        var room = castle.MaxCapacity - castle.TotalCost;
        if (unitCount < 1 || unitCount > card.CalcReinforcementUnitCount(room))
            return new SendUnitResult { Error = SendUnitResult.ErrorType.NotEnoughSpace };
        var cost = card.Type.GetUnitCost() * unitCount;
        if (!Player.Resources.Wheat.CanAfford(cost))
            throw new VokCommonException("小麦が足りません。", true);
        // Nothing may be subtracted before this point, because the checks above leave without
        // saving.
        Player.Resources.Wheat.Subtract(cost, ResourceChangeReason.UNKNOWN);
        Player.QuestData.Update(QuestConditionType.SendReinfUnit, []);
        Save();
        new Reinforcements(Server).SendUnits(Account, owner, card, unitCount);
        new Boards(Server).RecordSentUnits(post, Account.Id);
        // IsFull is read after the units have been sent, so it reflects this delivery.
        return new SendUnitResult { TotalSentCount = 1, IsReachedSendLimit = true, IsMax = castle.IsFull };
    }

    /// <summary>Sends the client a list of all units in the reinforcement castle, because the client ignores new units during battles.</summary>
    public void SendEnableReinforcementNotify() => Reinforcements.NotifyUnitsChanged(Account);

    /// <summary>Returns the request and its author, who needn't be a friend: other users' message boards also show requests of strangers.</summary>
    private (Post Post, Account Owner) Find(long requestId, long targetId)
        => new Boards(Server).Find(requestId) is { Type: TweetType.Reinforcement } post && post.Author == targetId
            ? (post, Server.Accounts.Find(targetId)!)
            : throw new VokCommonException("この要請はもうありません。");
}
