/*
 * Loads a weighted list of cards, leaving out ids without a master record together with their
 * weights, and draws one card from the rest as a new ItemSet.
 */
namespace Tovari;

/// <summary>One card, drawn at random by weight.</summary>
public class CardRewardDefinition : RewardDefinition
{
    private readonly List<(CardType Type, int Ratio)> cards = [];

    public CardRewardDefinition(CardRewardDefinitionData data)
    {
        for (var i = 0; i < data.CardTypeIdsLength; i++)
        {
            var id = data.GetCardTypeIds(i);
            if (Master<CardType>.GetOrDefault(id) is { } type)
                cards.Add((type, data.GetRatios(i)));
            else
                LogService.LogWarning("CardRewardDefinition: Couldn't find CardType id " + id);
        }
    }

    public IEnumerable<CardType> CardTypes => cards.Select(static card => card.Type);

    public override RewardType RewardType => RewardType.CARD;

    /// <summary>Returns an empty set if there is no card to draw.</summary>
    public override ItemSet CreateItemSet(StandaloneRandom random)
    {
        // Each card owns a stretch as long as its ratio. With ratios 30, 50 and 20, a drawn 60
        // passes the first card, becomes 30, and hits the second because 30 < 50.
        var drawn = random.Range(0, cards.Sum(static card => card.Ratio));
        foreach (var (type, ratio) in cards)
        {
            if (drawn < ratio)
                return ItemSet.CreateByCardType(type.Id, 0, 0, 1);
            drawn -= ratio;
        }
        return ItemSet.CreateEmpty();
    }
}
