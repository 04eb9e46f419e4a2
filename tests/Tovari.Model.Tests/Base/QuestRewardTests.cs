/*
 * Creates reward definitions from tables built in memory and checks the items they produce:
 * amounts that depend on the castle level, and cards drawn at random by weight. Both tests go
 * through Create, which wraps the reward in a quest because RewardDefinition.Create reads the type
 * and the content from there.
 */
using Google.FlatBuffers;

namespace Tovari;

[Collection("Masters")]
public class QuestRewardTests
{
    [Theory]
    [InlineData(ResourceType.Gold, 1, 1, 200)]
    [InlineData(ResourceType.Gold, 1, 4, 550)]
    [InlineData(ResourceType.Gold, 2, 1, 450)]
    [InlineData(ResourceType.Gold, 3, 3, 1250)]
    [InlineData(ResourceType.Wheat, 0, 1, 10)]
    [InlineData(ResourceType.Milk, 10, 1, 55)]
    public void Daily_rewards_grow_with_the_castle_level(ResourceType type, int multiplier, int castleLevel, int amount)
    {
        var reward = (DailyQuestResourceRewardDefinition)Create(RewardDefinitionUnion.DailyQuestRewardDefinitionData,
            builder => DailyQuestRewardDefinitionData.CreateDailyQuestRewardDefinitionData(builder, type, multiplier).Value);
        // Has to be set before the items are created, since the amount is worked out from it.
        reward.CurrentCastleLevel = castleLevel;

        var content = Assert.Single(reward.CreateItemSet(new StandaloneRandom()).Resources);

        Assert.Equal((type, amount), (((ItemSet.ResourceData)content.Data).Type, content.Amount.CurrentAmount));
    }

    [Fact]
    public void Reward_cards_are_drawn_by_weight_and_unknown_cards_are_skipped()
    {
        Master<CardType>.ForceClearAll();
        // Card 999, used below, is deliberately left out.
        foreach (var id in (int[])[101, 201, 301])
            Master<CardType>.Add(id, SampleCardType.Create(id));
        var reward = Create(RewardDefinitionUnion.CardRewardDefinitionData, builder =>
        {
            // Cards and weights are paired by position: 101 has 0, 999 has 1000, 201 has 1 and 301
            // has 3.
            var cards = CardRewardDefinitionData.CreateCardTypeIdsVector(builder, [101, 999, 201, 301]);
            return CardRewardDefinitionData.CreateCardRewardDefinitionData(
                builder, cards, CardRewardDefinitionData.CreateRatiosVector(builder, [0, 1000, 1, 3])).Value;
        });
        var random = new StandaloneRandom();
        // The fixed seed makes each run draw the same cards.
        random.SetSeed(1);

        var drawn = Enumerable.Range(0, 400).CountBy(_ => ((ItemSet.CardData)reward.CreateItemSet(random).Cards.Single().Data).TypeId).ToDictionary();

        // Card 101 is missing because of its weight of 0, card 999 because it is unknown, despite
        // the largest weight.
        Assert.Equal([201, 301], drawn.Keys.Order());
        // Without the unknown card the weights add up to 4, so card 201 is expected in a quarter
        // of 400 draws: 100, with a margin of 30.
        Assert.InRange(drawn[201], 70, 130);
    }

    private static RewardDefinition Create(RewardDefinitionUnion type, Func<FlatBufferBuilder, int> write)
        => RewardDefinition.Create(SampleTable.Create(builder => QuestMaster.CreateQuestMaster(builder, rewardType: type, reward: write(builder))));
}
