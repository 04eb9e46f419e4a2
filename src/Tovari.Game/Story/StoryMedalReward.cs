/*
 * Holds one medal reward of a stage as plain data and turns it into a battle reward element on
 * demand. Both public generators share Generate and differ only in the ids they pass: the player's
 * id and 0 for a reward with an owner, -1 twice for display, which needs no player.
 */
using Velmora;

namespace Tovari;

[WireType]
public struct StoryMedalReward
{
    public MedalRewardType RewardType;

    /// <summary>Of the item, card or stamp; gems have none.</summary>
    public int Id;

    /// <summary>
    /// Ignored for a Card reward, which yields one card whatever the value.
    /// </summary>
    public int Value;

    /// <summary>For the first, second and third star.</summary>
    public static StoryMedalReward[] GetList(int stageNum) => AllStoryData.Find(stageNum).Master.MedalRewards;

    public readonly IBattleRewardElement GenerateRewardElement(Player player) => Generate(player.Id, 0);

    public readonly IBattleRewardElement GetRewardElementForDisplay() => Generate(-1, -1);

    public override readonly string ToString() => $"StoryMedalReward... Type:{RewardType}, ID:{Id}, Value:{Value}";

    /// <summary>
    /// Only the Card case uses ownerId and cardId. A type without a case throws, for display as
    /// well.
    /// </summary>
    private readonly IBattleRewardElement Generate(long ownerId, long cardId) => RewardType switch
    {
        MedalRewardType.EvolutionMaterial => new EvolutionMaterial(Id, Value),
        MedalRewardType.Gem => new RewardResource(ResourceType.Gems, Value),
        MedalRewardType.Card => new Card(ownerId, Master<CardType>.Get(Id), 0, 0, null, cardId),
        MedalRewardType.ConstructionTimeTicket => new ConstructionTimeTicket(Id, Value),
        MedalRewardType.BoostBattleTicket => new BoostBattleTicket(Id, Value),
        MedalRewardType.CardAbilityMaterial => new CardAbilityMaterial(Id, Value),
        _ => throw new NotSupportedException("UnKnown MedalRewardType... " + RewardType),
    };
}
