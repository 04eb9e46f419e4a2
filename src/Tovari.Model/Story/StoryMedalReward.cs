using Velmora;

namespace Tovari;

/// <summary>A reward of a stage for a star or for a good clear time.</summary>
[WireType]
public struct StoryMedalReward
{
    public MedalRewardType RewardType;

    /// <summary>The id of the item, card or stamp; not used for gems.</summary>
    public int Id;

    /// <summary>The number of items or gems; not used for cards and stamps.</summary>
    public int Value;

    /// <summary>Returns the rewards of a stage for the first, second and third star; an empty array if it has none.</summary>
    public static StoryMedalReward[] GetList(int stageNum) => AllStoryData.GetStoryData(stageNum).GetStageRecord(stageNum)?.MedalRewards ?? [];

    public readonly IBattleRewardElement GenerateRewardElement(Player player) => Create(player.Id, 0);

    /// <summary>Returns the reward for display. If it is a card, the card has no owner.</summary>
    public readonly IBattleRewardElement GetRewardElementForDisplay() => Create(-1, -1);

    public override readonly string ToString() => $"StoryMedalReward... Type:{RewardType}, ID:{Id}, Value:{Value}";

    private readonly IBattleRewardElement Create(long ownerId, long cardId) => RewardType switch
    {
        MedalRewardType.EvolutionMaterial => ItemBox.CreateNewItem(ItemBox.CategoryType.EvolutionMaterial, Id, Value),
        MedalRewardType.Gem => new RewardResource(ResourceType.Gems, Value),
        MedalRewardType.Card => new Card(ownerId, Master<CardType>.Get(Id), 0, 0, null, cardId),
        MedalRewardType.ConstructionTimeTicket => ItemBox.CreateNewItem(ItemBox.CategoryType.ConstructionTimeTicket, Id, Value),
        MedalRewardType.BoostBattleTicket => ItemBox.CreateNewItem(ItemBox.CategoryType.BoostBattleTicket, Id, Value),
        MedalRewardType.EventItem => ItemBox.CreateNewItem(ItemBox.CategoryType.EventItem, Id, Value),
        MedalRewardType.CardAbilityMaterial => ItemBox.CreateNewItem(ItemBox.CategoryType.CardAbilityMaterial, Id, Value),
        MedalRewardType.Stamp => new StampRewardDefinition([Id]),
        _ => throw new InvalidOperationException("UnKnown MedalRewardType... " + RewardType),
    };
}
