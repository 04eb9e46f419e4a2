namespace Tovari.Server;

/// <summary>Lets a simulated player attack a user's town when the user logs in, at most once a day. The user can watch the replay.</summary>
internal sealed class DailyAttacks(GameServer server)
{
    private BattleBook Book => server.GetState<BattleBook>();

    /// <summary>
    /// Attacks the user's town, unless it has a shield or was attacked in a free battle today. Must be called before he logs in. There is no attack
    /// on his first day.
    /// </summary>
    public void AttackOfflineUser(Account defender)
    {
        var last = Book.Battles.FindLast(battle => battle.Defender == defender.Id && battle.Kind == BattleKind.NORMAL)?.Date ?? defender.InstallTime;
        if (last.Date == TimeService.UtcNow.Date || Book.GetShieldEnd(defender.Id) > TimeService.UtcNow
            || server.Accounts.All.LastOrDefault(static account => account.IsSimulated) is not { } raider)
            return;
        var match = new Match
        {
            Attacker = raider, Defender = defender, Town = Match.SerializeTown(defender.Player), Mode = BattleMode.Multi, Seed = (int)Book.NextId,
            Start = TimeService.UtcNow, AttackerRecord = SavedRecord.Write(raider.Player),
        };
        var battle = SimulatedAttack.Fight(match);
        var past = Book.Add(match, battle);
        // Limit the losses, so that testers needn't refill their storages.
        (past.Gold, past.Wheat, past.Milk) = (LimitLoss(past.Gold, ResourceType.Gold), LimitLoss(past.Wheat, ResourceType.Wheat), LimitLoss(past.Milk, ResourceType.Milk));
        server.Save<BattleBook>();
        server.ChangePlayer(defender, player =>
        {
            player.Resources.Gold.Subtract(past.Gold, ResourceChangeReason.UNKNOWN);
            player.Resources.Wheat.Subtract(past.Wheat, ResourceChangeReason.UNKNOWN);
            player.Resources.Milk.Subtract(past.Milk, ResourceChangeReason.UNKNOWN);
            player.Resources.Trophy.UpdateAmount(player.Trophy + past.DefendPoint, ResourceChangeReason.UNKNOWN);
        });

        int LimitLoss(int stolen, ResourceType type) => Math.Min(stolen, defender.Player.Resources.GetResourceAmountByType(type) / 10);
    }
}
