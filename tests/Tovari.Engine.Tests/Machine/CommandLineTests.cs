/*
 * Runs CommandLine through the loop that a program would use and compares either the values read
 * or the message of the error, both as one string.
 */
namespace Tovari.Engine.Tests;

public sealed class CommandLineTests
{
    /// <summary>
    /// An option is not taken as the value of the one before it, so --data followed by --port lacks
    /// a value. In contrast, -1 does reach the number check and is named in its message.
    /// </summary>
    [Theory]
    [InlineData(new[] { "--port", "2006", "--data", "saves" }, "2006 saves")]
    [InlineData(new[] { "--port", "0" }, "0 ")]
    [InlineData(new[] { "--port", "-1" }, "--port needs a whole number from 0 to 65535, not -1")]
    [InlineData(new[] { "--port", "99999" }, "--port needs a whole number from 0 to 65535, not 99999")]
    [InlineData(new[] { "--port", "1.5" }, "--port needs a whole number from 0 to 65535, not 1.5")]
    [InlineData(new[] { "--port" }, "--port needs a value")]
    [InlineData(new[] { "--data", "--port", "1" }, "--data needs a value")]
    [InlineData(new[] { "--prot", "1" }, "Unknown option --prot. --help lists all options.")]
    public void Command_line_options_are_parsed_or_rejected_with_an_explanation(string[] words, string expected)
    {
        Assert.Equal(expected, Read());

        string Read()
        {
            var (line, port, data) = (new CommandLine(words), 0, "");
            try
            {
                while (line.ReadOption())
                {
                    switch (line.Option)
                    {
                        case "--port": port = line.ReadNumber(0, 65535); break;
                        case "--data": data = line.ReadValue(); break;
                        default: throw line.CreateUnknownOptionError();
                    }
                }
                // Options that are not given keep their defaults, so --port 0 alone yields "0 "
                // with a space at the end.
                return $"{port} {data}";
            }
            catch (CommandLineException error)
            {
                return error.Message;
            }
        }
    }
}
