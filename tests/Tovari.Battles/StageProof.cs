namespace Tovari.Battles;

/// <summary>
/// Fights every stage of the story with the cards that a player has by then: all at once, with their skills, and then carelessly,
/// one card after the other. The first must win two stars, the second must not.
/// </summary>
public static class StageProof
{
    private const int WANTED_STARS = 2;

    /// <summary>The team of each stage up to the one named, with the levels that it is fought at.</summary>
    private static readonly (int LastStage, string Team)[] teams =
    [
        (102, "4000601:1,5000101:1,5000201:1"),
        (104, "4000601:5,4000601:3,5000101:4,5000201:3"),
        (105, "4000602:6,4000601:6,5000101:6,5000201:5"),
        (202, "4000602:8,4001601:6,5000102:6,5000201:6"),
        (204, "4000602:10,4001601:9,5000102:9,5000202:7,5000101:6"),
        (205, "4000602:14,4001602:12,5000102:13,5000202:11,5000101:10"),
        (302, "4000603:12,4001602:12,5000102:12,5000202:11,4002301:9"),
        (304, "4000603:15,4001602:15,5000103:12,5000202:14,4002301:12,4002201:10"),
        (305, "4000604:18,4001604:16,5000104:16,5000203:16,4002303:14,4002203:14"),
    ];

    public static int Run()
    {
        var failed = 0;
        foreach (var chapter in Master<CampaignChapter>.GetList().OrderBy(static chapter => chapter.Id))
        {
            foreach (var stage in chapter.Campaigns)
            {
                var team = Array.Find(teams, team => stage.Id <= team.LastStage).Team;
                var (plain, careless) = (Fight(stage.Id, team, isCareless: false), Fight(stage.Id, team, isCareless: true));
                var isFair = plain.CurrentStars >= WANTED_STARS && careless.CurrentStars < WANTED_STARS;
                failed += isFair ? 0 : 1;
                Console.WriteLine($"{stage.Id} {(isFair ? "    " : "FAIL")} plan {Describe(plain)}, careless {Describe(careless)}  {stage.Title}");
            }
        }
        return Math.Min(failed, 1);
    }

    private static string Describe(BattleResult result) => $"{result.CurrentStars} stars {result.CurrentValue,3} % {result.BattleEndTime / Scheduler.FIXED_FPS,3} s";

    private static BattleResult Fight(int stage, string team, bool isCareless)
    {
        var battle = new HeadlessBattle(BattleRecording.Create(Options.Read(["--base", stage.ToString(), "--team", team, .. isCareless ? ["--careless"] : Array.Empty<string>()])));
        while (!battle.IsOver)
        {
            battle.Step();
            if (!isCareless)
                battle.FireSkill();
        }
        return battle.Player.BattleResult;
    }
}
