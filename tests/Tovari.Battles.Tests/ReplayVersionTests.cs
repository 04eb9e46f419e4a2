namespace Tovari.Battles;

/// <summary>A replay holds what was done, not what came of it: under other rules it would show another battle.</summary>
[Collection("Content")]
public class ReplayVersionTests
{
    private const int BATTLES = 8;

    public ReplayVersionTests() => GameContent.Load();

    /// <summary>When this fails, raise the version in MasterParams.csv and take the new text over.</summary>
    [Fact]
    public void Battles_that_go_otherwise_come_with_another_version()
        => Assert.Equal(
            "Version 2: 3309/25952 5170/20463 2396/13000 2869/15210 3967/18715 6010/28891 5554/27199 3997/24361",
            $"Version {Masters.VERSION}: {string.Join(' ', Enumerable.Range(1, BATTLES).Select(Fight))}");

    private static string Fight(int seed)
    {
        var battle = new HeadlessBattle(RandomBattle.Create(seed));
        for (; !battle.IsOver; battle.FireSkill())
            battle.Step();
        return $"{battle.Player.Scheduler.GameTime}/{battle.Player.BattleResult.TotalDamageScore}";
    }
}
