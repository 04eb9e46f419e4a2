namespace Tovari.Walkthrough;

/// <summary>The steps of one file. All of them are read before the first one is done, so that a slip costs no time.</summary>
public sealed class Walk
{
    private Walk(string file, IReadOnlyList<Step> steps) => (File, Steps) = (file, steps);

    public string File { get; }

    internal IReadOnlyList<Step> Steps { get; }

    /// <summary>Else its player begins where the tutorial would have led him.</summary>
    internal bool PlaysTutorial => Steps.Any(static step => step.Text == Step.Newcomer);

    /// <summary>The steps from each start of the game to its end.</summary>
    internal IEnumerable<IEnumerable<Step>> Games
    {
        get
        {
            for (IEnumerable<Step> left = Steps; left.Any(); left = left.SkipWhile(static step => !step.IsRestart).Skip(1))
                yield return left.TakeWhile(static step => !step.IsRestart);
        }
    }

    public static Walk Read(string file) => Parse(System.IO.File.ReadAllText(file), file);

    public static Walk Parse(string text, string file)
    {
        var steps = new List<Step>();
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i].Trim();
            try
            {
                var words = new StepWords(line);
                if (!words.IsAtEnd)
                    steps.Add(new Step(i + 1, line, StepKinds.Read(words)));
            }
            catch (StepException error)
            {
                throw new WalkException($"{file}:{i + 1}: {line}\n  {error.Message}");
            }
        }
        return new Walk(file, steps);
    }

    /// <summary>A step that fails ends the walk with a <see cref="WalkException"/> and leaves a picture.</summary>
    public void Run(Stage stage) => Run(stage, Steps);

    internal void Run(Stage stage, IEnumerable<Step> steps)
    {
        foreach (var step in steps)
        {
            try
            {
                step.Do(stage);
            }
            catch (StepException error)
            {
                var picture = stage.TakePicture($"{Path.GetFileNameWithoutExtension(File)}-failed.png");
                throw new WalkException($"{File}:{step.Line}: {step.Text}\n  {error.Message}\n  Picture: {picture}");
            }
        }
    }
}
