using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Tovari.Walkthrough;

/// <summary>The words of one line from left to right. A word may be a "text" or a 'name with spaces'; # begins a comment.</summary>
internal sealed partial class StepWords
{
    private readonly string[] words;
    private int position;

    public StepWords(string line)
    {
        Line = line;
        var found = WordPattern().Matches(line);
        // The pattern matches everything except a quotation mark that is never closed.
        if (found.Sum(m => m.Length) < line.Length)
            throw new StepException("A text has no closing quotation mark");
        words = [.. found.Select(m => m.Value.Trim()).TakeWhile(w => !w.StartsWith('#')).Where(w => w.Length > 0)];
    }

    public string Line { get; }

    public bool IsAtEnd => position == words.Length;

    /// <param name="description">Meaning of the word, such as "The seed", for the message if it is missing.</param>
    public string ReadWord(string description) => IsAtEnd ? throw new StepException($"{description} is missing") : words[position++];

    /// <summary>Skips the word if it comes next, and returns whether it did.</summary>
    public bool TrySkip(string word)
    {
        if (IsAtEnd || words[position] != word)
            return false;
        position++;
        return true;
    }

    public void Expect(string word)
    {
        if (!TrySkip(word))
            throw new StepException(IsAtEnd ? $"\"{word}\" is missing" : $"\"{word}\" is expected before {words[position]}");
    }

    /// <summary>Returns all remaining words as one line.</summary>
    public string ReadRest()
    {
        var rest = string.Join(' ', words[position..]);
        position = words.Length;
        return rest;
    }

    public float ReadNumber(string description)
    {
        var word = ReadWord(description);
        return float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : throw new StepException($"{description} must be a number, not {word}");
    }

    public int ReadInteger(string description)
    {
        var word = ReadWord(description);
        return int.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : throw new StepException($"{description} must be a whole number, not {word}");
    }

    /// <summary>Reads the optional number of seconds at the end of the line; null if the line has none.</summary>
    public float? ReadSeconds() => IsAtEnd ? null : ReadNumber("The number of seconds");

    public string ReadText()
    {
        var word = ReadWord("A text in double quotes");
        return word.StartsWith('"') ? Unquote(word) : throw new StepException($"A text in double quotes is expected instead of {word}");
    }

    public Target ReadTarget()
    {
        var word = ReadWord("The target (a name, a \"text\" or a point)");
        if (word.StartsWith('"'))
            return new Target.ShownText(Unquote(word));
        if (PointPattern().Match(word) is { Success: true } point)
            return new Target.Pixel(new Vector2(int.Parse(point.Groups[1].ValueSpan), int.Parse(point.Groups[2].ValueSpan)));
        return Walkthrough.Target.Named.Parse(word.Trim('\''));
    }

    /// <summary>Reads a name or a text, for steps that need an object and can't use a point.</summary>
    public Target ReadObject() => ReadTarget() is var target and not Walkthrough.Target.Pixel ? target : throw new StepException("A name or a \"text\" is expected, not a point");

    private static string Unquote(string word) => word[1..^1].Replace("\\n", "\n").Replace("\\\"", "\"");

    /// <summary>Matches white space, a comment, a "text", a 'name with spaces' or another word.</summary>
    [GeneratedRegex("""\s+|\#.*|"(?:[^"\\]|\\.)*"|'[^']*'|[^\s"'][^\s"]*""")]
    private static partial Regex WordPattern();

    [GeneratedRegex(@"^(\d{1,5}),(\d{1,5})$")]
    private static partial Regex PointPattern();
}
