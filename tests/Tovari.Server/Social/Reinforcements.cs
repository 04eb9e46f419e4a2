namespace Tovari.Server;

/// <summary>Manages the units in the users' reinforcement castles.</summary>
internal sealed class Reinforcements(GameServer server)
{
    public static void NotifyUnitsChanged(Account account)
    {
        if (GetUnits(account.Player) is { } contents)
            account.Session?.Notify(new EnableReinforcementStatusNotify(contents, TimeService.UtcNow));
    }

    /// <summary>Returns the units in the player's reinforcement castle; null if he has no such castle.</summary>
    public static List<Pair<Card, int>>? GetUnits(Player player) => player.Field.GetAnyMapElement<ReinforcementCastle>() is { } castle
        ? castle.GetAllContentsCardArray().Zip(castle.UnitCounts, static (card, count) => new Pair<Card, int>(card, count)).ToList()
        : null;

    public void SendUnits(Account from, Account to, Card card, int unitCount)
    {
        // A copy, so that the units don't change when the sender trains his card.
        var sent = new Card(from.Id, card.Type, card.Exp, card.LimitBreakCount, card.CardAbility.UnlockedCardAbilityIdList, card.Id);
        var notice = new AddReinforcementUnitsNotify { Card = sent, UnitCount = unitCount, Owner = from.Player.Name };
        server.ChangePlayer(to, player => player.OnAddUnitToReinforcementCastle(sent, unitCount, notice.Time));
        to.Session?.Notify(notice);
        new Friendships(server).AddSentUnits(from, to, unitCount);
    }
}
