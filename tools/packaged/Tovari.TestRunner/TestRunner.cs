/*
 * Loads the xUnit adapter, hands it one test assembly and plays the host that the adapter reports
 * to. Main passes the same object as run context and as framework handle, so results and messages
 * arrive through RecordResult and SendMessage while RunTests is running. These add to the shared
 * counters, from which Main then derives the last line and the exit code.
 */
using System.Reflection;
using Microsoft.VisualStudio.TestPlatform.ObjectModel;
using Microsoft.VisualStudio.TestPlatform.ObjectModel.Adapter;
using Microsoft.VisualStudio.TestPlatform.ObjectModel.Logging;

/// <summary>
/// Runs the tests of one assembly through the adapter that "dotnet test" loads as well, and ends with the same kind of line.
/// </summary>
sealed class TestRunner : IFrameworkHandle, IRunContext, IRunSettings
{
    /// <summary>
    /// Changed with Interlocked so that results reported from several threads at once aren't lost.
    /// Main reads them after RunTests has returned.
    /// </summary>
    private int passed, failed, skipped, errors;

    public static int Main(string[] arguments)
    {
        var adapter = Assembly.Load("xunit.runner.visualstudio.testadapter");
        // Single throws unless the adapter has exactly one concrete executor, so an unexpected
        // adapter stops the run at once.
        var executor = adapter.GetTypes().Single(t => t.IsClass && !t.IsAbstract && typeof(ITestExecutor).IsAssignableFrom(t));
        var runner = new TestRunner();
        ((ITestExecutor)Activator.CreateInstance(executor)!).RunTests([arguments[0]], runner, runner);

        // The adapter reports a failed test as an error too. Errors outside of any test, and an assembly that seems to have
        // none, must not end in a clean count.
        if (runner.failed == 0 && (runner.errors > 0 || runner.passed == 0))
            runner.failed = 1;
        // The verdict and the exit code both depend on failed, so the correction above must come
        // first. Example: 10 passed, 0 failed and 1 error end as "Failed: 1, Passed: 10" with exit
        // code 1.
        var verdict = runner.failed > 0 ? "Failed!" : "Passed!";
        Console.WriteLine($"{verdict} - Failed: {runner.failed}, Passed: {runner.passed}, Skipped: {runner.skipped} - {Path.GetFileName(arguments[0])}");
        return runner.failed > 0 ? 1 : 0;
    }

    public void RecordResult(TestResult result)
    {
        switch (result.Outcome)
        {
            case TestOutcome.Passed:
                Interlocked.Increment(ref passed);
                break;
            case TestOutcome.Failed:
                Interlocked.Increment(ref failed);
                Console.WriteLine($"Failed: {result.DisplayName}\n{result.ErrorMessage}\n{result.ErrorStackTrace}");
                break;
            // Takes in every outcome other than passed and failed, not just skipped tests. A run
            // with nothing but such results has passed == 0 and ends as failed.
            default:
                Interlocked.Increment(ref skipped);
                break;
        }
    }

    /// <summary>
    /// Drops warnings and information; errors are printed and counted, because they can turn the
    /// verdict in Main.
    /// </summary>
    public void SendMessage(TestMessageLevel level, string message)
    {
        if (level != TestMessageLevel.Error)
            return;

        Interlocked.Increment(ref errors);
        Console.WriteLine(message);
    }

    /// <summary>
    /// An empty settings document: the run brings no settings of its own.
    /// </summary>
    public string SettingsXml => "<RunSettings />";
    public IRunSettings RunSettings => this;
    public bool InIsolation => true;
    public bool KeepAlive => false;
    public bool IsDataCollectionEnabled => false;
    public bool IsBeingDebugged => false;
    public bool EnableShutdownAfterTestRun { get; set; }
    public string? TestRunDirectory => null;
    public string? SolutionDirectory => null;

    public ISettingsProvider? GetSettings(string? name) => null;
    public ITestCaseFilterExpression? GetTestCaseFilter(IEnumerable<string>? properties, Func<string, TestProperty?> provider) => null;
    public void RecordStart(TestCase test) { }
    public void RecordEnd(TestCase test, TestOutcome outcome) { }
    public void RecordAttachments(IList<AttachmentSet> attachments) { }

    /// <summary>
    /// Goes with IsBeingDebugged, which returns false: this host offers no debugger, and a request
    /// for one fails loudly.
    /// </summary>
    public int LaunchProcessWithDebuggerAttached(string path, string? directory, string? arguments, IDictionary<string, string?>? environment)
        => throw new NotSupportedException();
}
