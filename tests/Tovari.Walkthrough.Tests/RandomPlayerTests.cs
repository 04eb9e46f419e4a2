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

    /// <summary>Faults that the random player finds must be reproducible, even after other walks in the same process.</summary>
    [WindowFact]
    public void Random_players_with_the_same_seed_take_the_same_steps_online()
    {
        var folder = Directory.CreateTempSubdirectory("tovari-walks");
        try
        {
            var recordedSteps = new string[2][];
            Parallel.For(0, recordedSteps.Length, i =>
            {
                var walk = Path.Combine(folder.FullName, $"RoamOnline{i}.walk");
                File.WriteAllText(walk, WalkWithServer);
                WalkProcess.Play(walk);
                recordedSteps[i] = File.ReadAllLines(Path.Combine(Pictures.Folder, Path.GetFileNameWithoutExtension(walk), "roam-3.steps"));
            });
            Assert.Equal(recordedSteps[0], recordedSteps[1]);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}
