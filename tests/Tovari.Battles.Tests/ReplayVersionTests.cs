namespace Tovari.Battles;

/// <summary>A replay contains the inputs of a battle, not its course. After a change of the rules, it would show a different battle.</summary>
public class ReplayVersionTests
{
    private const int BATTLE_COUNT = 8;
    private const int EVOLUTION_STAGE_COUNT = 4;

    /// <summary>Seed of the random battle whose town is attacked in <see cref="UseAllSkills"/>.</summary>
    private const int BUSY_TOWN_SEED = 2;

    /// <summary>Frame from which on <see cref="UseAllSkills"/> fills up the skill power in every frame.</summary>
    private const int FIRST_SKILL_FRAME = 700;

    /// <summary>
    /// The version of the masters, the duration in frames and the damage score of each random battle, and a checksum for each evolution stage.
    /// </summary>
    private const string EXPECTED_RESULTS =
        "Version 10: 3988/26901 2119/3250 5481/46116 2288/11985 5704/16015 5474/20452 3870/10503 6944/26026 23e71c1a 94ca2a0b 563d4609 75744687";

    public ReplayVersionTests() => GameContent.LoadOnce();

    [Fact]
    public void Changed_battle_results_require_a_higher_version_in_MasterParams()
    {
        var battles = $"Version {Masters.VERSION}: {string.Join(' ', Enumerable.Range(1, BATTLE_COUNT).Select(Fight).Concat(Enumerable.Range(1, EVOLUTION_STAGE_COUNT).Select(UseAllSkills)))}";
        Assert.True(battles == EXPECTED_RESULTS, $"The results of battles have changed, or new cards or buildings appear in them. Raise the version in MasterParams.csv and run this test again. Then copy the new results from this message to EXPECTED_RESULTS: {battles}");
    }

    private static string Fight(int seed)
    {
        var battle = new HeadlessBattle(RandomBattle.Create(seed));
        for (; !battle.IsOver; battle.UseReadySkill())
            battle.Step();
        return $"{battle.Player.Scheduler.GameTime}/{battle.Player.BattleResult.TotalDamageScore}";
    }

    /// <summary>
    /// Returns a checksum of a battle in which all cards of one evolution stage fight, with plenty of skill power. Needed because the random battles
    /// contain only some of the game's own cards.
    /// </summary>
    private static string UseAllSkills(int stage)
    {
        var field = RandomBattle.Create(BUSY_TOWN_SEED).ReadField();
        var team = Master<CardType>.GetList().Where(type => type.Id < GeneratedCards.FIRST_CARD_ID && type.EvolutionLevel() == stage).OrderBy(static type => type.Id)
            .Select(static (type, i) => new Card(HeadlessBattle.ATTACKER_ID, type, 0, 0, [], i + 1)).ToList();
        team.ForEach(static card => card.AddExp(card.GetNeedExpByLevel(card.Type.MaxLv), ResourceChangeReason.UNKNOWN));
        var battle = new HeadlessBattle(new(stage, BattleRecording.FIRST_GENERAL_ID, field, team, InputScript.CreateAttackInputs(field, team)));
        var course = 0UL;
        for (; !battle.IsOver; battle.UseReadySkill())
        {
            battle.Step();
            if (battle.Player.Scheduler.GameTime < FIRST_SKILL_FRAME)
                continue;
            battle.Player.AddSkillPower(battle.Player.MaxSkillPower, AbilityEnemyCategory.None);
            course = course * 31 + StateChecksum.Compute(battle.Player);
        }
        return $"{(uint)course:x8}";
    }
}
