namespace Tovari.Battles;

/// <summary>
/// Plays the main story from a newcomer's cards on, each stage once: by a plain plan, all cards at once with their skills, and then
/// carelessly, one card after the other. The first must win two stars, the second must not. The same team also attacks from all
/// sides, and most of that must win: the shares for one, two and three stars tell how hard a stage is beside the others. The cards
/// grow by the plan's battles alone, and those that a stage gives join the team. The other stories are fought with the team of their time.
/// </summary>
public static class StageProof
{
    private const int WANTED_STARS = 2;

    /// <summary>Of the attacks from all sides, in percent, that win a star.</summary>
    private const int WANTED_SHARE = 75;

    private static readonly int[] firstCards = [4000601, 5000101, 5000201];

    /// <summary>What quests give on the way: the first chapter's end, and 25 stars.</summary>
    private static readonly Dictionary<int, int> cardsOfQuests = new() { [105] = 4001601, [204] = 4002201 };

    /// <summary>The stages of the main story after which the others are proven.</summary>
    private static readonly Dictionary<int, int[]> others = new()
    {
        [102] = [10011, 10021, 10031],
        [105] = [20011, 20012, 20013],
        [205] = [10012, 10022],
        [302] = [10013],
    };

    public static int Run()
    {
        var failed = 0;
        var cards = firstCards.Select(CreateCard).ToList();
        foreach (var stage in Master<CampaignChapter>.GetList().OrderBy(static chapter => chapter.Id).SelectMany(static chapter => chapter.Campaigns))
        {
            var team = cards.OrderBy(static card => card.Type.Rarity == CardRarity.C).ThenByDescending(static card => card.Exp).ThenBy(static card => card.Id).Take(GetTeamSize(stage.Id)).ToList();
            var (stars, grown) = Prove(stage.Id, team, ref failed);
            foreach (var card in grown)
                cards[cards.FindIndex(old => old.Id == card.Id)] = card;
            var won = stage.MedalRewards.Take(stars).Where(static reward => reward.RewardType == MedalRewardType.Card).Select(static reward => reward.Id);
            foreach (var type in won.Concat(cardsOfQuests.TryGetValue(stage.Id, out var gift) ? [gift] : []))
                cards.Add(CreateCard(type, cards.Count));
            foreach (var other in others.GetValueOrDefault(stage.Id, []))
                Prove(other, team, ref failed);
        }
        return Math.Min(failed, 1);
    }

    private static (int Stars, List<Card> Grown) Prove(int stageId, List<Card> team, ref int failed)
    {
        var ((plain, grown), (careless, _)) = (Fight(stageId, team, isCareless: false), Fight(stageId, team, isCareless: true));
        var attacks = Approach.All.AsParallel().Select(approach => Fight(BattleRecording.Create(stageId, team, approach), withSkills: true).Result).ToList();
        var isFair = plain.CurrentStars >= WANTED_STARS && careless.CurrentStars < WANTED_STARS && GetShare(attacks, 1) >= WANTED_SHARE;
        failed += isFair ? 0 : 1;
        var levels = string.Join(' ', team.Select(static card => $"{card.Type.NameShort}{card.Level}"));
        Console.WriteLine($"{stageId,5} {(isFair ? "    " : "FAIL")} plan {Describe(plain)}, careless {Describe(careless)}, all sides {Describe(attacks)}  {AllStoryData.GetStageById(stageId).name}: {levels}");
        return (plain.CurrentStars, grown);
    }

    private static string Describe(BattleResult result) => $"{result.CurrentStars} stars {result.CurrentValue,3} % {result.BattleEndTime / Scheduler.FIXED_FPS,3} s";

    private static string Describe(List<BattleResult> attacks)
    {
        var times = attacks.Select(static result => result.BattleEndTime / Scheduler.FIXED_FPS).Order().ToList();
        return $"{GetShare(attacks, 1),3}/{GetShare(attacks, 2),3}/{GetShare(attacks, 3),3} % in {times[times.Count / 2],3} s";
    }

    private static int GetShare(List<BattleResult> attacks, int stars) =>
        attacks.Count(result => result.CurrentStars >= stars) * 100 / attacks.Count;

    private static (BattleResult Result, List<Card> Grown) Fight(int stageId, List<Card> team, bool isCareless) =>
        Fight(BattleRecording.Create(stageId, team, isCareless), !isCareless);

    private static (BattleResult Result, List<Card> Grown) Fight(BattleRecording recording, bool withSkills)
    {
        var battle = new HeadlessBattle(recording);
        while (!battle.IsOver)
        {
            battle.Step();
            if (withSkills)
                battle.FireSkill();
        }
        return (battle.Player.BattleResult, battle.Player.Team.CardList);
    }

    /// <summary>As many as the highest castle takes that the story allows by then.</summary>
    private static int GetTeamSize(int stageId)
    {
        var next = Master<CampaignChapter>.GetList().SelectMany(static chapter => chapter.Campaigns)
            .Where(stage => stage.Id >= stageId && stage.OpenCastleLevel > 0).Min(static stage => stage.OpenCastleLevel);
        // Players count levels from 1, and the next one isn't open yet.
        return CastleMaster.GetLevels(MapElementMasterType.Normal).ElementAt(next - 2)!.MaxCardNum;
    }

    private static Card CreateCard(int type, int index) => new(HeadlessBattle.ATTACKER_ID, Master<CardType>.Get(type), 0, 0, [], index + 1);
}
