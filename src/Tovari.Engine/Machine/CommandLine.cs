using System.Globalization;
using System.Net.Sockets;

namespace Tovari.Engine;

/// <summary>Reads the arguments of a command-line tool one by one. Throws a <see cref="CommandLineException"/> for invalid ones.</summary>
public sealed class CommandLine(string[] words)
{
    private int next;

    /// <summary>The option that was read last.</summary>
    public string Option { get; private set; } = "";

    /// <summary>Runs a tool. After an invalid argument or an error of a file or connection, prints only the message, without a stack trace.</summary>
    /// <returns>The exit code: the result of <paramref name="work"/>, or 2 after such an error.</returns>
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

    /// <summary>Reads the next option. Returns false if there is none.</summary>
    public bool ReadOption()
    {
        if (next == words.Length)
            return false;
        Option = words[next++];
        return true;
    }

    /// <summary>Reads the value that follows the option.</summary>
    public string ReadValue() => next < words.Length && !words[next].StartsWith("--", StringComparison.Ordinal)
        ? words[next++]
        : throw new CommandLineException(Option + " needs a value");

    public int ReadNumber(int min = int.MinValue, int max = int.MaxValue)
    {
        var value = ReadValue();
        if (int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) && number >= min && number <= max)
            return number;
        var range = (min, max) switch
        {
            (int.MinValue, int.MaxValue) => "",
            (_, int.MaxValue) => $" of {min} or more",
            _ => $" from {min} to {max}",
        };
        throw new CommandLineException($"{Option} needs a whole number{range}, not {value}");
    }

    public CommandLineException CreateUnknownOptionError() => new($"Unknown option {Option}. --help lists all options.");
}

/// <summary>Thrown for an invalid argument of a tool. The tool prints only the message.</summary>
public sealed class CommandLineException(string message) : Exception(message);
