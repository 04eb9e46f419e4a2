/*
 * Plays one recording to its end in HeadlessBattle, first with mortal units and then with undying
 * ones, and compares the cost per frame. The local function Measure shares the battle with Run
 * through a captured variable: the untimed setup creates it, the timed action plays it, and Run
 * then describes the battle of the last round.
 */
using Tovari.Battles;

namespace Tovari.Bench;

/// <summary>
/// Measures a battle of full length: 102 units that can't die against a high-level castle with all its buildings. Compared with the same battle in
/// which units can die.
/// </summary>
public class BattleBench : IBench
{
    public void Run(TextWriter output)
    {
        GameContent.Load();
        var recording = BattleRecording.Create(Options.Read(["--base", "full", "--team", string.Join(',', Enumerable.Repeat("9100101:10", 17))]));
        HeadlessBattle battle = null!;
        var (played, playedFrames) = Measure(areUnitsUndying: false);
        output.WriteLine(battle.Describe());
        var (full, fullFrames) = Measure(areUnitsUndying: true);
        if (fullFrames < BattleStatus.MATCH_DURATION)
            throw new InvalidOperationException("The battle ended before its time limit, although no unit could die");
        output.WriteLine(battle.Describe());
        output.WriteLine($"units can die:   {played:F1} ms for {playedFrames} frames");
        output.WriteLine($"no unit can die: {full:F1} ms for {fullFrames} frames, {full / fullFrames / (played / playedFrames):F1} times as long per frame");

        (double Milliseconds, int Frames) Measure(bool areUnitsUndying)
        {
            var frames = 0;
            var time = BenchTimer.MeasureBestMilliseconds(
                () =>
                {
                    // The count restarts in each round, so the returned number belongs to the last
                    // round and is not a sum.
                    for (frames = 0; !battle.IsOver; frames++)
                        battle.Step();
                },
                () =>
                {
                    // The loop above would end at once on a finished battle, so each round needs a
                    // new one. Creating it here keeps its cost out of the measured time.
                    battle = new HeadlessBattle(recording);
                    if (areUnitsUndying)
                        battle.Field.PlacedUnitObservers += static unit => unit.SetUndying(true);
                });
            return (time, frames);
        }
    }
}
