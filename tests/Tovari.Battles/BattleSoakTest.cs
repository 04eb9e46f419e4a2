using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tovari.Battles;

/// <summary>
/// Simulates many random battles in parallel, each of them twice, and reports errors. In half of the towns, buildings are under construction.
/// </summary>
public static class BattleSoakTest
{
    /// <summary>Longest time that a unit may stand still although it should be busy, in frames.</summary>
    private const int MAX_IDLE_FRAMES = 1500;

    private const int MAX_BATTLE_FRAMES = 60000;

    /// <param name="errors">Receives a line for each battle with an error.</param>
    public static int Run(int firstSeed, int count, TextWriter errors)
    {
        var start = Stopwatch.GetTimestamp();
        var faults = new ConcurrentDictionary<int, string>();
        long frames = 0;
        Parallel.For(firstSeed, firstSeed + count, seed =>
        {
            if (FindError(seed, out var length) is { } fault)
                faults[seed] = fault;
            Interlocked.Add(ref frames, length);
        });
        foreach (var (seed, fault) in faults.OrderBy(static entry => entry.Key))
            errors.WriteLine($"--random {seed}{(HasConstructionWork(seed) ? " --works" : "")}: {fault}");
        Console.WriteLine($"{faults.Count} of {count} battles failed. The average battle has {frames / count} frames. Simulating every battle twice took {Stopwatch.GetElapsedTime(start).TotalSeconds:F0} s in total.");
        return faults.IsEmpty ? 0 : 1;
    }

    private static bool HasConstructionWork(int seed) => seed % 2 == 0;

    private static string? FindError(int seed, out int frames)
    {
        frames = 0;
        try
        {
            var recording = RandomBattle.Create(seed, HasConstructionWork(seed));
            var (battle, repeatedChecksum) = (new HeadlessBattle(recording), 0UL);
            var restPositions = new Dictionary<Unit, (VectorFixedPoint2 Position, int SinceFrame)>();
            var checksums = new List<ulong>();
            for (; !battle.IsOver; frames++)
            {
                battle.Step();
                checksums.Add(StateChecksum.Compute(battle.Player));
                battle.UseReadySkill();
                if (frames > MAX_BATTLE_FRAMES)
                    return "the battle doesn't end";
                if (frames % Scheduler.FIXED_FPS == 0 && FindIdleUnit(battle.Field, frames, restPositions) is { } idler)
                    return $"{idler.Card.Type.Name} ({idler.Card.Type.Id}) at {idler.Position} has stood still since frame {restPositions[idler].SinceFrame}";
            }
            recording.ReplaceInputs(battle.Player.EventRecorder);
            battle = new HeadlessBattle(recording);
            for (var frame = 0; frame < frames; frame++)
            {
                battle.Step();
                repeatedChecksum = StateChecksum.Compute(battle.Player);
                if (repeatedChecksum != checksums[frame])
                    return "the result isn't reproducible: the first difference is in frame " + frame;
            }
            return null;
        }
        catch (Exception error)
        {
            return $"frame {frames}: {error}";
        }
    }

    /// <summary>Returns a unit that has been idle for too long; null if there is none.</summary>
    /// <param name="restPositions">The position of each unit, and the frame since which it has been idle there. Updated by this method.</param>
    private static Unit? FindIdleUnit(Field field, int frame, Dictionary<Unit, (VectorFixedPoint2 Position, int SinceFrame)> restPositions)
    {
        foreach (var unit in field.Units[BattleSide.Attacker].All)
        {
            if (unit.IsStopped || unit.IsAttacking || !ShouldBeBusy(field, unit) || !restPositions.TryGetValue(unit, out var rest) || rest.Position != unit.Position)
                restPositions[unit] = (unit.Position, frame);
            else if (frame - rest.SinceFrame > MAX_IDLE_FRAMES)
                return unit;
        }
        return null;
    }

    /// <summary>
    /// Returns whether the unit should be busy. Units that only stop enemies or support allies may stand still, except healers while the attacker has
    /// units that can deal damage.
    /// </summary>
    private static bool ShouldBeBusy(Field field, Unit unit) => unit.Card.Type.Role switch
    {
        CardRole.Healer => field.Units[BattleSide.Attacker].All.Any(static other => other.Card.Type.CanDealDamage()),
        CardRole.WallBreaker or CardRole.AreaBreaker => true,
        _ => unit.Card.Type.CanDealDamage(),
    };
}
