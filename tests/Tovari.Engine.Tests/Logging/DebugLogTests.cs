/*
 * Checks that an exception caught by Guard.Run still reaches the listeners of DebugLog.Received,
 * exactly once, when writing to the log's output fails.
 */
using System.Text;

namespace Tovari.Engine.Tests;

[Collection("Log")]
public class DebugLogTests
{
    [Fact]
    public void Logging_an_exception_works_even_if_the_terminal_is_closed()
    {
        using var world = new World(isSecondary: true);
        var logTexts = new List<string>();
        DebugLog.Received += entry => logTexts.Add(entry.Text);
        var output = DebugLog.Output;
        DebugLog.Output = new ClosedTerminal();
        try
        {
            Guard.Run(static () => throw new InvalidOperationException("broken"));
        }
        finally
        {
            // The output is static, so it is put back even if Guard.Run lets the exception
            // through.
            DebugLog.Output = output;
        }
        world.Step();

        Assert.Contains("broken", Assert.Single(logTexts));
    }

    private sealed class ClosedTerminal : TextWriter
    {
        public override Encoding Encoding => Encoding.UTF8;

        /// <summary>
        /// The other overloads of TextWriter end up here by default, so text fails however it is
        /// written.
        /// </summary>
        public override void Write(char value) => throw new IOException("Input/output error");
    }
}
