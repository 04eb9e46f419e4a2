namespace Tovari.Walkthrough;

/// <summary>The steps of one file. All of them are parsed before the first one runs, so that mistakes are reported immediately.</summary>
public sealed class Walk
{
    private int startedStepCount;

    private Walk(string file, IReadOnlyList<Step> steps) => (File, Steps) = (file, steps);

    public string File { get; }

    internal IReadOnlyList<Step> Steps { get; }

    /// <summary>The number of steps started so far, and the text of the last one. Another thread reads this to report the progress.</summary>
    internal string Progress { get; private set; } = "the start";

    /// <summary>File, line and text of the current step, for messages.</summary>
    internal string StepLocation { get; private set; } = "";

    /// <summary>Whether the player begins with the tutorial. Otherwise the game skips it.</summary>
    internal bool PlaysTutorial => Steps.Any(static step => step.Text == Step.NewcomerWord);

    /// <summary>The steps, grouped by the first player's games. His "restart" steps separate the groups and belong to none.</summary>
    internal IEnumerable<IEnumerable<Step>> StepsByGame
    {
        get
        {
            for (IEnumerable<Step> remainingSteps = Steps; remainingSteps.Any(); remainingSteps = remainingSteps.SkipWhile(static step => !IsEnd(step)).Skip(1))
                yield return remainingSteps.TakeWhile(static step => !IsEnd(step));

            static bool IsEnd(Step step) => step.IsRestart && step.PlayerNumber == 1;
        }
    }

    public static Walk Read(string file) => Parse(System.IO.File.ReadAllText(file), file);

    public static Walk Parse(string text, string file)
    {
        var steps = new List<Step>();
        var lines = text.Split('\n');
        var playerNumber = 1;
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i].Trim();
            try
            {
                var words = new StepWords(line);
                if (words.IsAtEnd)
                    continue;
                var action = StepKinds.Parse(words);
                // A step "player" determines the player of the following steps.
                if (new StepWords(line) is var unreadWords && unreadWords.TrySkip(Step.PlayerWord))
                    playerNumber = unreadWords.ReadInteger("The player's number");
                var step = new Step(i + 1, line, playerNumber, action);
                if (step.IsRoam)
                    steps.AddRange(RandomPlayer.SplitRoamStep(step));
                else
                    steps.Add(step);
            }
            catch (StepException error)
            {
                throw new WalkException($"{file}:{i + 1}: {line}\n  {error.Message}");
            }
        }
        return new Walk(file, steps);
    }

    /// <summary>Runs all steps. If one fails, takes a picture and throws a <see cref="WalkException"/>.</summary>
    public void Run(WalkGame game) => Run(game, Steps);

    /// <param name="others">The players whose steps run in other processes; null to run all given steps in this process.</param>
    internal void Run(WalkGame game, IEnumerable<Step> steps, IReadOnlyList<PlayerProcess>? others = null)
    {
        foreach (var step in steps)
        {
            StepLocation = $"{File}:{step.Line}: {step.Text}";
            Progress = $"step {++startedStepCount}, \"{step.Text}\"";
            try
            {
                if (others == null || step.PlayerNumber == 1 || step.AffectsAllPlayers)
                    step.Run(game);
                foreach (var other in others ?? [])
                    other.RunStep(step, game);
            }
            catch (StepException error)
            {
                var picture = game.TakePicture($"{Path.GetFileNameWithoutExtension(File)}-failed.png");
                throw new WalkException($"{StepLocation}\n  {error.Message}\n  Picture: {picture}", error);
            }
        }
    }
}
