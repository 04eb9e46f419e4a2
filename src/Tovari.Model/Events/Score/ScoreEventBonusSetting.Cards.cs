namespace Tovari;

/// <summary>The special cards of an event, which earn more points. The bonus depends on a card's number of limit breaks.</summary>
public partial class ScoreEventBonusSetting
{
    /// <param name="Card">The card in the evolution stage that it had in the battle.</param>
    /// <param name="Rate">In percent.</param>
    public readonly record struct SpecialCard(CardType Card, int LimitBreakCount, int Rate);

    public bool IsSpecial(CardType cardType) => cardType.Symbol is { } symbol && symbolBonus.ContainsKey(symbol);

    /// <summary>Returns false for cards that aren't special, and for numbers of limit breaks without a bonus.</summary>
    public bool TryGetRate(CardType cardType, int limitBreakCount, out int percentage)
    {
        percentage = 0;
        return cardType.Symbol is { } symbol && symbolBonus.TryGetValue(symbol, out var rates) && rates.TryGetValue(limitBreakCount, out percentage);
    }

    /// <summary>Returns the special cards that count for a course, highest bonus first.</summary>
    public List<SpecialCard> GetEnableSpecialCardTypes(Player player, ScoreEventCourseResult courseResult) => SelectSpecialCards(
        player, courseResult.StageResults.SelectMany(static stage => PairWithLimitBreakCounts(stage.CardTypes ?? [], stage.LimitBreakCounts)));

    /// <summary>Returns the special cards that count for one raid battle, highest bonus first.</summary>
    public List<SpecialCard> GetRaidEnableSpecialCardTypes(Player player, BattleResult res) => SelectSpecialCards(
        player, GetKnownCards(PairWithLimitBreakCounts(res.TeamCardTypeIds, res.TeamCardLimitBreakCounts)));

    /// <summary>Returns the special cards that count for a whole raid map, highest bonus first.</summary>
    /// <param name="cardIdDict">Number of limit breaks by card type id.</param>
    public List<SpecialCard> GetRaidCampaignEnableSpecialCardTypes(Player player, Dictionary<int, int> cardIdDict) => SelectSpecialCards(
        player, GetKnownCards(cardIdDict.Select(static card => (card.Key, card.Value))));

    /// <summary>Returns the first evolution stage of each special card, with the bonus in percent by number of limit breaks.</summary>
    public Dictionary<CardType, IReadOnlyDictionary<int, int>> GetAllSpecialCardTypes()
    {
        var cards = new Dictionary<CardType, IReadOnlyDictionary<int, int>>();
        foreach (var type in Master<CardType>.GetList())
        {
            if (IsSpecial(type))
                cards.TryAdd(type.FirstCardType(), symbolBonus[type.Symbol!]);
        }
        return cards;
    }

    private static IEnumerable<(T Card, int LimitBreakCount)> PairWithLimitBreakCounts<T>(T[] cards, int[]? limitBreakCounts) =>
        cards.Select((card, i) => (card, limitBreakCounts?.ElementAtOrDefault(i) ?? 0));

    private static IEnumerable<(CardType Card, int LimitBreakCount)> GetKnownCards(IEnumerable<(int Id, int LimitBreakCount)> cards)
    {
        foreach (var (id, limitBreakCount) in cards)
        {
            if (Master<CardType>.GetOrDefault(id) is { } type)
                yield return (type, limitBreakCount);
        }
    }

    /// <summary>Selects each card once, with its highest bonus, and at most as many cards as fit into a team.</summary>
    private List<SpecialCard> SelectSpecialCards(Player player, IEnumerable<(CardType Card, int LimitBreakCount)> fighters)
    {
        var candidates = new List<SpecialCard>();
        foreach (var (card, limitBreakCount) in fighters)
        {
            if (TryGetRate(card, limitBreakCount, out var rate))
                candidates.Add(new(card, limitBreakCount, rate));
        }
        return [.. candidates
            .OrderByDescending(static card => card.Rate).ThenByDescending(static card => card.LimitBreakCount).ThenBy(static card => card.Card.Id)
            .DistinctBy(static card => card.Card.FirstCardTypeId())
            .Take(Math.Max(1, player.Teams[0].MaxCards))
            .OrderByDescending(static card => card.Rate).ThenBy(static card => card.Card.Id)];
    }
}
