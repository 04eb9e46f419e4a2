using Tovari.Engine.Tests;

namespace Tovari.Walkthrough.Tests;

public class RandomPlayerTests
{
    /// <summary>Starts a server with 8 simulated players. At the end, a random player with the seed 3 performs 120 actions.</summary>
    private const string WalkWithServer = """
        server 8
        wait for "画面をクリック"
        tap StartButton
        tap AgreeButton
        wait for "ユーザー名を入力"
        tap UserNameLabel
        type "タロウ"
        tap OkButton
        wait for AttackButton 30
        wait for no SlideCounter
        give 40000 Experience
        give 20000 Gold
        give 20000 Wheat
        roam 3 120
        """;

    /// <summary>Starts a battle and places the headquarters. At the end, a random player with the seed 1 performs 10 actions.</summary>
    private const string WalkInBattle = """
        wait for "画面をクリック"
        tap StartButton
        wait for AttackButton 30
        wait for no SlideCounter
        tap AttackButton
        tap Start_Button
        tap SkipButton
        wait for PutHQButtonSprite 20
        wait 2.5
        drag 1205,635 to 870,590
        wait for StartAssaultButton
        roam 1 10
        """;

    /// <summary>Faults that the random player finds must be reproducible, even after other walks in the same process.</summary>
    [WindowFact]
    public void Random_players_with_the_same_seed_take_the_same_steps_online()
    {
        var recordedSteps = new string[2][];
        Parallel.For(0, recordedSteps.Length, i => recordedSteps[i] = PlayAndReadSteps($"RoamOnline{i}", WalkWithServer, seed: 3));
        Assert.Equal(recordedSteps[0], recordedSteps[1]);
    }

    [WindowFact]
    public void Random_players_use_cards_even_after_the_headquarters_have_been_placed()
        => Assert.Contains(PlayAndReadSteps("RoamPlatoons", WalkInBattle, seed: 1), static step => step.Contains("# /Card("));

    /// <summary>Plays a walk and returns the steps that its random player has recorded.</summary>
    private static string[] PlayAndReadSteps(string name, string walk, int seed)
    {
        var folder = Directory.CreateTempSubdirectory("tovari-walks").FullName;
        try
        {
            var file = Path.Combine(folder, name + ".walk");
            File.WriteAllText(file, walk);
            WalkProcess.Play(file);
            return File.ReadAllLines(Path.Combine(Pictures.Folder, name, $"roam-{seed}.steps"));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
