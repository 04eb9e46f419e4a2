using System.Diagnostics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Another player of the walk on the same server. His game runs in a separate process with its own window and data folder, and keeps running between
/// his steps. The process receives the line number of each step that it must run.
/// </summary>
internal sealed class PlayerProcess : IDisposable
{
    private static readonly TimeSpan FrameDuration = TimeSpan.FromSeconds(1.0 / 60);
    private static readonly TimeSpan ExitTimeout = TimeSpan.FromSeconds(10);

    private readonly int number;
    private readonly WalkServer server;
    private readonly Process process;

    private PlayerProcess(int number, Walk walk, string pictureFolder, bool isWatched, WalkServer server)
    {
        (this.number, this.server) = (number, server);
        var start = new ProcessStartInfo("dotnet", [typeof(Program).Assembly.Location, walk.File, "--pictures", pictureFolder, RemoteStepRunner.Option, isWatched.ToString()])
        {
            RedirectStandardInput = true, RedirectStandardOutput = true,
        };
        start.Environment.Remove(Storage.DataFolderVariable);
        process = Process.Start(start)!;
    }

    /// <summary>Starts all other players at the beginning, so that their games load while the first one plays.</summary>
    public static List<PlayerProcess> StartAll(Walk walk, string pictureFolder, bool isWatched, WalkServer? server)
    {
        var numbers = walk.Steps.Select(static step => step.PlayerNumber).Where(static playerNumber => playerNumber > 1).Distinct().ToList();
        if (numbers.Count > 0 && server == null)
            throw new WalkException($"{walk.File}: Several players need a server. Add a \"server\" step");
        return numbers.ConvertAll(playerNumber => new PlayerProcess(playerNumber, walk, pictureFolder, isWatched, server!));
    }

    /// <summary>
    /// Runs the step in this player's process if it is for him or for all players. Meanwhile, runs frames of the first player's game.
    /// </summary>
    public void RunStep(Step step, WalkGame firstGame)
    {
        if (step.PlayerNumber != number && !step.AffectsAllPlayers)
            return;
        SendLine($"{step.Line} {firstGame.Clock.ElapsedTicks}");
        while (true)
        {
            var lineTask = process.StandardOutput.ReadLineAsync();
            while (!lineTask.Wait(FrameDuration))
                firstGame.RunFrame();
            if (lineTask.Result is not { } line)
                throw new StepException($"The game of player {number} has exited before the end of the walk");
            if (!line.StartsWith(RemoteStepRunner.MessagePrefix))
            {
                firstGame.Output.WriteLine(line);
                continue;
            }
            var words = line[1..].Split(' ', 3);
            switch (words[0])
            {
                case RemoteStepRunner.DoneMessage:
                    firstGame.Clock.CatchUpTo(long.Parse(words[1]));
                    return;
                case RemoteStepRunner.TimeReport:
                    firstGame.Clock.CatchUpTo(long.Parse(words[1]));
                    break;
                case RemoteStepRunner.FailedMessage:
                    throw new WalkException($"Player {number}: {RemoteStepRunner.RestoreLineBreaks(line[(RemoteStepRunner.FailedMessage.Length + 2)..])}");
                case RemoteStepRunner.CompareRequest:
                    SendLine(server.FindRecordDifference(long.Parse(words[1]), Convert.FromBase64String(words[2])) ?? "");
                    break;
                case RemoteStepRunner.GiftRequest:
                    server.AddGift(Gift.Parse(words[2]), long.Parse(words[1]));
                    SendLine("");
                    break;
            }
        }
    }

    public void Dispose()
    {
        // The process exits when its input ends.
        process.StandardInput.Close();
        if (!process.WaitForExit(ExitTimeout))
            process.Kill();
        process.Dispose();
    }

    private void SendLine(string line)
    {
        process.StandardInput.WriteLine(line);
        process.StandardInput.Flush();
    }
}
