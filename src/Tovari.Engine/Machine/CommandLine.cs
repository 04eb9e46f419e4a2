using System.Globalization;
using System.Net.Sockets;

namespace Tovari.Engine;

/// <summary>What somebody wrote behind a tool's name, word by word. A <see cref="CommandLineException"/> tells what is wrong with it.</summary>
public sealed class CommandLine(string[] words)
{
    private int next;

    /// <summary>The one that was read last.</summary>
    public string Option { get; private set; } = "";

    /// <summary>Does a tool's work. What its user can mend takes one line on the error output instead of a stack trace.</summary>
    /// <returns>The exit code: that of the work, or 2.</returns>
    public static int Run(Func<int> work)
    {
        try
        {
            return work();
        }
        catch (Exception error) when (error is CommandLineException or IOException or InvalidDataException or UnauthorizedAccessException or SocketException)
        {
            Console.Error.WriteLine(error.Message);
            return 2;
        }
    }

    /// <summary>False at the end.</summary>
    public bool ReadOption()
    {
        if (next == words.Length)
            return false;
        Option = words[next++];
        return true;
    }

    /// <summary>What belongs to the option.</summary>
    public string ReadValue() => next < words.Length && !words[next].StartsWith("--", StringComparison.Ordinal)
        ? words[next++]
        : throw new CommandLineException(Option + " needs a value");

    public int ReadNumber(int least = int.MinValue, int most = int.MaxValue)
    {
        var value = ReadValue();
        if (int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) && number >= least && number <= most)
            return number;
        var range = (least, most) switch
        {
            (int.MinValue, int.MaxValue) => "",
            (_, int.MaxValue) => $" from {least} on",
            _ => $" from {least} to {most}",
        };
        throw new CommandLineException($"{Option} needs a whole number{range}, not {value}");
    }

    /// <summary>For an option that the tool doesn't know.</summary>
    public CommandLineException Refuse() => new($"There is no option {Option}; --help lists them");
}

/// <summary>Its message is all that a tool's user has to know.</summary>
public sealed class CommandLineException(string message) : Exception(message);
