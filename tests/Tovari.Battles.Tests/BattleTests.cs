namespace Tovari.Battles;

/// <summary>What fails here can be looked at with the program beside this one: its output names the seed or the stage.</summary>
public class BattleTests
{
    private const int BATTLES = 36;

    public BattleTests() => GameContent.LoadOnce();

    [Fact]
    public void Random_battles_end_without_errors_and_go_the_same_way_again() => Assert.Equal(0, Soak.Run(1, BATTLES));

    [Fact]
    public void Random_battles_try_every_kind_of_skill_that_a_card_can_have()
    {
        MadeCards.Register();
        var tried = MadeCards.Ids.Select(static id => Master<CardType>.Get(id).SkillType()!.SkillLogicType);
        // The general calls the first one, and nothing runs the others.
        SkillLogicType[] others = [SkillLogicType.SummonUnit, SkillLogicType.Assault, SkillLogicType.RegenMana, SkillLogicType.ManaSteal];
        Assert.Empty(Enum.GetValues<SkillLogicType>().Except(others).Except(tried));
    }
}
