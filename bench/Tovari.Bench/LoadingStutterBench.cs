using System.Diagnostics;
using Tovari.Battles;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>
/// Measures the longest frames on the way into the replay of a battle against a high-level castle and back home. Compares the frames during the
/// loading screen with those after it.
/// </summary>
public sealed class LoadingStutterBench : IBench
{
    private const float FRAME_SECONDS = 1 / 60f;
    private const int ALLOWED_FRAME_MILLISECONDS = 33;

    /// <summary>Number of frames that are measured after the loading screen.</summary>
    private const int VISIBLE_FRAMES = 120;

    public void Run(TextWriter output)
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") == null)
        {
            output.WriteLine("skipped: no display");
            return;
        }
        using var game = new HeadlessGame();
        using var window = new GameWindow(game.World, "Covers");
        // Uploads the town's textures before the measurement, because a real game has done so long before a battle.
        for (var i = 0; i < VISIBLE_FRAMES; i++)
            window.Step(FRAME_SECONDS);
        var replay = BattleRecording.Create(Options.Read(["--base", "full"])).ToReplay();
        for (var round = 1; round <= (Program.IsBrief ? 1 : 3); round++)
        {
            game.Logic.BattleMode = null;
            MeasureLoading("into the battle", () => game.Logic.PlayReplay(replay, null), () => game.Logic is { IsReplayMode: true, Field.BattlePlayer: not null });
            MeasureLoading("home", () => game.Logic.ReturnToBuildMode(false, null), () => game.Logic is { IsBuildMode: true, IsFinishedBuildMainUI: true });
        }

        void MeasureLoading(string destination, Action startLoading, Func<bool> hasArrived)
        {
            var (hiddenFrames, visibleFrames, start) = (new List<double>(), new List<double>(), Stopwatch.GetTimestamp());
            startLoading();
            while (!hasArrived() || Loader.IsLoading || Loader.IsActiveEffect)
                hiddenFrames.Add(Measure(window));
            var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
            while (visibleFrames.Count < VISIBLE_FRAMES)
                visibleFrames.Add(Measure(window));
            output.WriteLine($"{destination} in {seconds:0.0} s. Frames behind the loading screen: {Describe(hiddenFrames)}. Frames after it: {Describe(visibleFrames)}");
        }
    }

    private static string Describe(List<double> frames)
        => $"{frames.Max():0} ms at worst, {frames.Count(static frame => frame > ALLOWED_FRAME_MILLISECONDS)} of {frames.Count} above {ALLOWED_FRAME_MILLISECONDS} ms";

    private static double Measure(GameWindow window)
    {
        var start = CpuClock.ThreadMilliseconds;
        window.Step(FRAME_SECONDS);
        return CpuClock.ThreadMilliseconds - start;
    }
}
