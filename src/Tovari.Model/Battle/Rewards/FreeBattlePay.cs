using Velmora;

namespace Tovari;

/// <summary>What a free battle pays where no server does it.</summary>
public static class FreeBattlePay
{
    /// <summary>From then on a town gives up its books, with which cards learn.</summary>
    private const int BOOK_STARS = 2;

    /// <summary>Hands over the loot and counts the battle for the quests.</summary>
    /// <param name="medals">As they were offered.</param>
    /// <returns>What the stars have earned besides.</returns>
    public static List<BattleRewardSet> Settle(Player player, BattlePlayer battle, BattleMedalRewardSet[][] medals, DateTime searchedTime)
    {
        StagePay.TakeLoot(player, battle);
        player.ProcessBattleResult(new BattleResultData(battle, player), battle.Field.GetCastleLevel(), isSpecialBattle: false, isTournament: false);

        var (stars, isBoosted) = (battle.BattleResult.CurrentStars, player.IsBoostBattleEvolutionMaterial(searchedTime));
        var rewards = medals.Where((_, i) => stars >= FreeBattleOffer.GetNeededStars(i, isBoosted))
            .SelectMany(static medal => medal).Select(static set => new BattleRewardSet(set.Reward, false)).ToList();
        var training = battle.Field.User!.Resources.GeneralResource.Amount * stars / BattleResult.MAX_STARS;
        if (training > 0)
            rewards.Add(new(new RewardResource(ResourceType.GeneralResource, training), false));
        if (stars >= BOOK_STARS)
            rewards.AddRange(battle.Field.User.ItemBox.GetItemList(ItemBox.CategoryType.CardAbilityMaterial).Select(static book => new BattleRewardSet(book, false)));
        return rewards;
    }
}
