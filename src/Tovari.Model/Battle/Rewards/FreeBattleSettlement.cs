using Velmora;

namespace Tovari;

/// <summary>Handles the results of free battles in games without a server.</summary>
public static class FreeBattleSettlement
{
    /// <summary>Minimum number of stars for the town's books, the material for card abilities.</summary>
    private const int MIN_STARS_FOR_BOOKS = 2;

    /// <summary>Gives the loot to the player, and counts the battle for his quests.</summary>
    /// <param name="medals">Rewards of each medal, as offered before the battle.</param>
    /// <returns>Additional rewards for the stars won, which the caller must give to the player.</returns>
    public static List<BattleRewardSet> Settle(Player player, BattlePlayer battle, BattleMedalRewardSet[][] medals, DateTime searchedTime)
    {
        StageSettlement.AddLoot(player, battle);
        player.ProcessBattleResult(new BattleResultData(battle, player), battle.Field.GetCastleLevel(), isSpecialBattle: false, isTournament: false);

        var (stars, isBoosted) = (battle.BattleResult.CurrentStars, player.IsBoostBattleEvolutionMaterial(searchedTime));
        var rewards = medals.Where((_, i) => stars >= FreeBattleRewards.GetNeededStars(i, isBoosted))
            .SelectMany(static medal => medal).Select(static set => new BattleRewardSet(set.Reward, false)).ToList();
        var training = battle.Field.User!.Resources.GeneralResource.Amount * stars / BattleResult.MAX_STARS;
        if (training > 0)
            rewards.Add(new(new RewardResource(ResourceType.GeneralResource, training), false));
        if (stars >= MIN_STARS_FOR_BOOKS)
            rewards.AddRange(battle.Field.User.ItemBox.GetItemList(ItemBox.CategoryType.CardAbilityMaterial).Select(static book => new BattleRewardSet(book, false)));
        return rewards;
    }
}
