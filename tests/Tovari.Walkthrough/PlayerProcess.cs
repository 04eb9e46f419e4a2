using System.Diagnostics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Another player of the walk on the same server: a second instance of the game with its own process, window and data folder. It receives the
/// line numbers of its steps, and its game keeps running between them.
/// </summary>
internal sealed class PlayerProcess : IDisposable
{
    private static readonly TimeSpan Frame = TimeSpan.FromSeconds(1.0 / 60);
    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(10);

    private readonly int number;
    private readonly WalkServer server;
    private readonly Process process;

    private PlayerProcess(int number, Walk walk, string pictures, bool isWatched, WalkServer server)
    {
        (this.number, this.server) = (number, server);
        var start = new ProcessStartInfo("dotnet", [typeof(Program).Assembly.Location, walk.File, "--pictures", pictures, RemoteStepRunner.Option, isWatched.ToString()])
        {
            RedirectStandardInput = true, RedirectStandardOutput = true,
        };
        start.Environment.Remove(Storage.DataVariable);
        process = Process.Start(start)!;
    }

    /// <summary>Starts all other players at the beginning, so that their games load while the first one plays.</summary>
    public static List<PlayerProcess> StartAll(Walk walk, string pictures, bool isWatched, WalkServer? server)
    {
        var numbers = walk.Steps.Select(static step => step.By).Where(static by => by > 1).Distinct().ToList();
        if (numbers.Count > 0 && server == null)
            throw new WalkException($"{walk.File}: Several players need a server. Add a \"server\" step");
        return numbers.ConvertAll(by => new PlayerProcess(by, walk, pictures, isWatched, server!));
    }

    /// <summary>Runs the step in this player's process if it is his. Runs frames of the first player's game until the step is done.</summary>
    public void Do(Step step, WalkGame first)
    {
        if (step.By != number && !step.ConcernsAll)
            return;
        Tell($"{step.Line} {first.Clock.Ticks}");
        while (true)
        {
            var reading = process.StandardOutput.ReadLineAsync();
            while (!reading.Wait(Frame))
                first.Step();
            if (reading.Result is not { } line)
                throw new StepException($"The game of player {number} has exited before the end of the walk");
            if (!line.StartsWith(RemoteStepRunner.Mark))
            {
                first.Output.WriteLine(line);
                continue;
            }
            var words = line[1..].Split(' ', 3);
            switch (words[0])
            {
                case RemoteStepRunner.Done:
                    first.Clock.CatchUp(long.Parse(words[1]));
                    return;
                case RemoteStepRunner.Passed:
                    first.Clock.CatchUp(long.Parse(words[1]));
                    break;
                case RemoteStepRunner.Failed:
                    throw new WalkException($"Player {number}: {RemoteStepRunner.Unfold(line[(RemoteStepRunner.Failed.Length + 2)..])}");
                case RemoteStepRunner.Compare:
                    Tell(server.FindDifference(long.Parse(words[1]), Convert.FromBase64String(words[2])) ?? "");
                    break;
                case RemoteStepRunner.Give:
                    server.Give(Gift.Read(words[2]), long.Parse(words[1]));
                    Tell("");
                    break;
            }
        }
    }

    public void Dispose()
    {
        // The process exits when its input ends.
        process.StandardInput.Close();
        if (!process.WaitForExit(Farewell))
            process.Kill();
        process.Dispose();
    }

    private void Tell(string line)
    {
        process.StandardInput.WriteLine(line);
        process.StandardInput.Flush();
    }
}
