namespace Tovari.Battles;

/// <summary>A stage, with the cards and the team size for its simulated battles.</summary>
public record StoryStage(int Id, List<Card> Cards, int TeamSize, bool IsLastOfChapter)
{
    /// <summary>The cards with the most experience. Cards of rarity C come last.</summary>
    public List<Card> StrongestTeam => [.. Cards.OrderBy(static card => card.Type.Rarity == CardRarity.C).ThenByDescending(static card => card.Exp).ThenBy(static card => card.Id).Take(TeamSize)];

    /// <summary>Returns the stage with evolved cards of the same levels.</summary>
    public StoryStage Evolve() => this with { Cards = Cards.ConvertAll(Story.Evolve) };

    public Card GetCard(string name) =>
        Cards.Find(card => card.Type.NameShort == name) ?? throw new InvalidDataException($"Players don't have the card {name} before stage {Id}");
}

/// <summary>
/// The main stages in the order of play, with stages of other stories and events in between. Players own the cards that they won in earlier main
/// stages, and some from quests. Each main stage gives all their cards the experience of one victory.
/// </summary>
public static class Story
{
    /// <summary>Before this chapter, the players' cards evolve once, because players are expected to use the evolution laboratory by then.</summary>
    private const int CHAPTER_OF_EVOLVED_CARDS = 4;

    /// <summary>The card that every player starts with, and the two cards that players get in the tutorial.</summary>
    private static readonly int[] firstCardIds = [4000601, 5000101, 5000201];

    /// <summary>
    /// Cards that are rewards of quests, by the stage after which players are expected to have earned them. The quests require the first chapter,
    /// 25 stars, and then more and more victories in free battles.
    /// </summary>
    private static readonly Dictionary<int, int> questCardIdsByStage = new() { [105] = 4001601, [204] = 4002201, [401] = 9100201, [404] = 9200201, [502] = 9200101 };

    /// <summary>
    /// Stages outside the main story. The key is the main stage after which their balance is checked, with the cards that players have then.
    /// </summary>
    private static readonly Dictionary<int, int[]> sideStagesByMainStage = new()
    {
        [102] = [10011, 10021, 10031, 30011, 30012, 30013, 100101, 100201],
        [105] = [20011, 20012, 20013],
        [201] = [10041, 20021, 20022, 20023],
        [202] = [10051],
        [205] = [10012, 10022],
        [301] = [10061, 10071],
        [302] = [10013],
        [303] = [20031, 20032, 20033],
        [305] = [30014, 30015, 30016, 100102, 100202],
        [401] = [10032, 10042, 10081],
        [402] = [20041, 20042, 20043],
        [403] = [10052, 10062],
        [404] = [10072],
        [405] = [10082],
        [501] = [10023, 10033, 10043],
        [503] = [10053],
        [504] = [10063],
        [505] = [10073, 10083],
        [605] = [30017, 30018, 30019, 100103, 100203],
    };

    public static IEnumerable<StoryStage> Stages
    {
        get
        {
            var cards = firstCardIds.Select(CreateCard).ToList();
            foreach (var chapter in Master<CampaignChapter>.GetList().OrderBy(static chapter => chapter.Id))
            {
                if (chapter.Id == CHAPTER_OF_EVOLVED_CARDS)
                    cards = cards.ConvertAll(Evolve);
                foreach (var stage in chapter.Campaigns)
                {
                    var size = GetTeamSize(stage.Id);
                    yield return new(stage.Id, Copy(cards), size, stage == chapter.Campaigns[^1]);
                    AddVictoryRewards(cards, stage);
                    foreach (var other in sideStagesByMainStage.GetValueOrDefault(stage.Id, []))
                        yield return new(other, Copy(cards), size, false);
                }
            }
        }
    }

    public static StoryStage GetStage(int id) =>
        Stages.FirstOrDefault(stage => stage.Id == id) ?? throw new InvalidDataException($"There is no stage {id}");

    /// <summary>Returns the card in its next evolution stage, if there is one, at the same level.</summary>
    public static Card Evolve(Card card) => Card.CreateByLevel(card.OwnerId, card.Id, card.Type.NextCardType() ?? card.Type, card.Level, 0);

    private static void AddVictoryRewards(List<Card> cards, Campaign stage)
    {
        var castle = BattleRecording.CreateBase(stage.Id.ToString()).GetCastleLevel();
        var experience = BattleResult.CalculateBattleBonus(castle, BattleResult.MAX_STARS, 100, null);
        cards.ForEach(card => card.AddExp(experience, ResourceChangeReason.UNKNOWN));
        var wonCards = stage.MedalRewards.Where(static reward => reward.RewardType == MedalRewardType.Card).Select(static reward => reward.Id);
        foreach (var type in wonCards.Concat(questCardIdsByStage.TryGetValue(stage.Id, out var questCard) ? [questCard] : []))
        {
            // A team can't contain two copies of a card.
            if (!cards.Exists(card => card.Type.CharaId == Master<CardType>.Get(type).CharaId))
                cards.Add(CreateCard(type, cards.Count));
        }
    }

    /// <summary>Returns the team size of the highest castle level that is unlocked before this stage.</summary>
    private static int GetTeamSize(int stageId)
    {
        var nextCastleLevel = Master<CampaignChapter>.GetList().SelectMany(static chapter => chapter.Campaigns)
            .Where(stage => stage.Id >= stageId && stage.OpenCastleLevel > 0).Min(static stage => stage.OpenCastleLevel);
        // Minus 2: OpenCastleLevel counts from 1, and that level isn't unlocked yet.
        return CastleMaster.GetMastersByLevel(MapElementMasterType.Normal).ElementAt(nextCastleLevel - 2)!.MaxCardNum;
    }

    private static List<Card> Copy(List<Card> cards) => cards.ConvertAll(static card => card.Clone());

    private static Card CreateCard(int type, int index) => new(HeadlessBattle.ATTACKER_ID, Master<CardType>.Get(type), 0, 0, [], index + 1);
}
