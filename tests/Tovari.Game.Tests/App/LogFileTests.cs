/*
 * Checks what ends up in the two error files, how log listeners are called and how a log line is
 * formatted. The file tests write through the real classes and read the result back from disk,
 * while the listener test steps a world so that entries can be delivered.
 */
namespace Tovari;

/// <summary>Tests the logs that help developers to examine an error.</summary>
public sealed class LogFileTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Log_file_is_overwritten_by_each_run_and_contains_only_errors()
    {
        // Each run disposes its logger before the next one opens the same file. The second run
        // must replace "bad 1" instead of appending to it.
        for (var run = 1; run <= 2; run++)
        {
            using var logger = new FileLogger();
            logger.LogWarning("low");
            logger.LogError("bad " + run);
            logger.LogSerious("worse");
        }
        Assert.Equal(["!!E!! bad 2", "!!X!! worse"], Read(FileLogger.FileName));
    }

    [Fact]
    public void Only_the_last_error_is_saved()
    {
        var handler = new SceneObject("Errors").AddComponent<ExceptionHandlerComponent>();
        handler.Enabled = false;
        handler.HandleLog("first", "at a", LogKind.Exception);
        handler.HandleLog("second", "at b", LogKind.Error);
        handler.HandleLog("a warning", "at c", LogKind.Warning);
        // Only the stack goes into the file. The later warning must change neither the file nor
        // the remembered error.
        Assert.Equal(["at b"], Read(ExceptionHandlerComponent.FileName));
        Assert.Equal(("second", "at b"), (handler.Output, handler.Stack));
    }

    [Fact]
    public void Log_listener_receives_each_entry_once_until_it_is_removed()
    {
        var entries = new List<string>();
        Action<string, string, LogKind> listen = (text, _, _) =>
        {
            // Other tests can write to this log, too.
            if (text.StartsWith(nameof(Log_listener_receives_each_entry_once_until_it_is_removed)))
                entries.Add(text[^1..]);
        };
        EngineLogHandler.Add(listen);
        EngineLogHandler.RegisterLogCallback();
        DebugLog.LogEngineWarning(nameof(Log_listener_receives_each_entry_once_until_it_is_removed) + "1");
        // The frame comes before the removal, so that an entry delivered only during a frame still
        // reaches the listener.
        world.Step(0.1f);
        EngineLogHandler.Remove(listen);
        DebugLog.LogEngineWarning(nameof(Log_listener_receives_each_entry_once_until_it_is_removed) + "2");
        world.Step(0.1f);
        Assert.Equal(["1"], entries);
    }

    /// <summary>
    /// The month comes first, milliseconds are padded to three digits (7 becomes 007), and an empty
    /// type leaves no second space.
    /// </summary>
    [Theory]
    [InlineData("", "12/31/20 23:59:58.007 text")]
    [InlineData("W", "12/31/20 23:59:58.007 W text")]
    public void Log_line_begins_with_time_and_type(string type, string line)
        => Assert.Equal(line, LogUtils.Format(new DateTime(2020, 12, 31, 23, 59, 58, 7), type, "text"));

    private static string[] Read(string filename) => File.ReadAllLines(FileUtils.GetFullFilename(filename));
}
