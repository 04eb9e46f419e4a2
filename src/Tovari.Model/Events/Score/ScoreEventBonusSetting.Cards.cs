namespace Tovari;

/// <summary>The special cards of an event: they earn more points, and the more so the more often their limit was broken.</summary>
public partial class ScoreEventBonusSetting
{
    /// <param name="Card">As it fought.</param>
    /// <param name="Rate">In percent.</param>
    public readonly record struct SpecialCard(CardType Card, int LimitBreakCount, int Rate);

    public bool IsSpecial(CardType cardType) => cardType.Symbol is { } symbol && symbolBonus.ContainsKey(symbol);

    /// <summary>False for other cards, and for a number of limit breaks that has no rate.</summary>
    public bool TryGetRate(CardType cardType, int limitBreakCount, out int percentage)
    {
        percentage = 0;
        return cardType.Symbol is { } symbol && symbolBonus.TryGetValue(symbol, out var rates) && rates.TryGetValue(limitBreakCount, out percentage);
    }

    /// <summary>The cards that count for a course, the best first.</summary>
    public List<SpecialCard> GetEnableSpecialCardTypes(Player player, ScoreEventCourseResult courseResult) => ChooseSpecialCards(
        player, courseResult.StageResults.SelectMany(static stage => Pair(stage.CardTypes ?? [], stage.LimitBreakCounts)));

    /// <summary>The same for one battle of a raid.</summary>
    public List<SpecialCard> GetRaidEnableSpecialCardTypes(Player player, BattleResult res) => ChooseSpecialCards(
        player, KnownOnly(Pair(res.TeamCardTypeIds, res.TeamCardLimitBreakCounts)));

    /// <summary>The same for a whole map of a raid.</summary>
    /// <param name="cardIdDict">The limit breaks by card type.</param>
    public List<SpecialCard> GetRaidCampaignEnableSpecialCardTypes(Player player, Dictionary<int, int> cardIdDict) => ChooseSpecialCards(
        player, KnownOnly(cardIdDict.Select(static card => (card.Key, card.Value))));

    /// <summary>The first stage of each special card, with its rates by limit breaks.</summary>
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

    private static IEnumerable<(T Card, int LimitBreakCount)> Pair<T>(T[] cards, int[]? limitBreakCounts) =>
        cards.Select((card, i) => (card, limitBreakCounts?.ElementAtOrDefault(i) ?? 0));

    private static IEnumerable<(CardType Card, int LimitBreakCount)> KnownOnly(IEnumerable<(int Id, int LimitBreakCount)> cards)
    {
        foreach (var (id, limitBreakCount) in cards)
        {
            if (Master<CardType>.GetOrDefault(id) is { } type)
                yield return (type, limitBreakCount);
        }
    }

    /// <summary>Of all stages of a card the best one counts, and of all cards as many as fit into a team.</summary>
    private List<SpecialCard> ChooseSpecialCards(Player player, IEnumerable<(CardType Card, int LimitBreakCount)> fighters)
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
