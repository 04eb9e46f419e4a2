/*
 * Runs one job per call, chosen by the command line, and returns its exit code. Main answers help
 * requests itself and otherwise passes the parsed options to Run, which loads the game content and
 * takes the first job that is asked for. If there is none, Fight simulates a single battle,
 * collects a checksum per frame and puts the battle's inputs into the recording. Saving and Check
 * use that same recording object, so both have to come after Fight.
 */
using System.Diagnostics;
using Tovari.Engine;

namespace Tovari.Battles;

/// <summary>Simulates battles without a window, as fast as possible, and prints the results.</summary>
public static class Program
{
    /// <summary>
    /// Help that was asked for returns 0, but a call without arguments prints the same text and
    /// returns 2, so that a script can tell the two apart.
    /// </summary>
    public static int Main(string[] args)
    {
        if (args.Length == 0 || args.Contains("--help"))
        {
            Console.WriteLine(Options.Help);
            return args.Length == 0 ? 2 : 0;
        }
        LogService.DefaultLogger = ConsoleLogger.Create();
        return CommandLine.Run(() => Run(Options.Read(args)));
    }

    /// <summary>
    /// The order of the conditions is the priority: with both ComparesCards and ChecksStages set,
    /// only the cards are compared.
    /// </summary>
    private static int Run(Options options)
    {
        GameContent.Load();
        if (options.ListsCards)
            return ListCards();
        // Throws for an unknown ID. Otherwise the check would report no faults for it.
        if (options.OnlyStageId != 0)
            Story.GetStage(options.OnlyStageId);
        if (options.ComparesCards)
            return CardWorth.Run(options.OnlyStageId);
        if (options.ChecksStages)
            return StageBalanceCheck.Run(options.OnlyStageId).Count > 0 ? 1 : 0;
        if (options.PlanSearchStageId > 0)
            return PlanFinder.Run(options.PlanSearchStageId);
        if (options.DefenceTuningStageId > 0)
            return StageDefenceTuner.Run(options.DefenceTuningStageId);
        if (options.SoakBattleCount > 0)
            return BattleSoakTest.Run(options.Seed, options.SoakBattleCount, Console.Error);
        var recording = options.ReplayFile == null ? BattleRecording.Create(options) : BattleRecording.Read(options.ReplayFile);
        var checksums = Fight(recording, options);
        if (options.SaveFile != null)
            recording.Write(options.SaveFile);
        return options.ChecksReplay ? Check(recording, checksums) : 0;
    }

    private static int ListCards()
    {
        foreach (var card in Master<CardType>.GetList().OrderBy(card => card.Id))
            Console.WriteLine($"{card.Id} {card.NameShort}: {card.Name}");
        return 0;
    }

    /// <summary>Simulates the battle and returns the checksum of every frame.</summary>
    private static List<ulong> Fight(BattleRecording recording, Options options)
    {
        var battle = new HeadlessBattle(recording);
        var checksums = new List<ulong>();
        var (time, allocated) = (TimeSpan.Zero, 0L);
        Console.WriteLine($"{battle.Field.AliveMapElementCount} buildings and obstacles, castle level {battle.Field.GetCastleLevel() + 1}, random seed {recording.Seed}");
        while (!battle.IsOver)
        {
            // Both readings enclose only Step, so checksums, skills and printing don't count
            // towards the reported time and memory.
            var (start, before) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
            battle.Step();
            time += Stopwatch.GetElapsedTime(start);
            allocated += GC.GetAllocatedBytesForCurrentThread() - before;
            checksums.Add(StateChecksum.Compute(battle.Player));
            // Runs after the checksum is taken, so its effects can show up in the next frame's
            // checksum at the earliest.
            if (options.FiresSkillsAutomatically)
                battle.UseReadySkill();
            if (checksums.Count % options.FramesBetweenChecksums == 0 || battle.IsOver)
                Console.WriteLine($"frame {checksums.Count,5}  {checksums[^1]:x16}  {battle.Describe()}");
        }
        // Changes the caller's object: without this, a saved file or a replay would lack the
        // inputs made during the battle.
        recording.ReplaceInputs(battle.Player.EventRecorder);
        var played = TimeSpan.FromSeconds((double)checksums.Count / Scheduler.FIXED_FPS);
        var result = battle.Player.BattleResult;
        Console.WriteLine($"{result.EndCause} after {played.TotalSeconds:F1} s: {result.CurrentValue} % destroyed, {result.CurrentStars} stars");
        // For example, 180 s of play computed in 500 ms give a factor of 360. The shift divides by
        // 1024.
        Console.WriteLine($"computed in {time.TotalMilliseconds:F0} ms, {played / time:F0} times as fast as in the game; {allocated >> 10} KB allocated");
        return checksums;
    }

    /// <summary>Saves the battle, repeats it from the file, and compares the checksum of every frame.</summary>
    private static int Check(BattleRecording recording, List<ulong> expected)
    {
        // GetTempFileName already creates the file, so the finally block deletes it even if
        // writing or replaying throws.
        var file = Path.GetTempFileName();
        try
        {
            recording.Write(file);
            var battle = new HeadlessBattle(BattleRecording.Read(file));
            for (var frame = 0; frame < expected.Count; frame++)
            {
                battle.Step();
                if (StateChecksum.Compute(battle.Player) == expected[frame])
                    continue;
                Console.Error.WriteLine($"The replay differs from the battle. The first difference is in frame {frame}.");
                return 1;
            }
            Console.WriteLine("The replay equals the battle in every frame");
            return 0;
        }
        finally
        {
            File.Delete(file);
        }
    }
}
