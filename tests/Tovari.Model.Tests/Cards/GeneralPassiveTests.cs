/*
 * Checks the passive bonuses that generals give to units, buildings and skills. A bonus is created
 * for a logic type and a value, may be merged with another through Add, and is applied to a base
 * value by Calculate. Further tests cover which generals' abilities a team receives, and whether
 * bonuses keep their concrete type and values when an ability is serialized.
 */
namespace Tovari;

[Collection("Masters")]
public class GeneralPassiveTests
{
    /// <summary>
    /// Percentages are rounded down: 250 plus 15 percent is 287.5, which gives 287. A reduction of
    /// 70 + 50 percent stops at 0. The range bonus is a plain number, so -3 + 1 gives 248, and the
    /// greater one is 1, not -3. Speed bonuses aren't added up in either mode: 2 wins over -3 both
    /// times.
    /// </summary>
    [Theory]
    // The last two numbers are the results for 250 with both bonuses, and with only the greater one.
    [InlineData(GeneralAbilityLogicType.UnitHpUp, 10, 5, 287, 275)]
    [InlineData(GeneralAbilityLogicType.UnitCostDown, 70, 50, 0, 75)]
    [InlineData(GeneralAbilityLogicType.HqAbilityRangeUp, -3, 1, 248, 251)]
    [InlineData(GeneralAbilityLogicType.UnitMoveSpeedUp, -3, 2, 252, 252)]
    public void Bonuses_are_added_up_or_replaced_by_the_greater_one(GeneralAbilityLogicType type, int value, int added, int sum, int greater)
    {
        foreach (var (overwrite, expected) in new[] { (false, sum), (true, greater) })
        {
            // Add changes the bonus, so each mode starts with a new one.
            var bonus = GeneralPassiveParamaters.Create(type, CardBranch.Soldier, value);
            bonus.Add(GeneralPassiveParamaters.Create(type, CardBranch.Soldier, added), overwrite);
            Assert.Equal(expected, bonus.Calculate(250));
        }
    }

    /// <summary>Some abilities of a general apply to all teams, the others only to the teams that he leads.</summary>
    [Fact]
    public void Team_leaders_add_their_own_bonus_to_those_of_all_generals()
    {
        var player = SampleBuildings.CreatePlayer();
        Master<GeneralType>.ForceClearAll();
        Master<GeneralAbilityType>.ForceClearAll();
        foreach (var (id, timing, value) in new[] { (1, GeneralAbilityTiming.ALWAYS, 10), (2, GeneralAbilityTiming.SET_TEAM, 20) })
        {
            Master<GeneralType>.Add(id, new GeneralType { Id = id });
            Master<GeneralAbilityType>.Add(id, new GeneralAbilityType
            {
                Id = id, UnlockableGeneralTypeId = id, UnlockGeneralLevel = 1, Usage = GeneralAbilityUsage.Passive, Timing = timing,
                LogicType = GeneralAbilityLogicType.UnitHpUp, Paramaters = GeneralPassiveParamaters.Create(GeneralAbilityLogicType.UnitHpUp, CardBranch.Archer, value),
            });
            // Level 1 is enough, as both abilities unlock at that level.
            player.CreateGeneral(id, 1);
        }
        var hitPoints = Array.ConvertAll([1, 2],
            id => player.GetGeneralPassiveParamaters(player.GetGeneral(id), GeneralAbilityLogicType.UnitHpUp, CardBranch.Archer).Calculate(100));
        // The table is static, so it is emptied before the assertion. A failure would otherwise
        // leave these abilities to later tests.
        Master<GeneralAbilityType>.ForceClearAll();
        // The first general leads with only the common 10 percent. The second adds his own 20 to
        // it, which gives 130.
        Assert.Equal([110, 130], hitPoints);
    }

    [Fact]
    public void Creating_a_passive_bonus_from_a_skill_call_throws() =>
        Assert.Throws<ArgumentException>(() => GeneralPassiveParamaters.Create(GeneralAbilityLogicType.CallCardSkill, CardBranch.None, 1));

    [Fact]
    public void Bonuses_are_serialized_with_their_ability()
    {
        var ability = new GeneralAbilityType { Paramaters = GeneralPassiveParamaters.Create(GeneralAbilityLogicType.UnitHpUp, CardBranch.Archer, 5) };
        var copy = SerializeUtils.GetObject<GeneralAbilityType>(SerializeUtils.GetByteArray(ability))!;
        // The property is declared with the base type, so the concrete class has to be restored
        // from the serialized data.
        var bonus = Assert.IsType<GeneralRatioUpParamaters>(copy.Paramaters);
        Assert.Equal((CardBranch.Archer, 5), (bonus.Branch, bonus.Value));
    }

    [Fact]
    public void One_ability_can_give_bonuses_for_several_branches_and_enemy_categories()
    {
        var ability = new GeneralAbilityType
        {
            Paramaters = new MultipleGeneralPassiveParamaters(
            [
                new GeneralPassiveParamatersForMultiBranch(GeneralAbilityLogicType.UnitAttackUp, 10, [CardBranch.Archer, CardBranch.Mage]),
                new GeneralPassiveParamatersForMultiBranch(GeneralAbilityLogicType.UnitHpUp, 20, null),
                new GeneralPassiveParamatersForMultiEnemyCategores(
                    GeneralAbilityLogicType.SkillPowerDestoryBonus, 30, [AbilityEnemyCategory.Wall, AbilityEnemyCategory.Castle]),
            ]),
        };
        var bonuses = new Dictionary<GeneralPassiveParamatersKey, GeneralPassiveParamaters>();

        // The ability goes through serialization first, so the nested list must survive before it
        // is expanded into single bonuses.
        SerializeUtils.GetObject<GeneralAbilityType>(SerializeUtils.GetByteArray(ability))!.AddBonuses(bonuses, true);

        // Two branches give 2 entries, null stands for all 14 branches, and two enemy categories
        // give 2 more.
        Assert.Equal(2 + 14 + 2, bonuses.Count);
        Assert.Equal(110, bonuses[new(GeneralAbilityLogicType.UnitAttackUp, CardBranch.Mage, AbilityEnemyCategory.None)].Calculate(100));
        Assert.Equal(120, bonuses[new(GeneralAbilityLogicType.UnitHpUp, CardBranch.HeavyCavalry, AbilityEnemyCategory.None)].Calculate(100));
        // A bonus against a category is stored under the branch None, just as branch bonuses have
        // the category None. The three values differ, so mixed-up keys would be noticed.
        Assert.Equal(130, bonuses[new(GeneralAbilityLogicType.SkillPowerDestoryBonus, CardBranch.None, AbilityEnemyCategory.Castle)].Calculate(100));
    }
}
