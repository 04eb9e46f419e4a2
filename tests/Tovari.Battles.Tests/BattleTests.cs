namespace Tovari.Battles;

/// <summary>To examine a failed random battle, run Tovari.Battles with the options in the output.</summary>
public class BattleTests
{
    private const int BATTLE_COUNT = 36;

    public BattleTests() => GameContent.LoadOnce();

    [Fact]
    public void Random_battles_end_without_errors_and_are_reproducible()
    {
        var errors = new StringWriter();
        Assert.True(BattleSoakTest.Run(1, BATTLE_COUNT, errors) == 0, errors.ToString());
    }

    [Fact]
    public void Generated_cards_cover_every_skill_type_that_cards_can_have()
    {
        GeneratedCards.Register();
        var tried = GeneratedCards.Ids.Select(static id => Master<CardType>.Get(id).SkillType()!.SkillLogicType);
        // Cards can't have these: only generals use SummonUnit, every battle begins with Assault, and the other two aren't implemented.
        SkillLogicType[] others = [SkillLogicType.SummonUnit, SkillLogicType.Assault, SkillLogicType.RegenMana, SkillLogicType.ManaSteal];
        Assert.Empty(Enum.GetValues<SkillLogicType>().Except(others).Except(tried));
    }
}
