namespace Tovari.Battles;

/// <summary>A replay holds what was done, not what came of it: under other rules it would show another battle.</summary>
public class ReplayVersionTests
{
    private const int BATTLES = 8;
    private const string KNOWN =
        "Version 9: 3988/26901 2119/3250 5481/46116 2288/11985 5704/16015 5474/20452 3870/10503 6944/25996";

    public ReplayVersionTests() => GameContent.LoadOnce();

    [Fact]
    public void Battles_that_go_otherwise_come_with_another_version()
    {
        var battles = $"Version {Masters.VERSION}: {string.Join(' ', Enumerable.Range(1, BATTLES).Select(Fight))}";
        Assert.True(battles == KNOWN, $"Battles go otherwise, or new cards or buildings are in them: raise the version in MasterParams.csv, then take this text over. {battles}");
    }

    private static string Fight(int seed)
    {
        var battle = new HeadlessBattle(RandomBattle.Create(seed));
        for (; !battle.IsOver; battle.FireSkill())
            battle.Step();
        return $"{battle.Player.Scheduler.GameTime}/{battle.Player.BattleResult.TotalDamageScore}";
    }
}
