namespace Tovari.Server;

/// <summary>
/// The opponents that each user's last search has found. In free battles, a user can attack only these opponents and his former attackers.
/// </summary>
public sealed class OfferBook
{
    public Dictionary<long, List<Offer>> Offers { get; set; } = [];
}

public sealed record Offer(long Target, DateTime Date, BattleMedalReward[] Medals);

/// <summary>Finds opponents for free battles. Prefers those that the last search didn't find, then those with a similar castle level.</summary>
internal sealed class Opponents(GameServer server)
{
    private const int MaxResults = 6;

    private Dictionary<long, List<Offer>> Offers => server.GetState<OfferBook>().Offers;

    public Offer? FindOffer(long userId, long target) => Offers.GetValueOrDefault(userId)?.Find(offer => offer.Target == target);

    /// <param name="kind">The kind of material that the user wants to win; null for <see cref="EvolutionMaterialKind.Chalice"/>.</param>
    public List<BattleTargetInfo> Search(Account account, EvolutionMaterialKind? kind)
    {
        var (player, level, matches) = (account.Player, account.Player.Field.GetCastleLevel(), new Matches(server));
        var rate = player.IsBoostBattleEvolutionMaterial(TimeService.UtcNow) ? player.BoostBattleEvolutionMaterialRate : FixedPoint.ONE;
        var found = server.Accounts.All
            .Where(other => other != account && matches.GetAttackError(other) == SelectBattleTargetErrorType.NONE)
            .OrderBy(other => FindOffer(account.Id, other.Id) != null).ThenBy(other => Math.Abs(other.Player.Field.GetCastleLevel() - level)).Take(MaxResults)
            .OrderBy(static other => other.Player.Field.GetCastleLevel()).ToList();
        var infos = found.ConvertAll(other =>
        {
            var (town, prizes) = (Match.CopyWithLimitedLoot(other, player), new FreeBattleTown(other.Player.Field.GetCastleLevel() + 1, (int)(other.Id % 3) + 1));
            town.Field.CalculateLootableResources(false, player);
            return new BattleTargetInfo(
                town, player, FreeBattleRewards.GetMaterials(prizes, kind ?? EvolutionMaterialKind.Chalice, rate), BattleConfig.Instance.Config.TrophyDownLimitToOneTime);
        });
        Offers[account.Id] = infos.ConvertAll(static info => new Offer(info.UserId, TimeService.UtcNow, info.MedalRewards!));
        return infos;
    }
}
