namespace Tovari.Battles;

/// <summary>
/// Prints how many more points random attacks score with a card than without it: the best cards for each town, and each card's average over these
/// towns. All cards get the same evolution stage and level, as far as their type allows it, so that only the type makes a difference.
/// </summary>
public static class CardWorth
{
    private const int BATTLES_PER_STAGE = 100;
    private const int MAX_TEAM_SIZE = 5;
    private const int PRINTED_CARDS_PER_TOWN = 3;

    /// <param name="onlyStage">The ID of a stage; 0 for all.</param>
    public static int Run(int onlyStage)
    {
        var all = Story.Stages.ToList();
        var types = all[^1].Cards.ConvertAll(static card => card.Type.FirstCardType());
        var worths = new List<List<(string Card, double AdditionalPoints)>>();
        foreach (var stage in all.Where(stage => onlyStage == 0 || stage.Id == onlyStage))
        {
            var worth = Measure(stage with { Cards = CreateCardsOfSameLevel(types, stage.Cards.MaxBy(static card => card.Exp)!), TeamSize = Math.Min(stage.TeamSize, MAX_TEAM_SIZE) });
            worths.Add(worth);
            Console.WriteLine($"{stage.Id,6}  {Describe(worth.OrderByDescending(static card => card.AdditionalPoints).Take(PRINTED_CARDS_PER_TOWN))}");
        }
        var means = worths.SelectMany(static worth => worth).GroupBy(static card => card.Card).Select(static card => (card.Key, card.Average(static town => town.AdditionalPoints)));
        Console.WriteLine("On average " + Describe(means.OrderByDescending(static mean => mean.Item2)));
        return 0;
    }

    private static List<(string Card, double AdditionalPoints)> Measure(StoryStage stage)
    {
        var attacks = Enumerable.Range(1, BATTLES_PER_STAGE).AsParallel().WithDegreeOfParallelism(StageBalanceCheck.THREAD_COUNT).Select(seed =>
        {
            var plan = new PlanFinder(stage, seed).CreateRandomPlan();
            var result = PlannedBattle.Fight(stage, plan, seed);
            // A battle scores the destroyed percentage, and 20 points for each star.
            return (Team: plan.Platoons.Select(static platoon => platoon.Card).ToHashSet(), Points: result.CurrentValue + 20.0 * result.CurrentStars);
        }).ToList();
        return stage.Cards.ConvertAll(card => (card.Type.NameShort!, GetMeanPoints(card, true) - GetMeanPoints(card, false)));

        double GetMeanPoints(Card card, bool hasCard) =>
            attacks.Where(attack => attack.Team.Contains(card.Type.NameShort!) == hasCard).Select(static attack => attack.Points).DefaultIfEmpty().Average();
    }

    private static List<Card> CreateCardsOfSameLevel(List<CardType> types, Card model) => [.. types.Select((first, index) =>
    {
        var type = first;
        while (type.EvolutionLevel() < model.Type.EvolutionLevel() && type.NextCardType() is { } next)
            type = next;
        return Card.CreateByLevel(model.OwnerId, index + 1, type, Math.Min(model.Level, type.MaxLv), 0);
    })];

    private static string Describe(IEnumerable<(string Card, double AdditionalPoints)> worth) => string.Join(", ", worth.Select(static card => $"{card.Card} {card.AdditionalPoints:+0;-0;0}"));
}
