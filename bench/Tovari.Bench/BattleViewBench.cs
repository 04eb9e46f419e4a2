/*
 * Plays the same battle in the full game at several speeds and then once more as a bare
 * HeadlessBattle. MeasureReplay takes the game from home into a replay, times each world step
 * until the battle ends, and waits until the game is home again, so that the next speed starts
 * from the same state. Every frame is kept instead of the fastest one, because the worst frame and
 * the number of slow frames are part of the result.
 */
using Tovari.Battles;

namespace Tovari.Bench;

/// <summary>
/// Measures the frames of a replay at normal, double and fourfold speed: 102 units that can't die against a high-level castle with all its buildings.
/// Compared with the same battle without a view.
/// </summary>
public sealed class BattleViewBench : IBench
{
    private const float FRAME_SECONDS = 1 / 60f;
    private const int FRAMES_IN_BRIEF_RUN = 300;
    private const int ALLOWED_FRAME_MILLISECONDS = 30;

    public void Run(TextWriter output)
    {
        using var game = new HeadlessGame();
        foreach (var speed in (int[])(Program.IsBrief ? [4] : [1, 2, 4]))
            MeasureReplay(game, speed, output);
        var withoutView = new HeadlessBattle(CreateRecording());
        withoutView.Field.PlacedUnitObservers += MakeUndying;
        var frames = new List<double>();
        // Each sample is one step of the battle, not one displayed frame, so at higher speeds the
        // two kinds of figures don't correspond one to one.
        while (!withoutView.IsOver)
            frames.Add(Measure(withoutView.Step));
        output.WriteLine($"without a view: {frames.Average():0.00} ms per step of the battle on average, {frames.Max():0.0} ms at worst");
    }

    /// <summary>The attacker has 17 cards of level 10 with 6 units each.</summary>
    private static BattleRecording CreateRecording() =>
        BattleRecording.Create(Options.Read(["--base", "full", "--team", string.Join(',', Enumerable.Repeat("9100101:10", 17))]));

    private static void MakeUndying(Unit unit) => unit.SetUndying(true);

    private static void MeasureReplay(HeadlessGame game, int speed, TextWriter output)
    {
        game.Logic.BattleMode = null;
        game.Logic.PlayReplay(CreateRecording().ToReplay(), null);
        game.WaitFor(() => game.Logic is { IsReplayMode: true, Field.BattlePlayer: not null } && !Loader.IsLoading);
        var battle = game.Logic.Field!.BattlePlayer!;
        // The field of the replay is known to exist only after the wait above, so the observer
        // can't be attached earlier.
        game.Logic.Field.PlacedUnitObservers += MakeUndying;
        ReplayMainUIAction.ChangeLogicSpeed(FixedPoint.Create(speed), game.Logic, stopEffects: true);

        var frames = new List<double>();
        // The first condition also ends the loop when the game leaves the replay and drops or
        // replaces its battle player. A brief run stops after 300 frames.
        while (game.Logic.Field?.BattlePlayer == battle && !battle.BattleStatus.IsBattleOver && !(Program.IsBrief && frames.Count == FRAMES_IN_BRIEF_RUN))
            frames.Add(Measure(() => game.World.Step(FRAME_SECONDS)));
        output.WriteLine($"speed x{speed}: {frames.Average():0.00} ms per frame on average, {frames.Max():0.0} ms at worst, {frames.Count(static frame => frame > ALLOWED_FRAME_MILLISECONDS)} "
            + $"of {frames.Count} frames above {ALLOWED_FRAME_MILLISECONDS} ms");
        // A brief run measures a single speed, so no later replay needs the way home.
        if (Program.IsBrief)
            return;
        game.WaitFor(() => game.Logic is { IsBuildMode: true, IsFinishedBuildMainUI: true } && !Loader.IsLoading);
    }

    private static double Measure(Action step)
    {
        // Processor time of this thread, so waiting and work on other threads don't count.
        var start = CpuClock.ThreadMilliseconds;
        step();
        return CpuClock.ThreadMilliseconds - start;
    }
}
