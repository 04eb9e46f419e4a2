using Tovari.Battles;

namespace Tovari.Bench;

/// <summary>
/// A battle of full length: 102 units that can't die against a high castle and all its buildings, beside a bare loop that only
/// moves as many points.
/// </summary>
public class BattleBench : IBench
{
    private const int FRAMES = 9000;
    private const int WARM_UP_FRAMES = 1000;

    public void Run(TextWriter output)
    {
        GameContent.Load();
        var recording = BattleRecording.Create(Options.Read(["--base", "full", "--team", string.Join(',', Enumerable.Repeat("9100101:10", 17))]));
        HeadlessBattle? battle = null;
        var bare = Stopwatches.BestMilliseconds(MovePoints);
        var full = Stopwatches.BestMilliseconds(() => Fight(battle!, FRAMES - WARM_UP_FRAMES), () => battle = Begin(recording));
        if (battle!.IsOver)
            throw new InvalidOperationException("The battle ended before its time");
        output.WriteLine(battle.Describe());
        output.WriteLine($"bare loop     {bare:F2} ms");
        output.WriteLine($"whole battle  {full:F0} ms, {full / bare:F0} times the bare loop, {FRAMES * 20 / full:F0} times as fast as played");
    }

    /// <summary>All units are on their way.</summary>
    private static HeadlessBattle Begin(BattleRecording recording)
    {
        var battle = new HeadlessBattle(recording);
        battle.Field.PlacedUnitObservers += static unit => unit.SetUndying(true);
        Fight(battle, WARM_UP_FRAMES);
        return battle;
    }

    private static void Fight(HeadlessBattle battle, int frames)
    {
        for (var frame = 0; frame < frames; frame++)
            battle.Step();
    }

    private static void MovePoints()
    {
        var positions = new VectorFixedPoint2[102];
        var step = new VectorFixedPoint2(FixedPoint.SMALLEST_FRACTION, FixedPoint.SMALLEST_FRACTION);
        for (var frame = 0; frame < FRAMES; frame++)
        {
            for (var i = 0; i < positions.Length; i++)
                positions[i] += step;
        }
    }
}
