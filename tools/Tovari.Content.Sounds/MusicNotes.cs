using System.Globalization;
using System.Text.RegularExpressions;

namespace Tovari.Content;

/// <summary>A note or chord of a part. Times are in steps of the music.</summary>
/// <param name="Pitches">The frequency of the note, or those of a chord, in Hz; 0 for the instrument's own pitch.</param>
/// <param name="IsRoll">Whether the note is struck repeatedly while it is held.</param>
/// <param name="IsTied">Whether the note follows the previous one without a pause.</param>
/// <param name="IsTiedToNext">Whether the next note follows without a pause.</param>
internal sealed record MusicNote(int Step, int Duration, float[] Pitches, float Force, bool IsRoll, bool IsTied, bool IsTiedToNext = false);

/// <summary>Reads notes such as "C4--- E4+G4-.. | x.x! (tune) (tune,-7)*2". content/Sounds/README.md explains the notation.</summary>
internal sealed partial class MusicNotes(IReadOnlyList<MusicPhrase> phrases)
{
    private const string Scale = "CDEFGAB";

    private const float AccentForce = 1.35f;
    private const float SoftForce = 0.6f;

    /// <summary>The greatest depth of phrases within phrases. Stops phrases that contain themselves.</summary>
    private const int MaxDepth = 8;

    /// <summary>How many semitones each white key is above C.</summary>
    private static readonly int[] whiteKeySemitones = [0, 2, 4, 5, 7, 9, 11];

    private readonly List<MusicNote> notes = [];

    public int StepCount { get; private set; }

    /// <summary>The first invalid word; null for none.</summary>
    public string? FirstInvalidWord { get; private set; }

    public IReadOnlyList<MusicNote> Notes => notes;

    public static MusicNotes Read(string text, IReadOnlyList<MusicPhrase> phrases)
    {
        var music = new MusicNotes(phrases);
        music.Add(text, 0, 0);
        return music;
    }

    private void Add(string text, int transposition, int depth)
    {
        foreach (var word in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            if (word == "|")
                continue;
            var parts = WordPattern().Match(word);
            var isKnown = parts.Success;
            var count = parts.Groups["count"] is { Success: true } times ? int.Parse(times.Value, CultureInfo.InvariantCulture) : 1;
            for (var i = 0; isKnown && i < count; i++)
                isKnown = parts.Groups["phrase"].Success ? AddPhrase(parts, transposition, depth) : AddNotes(parts.Groups["notes"].Value, transposition);
            if (!isKnown)
                FirstInvalidWord ??= word;
        }
    }

    private bool AddPhrase(Match parts, int transposition, int depth)
    {
        var phrase = phrases.FirstOrDefault(phrase => phrase.Name == parts.Groups["phrase"].Value);
        if (phrase == null || depth == MaxDepth)
            return false;
        var shift = parts.Groups["shift"] is { Success: true } keys ? int.Parse(keys.Value, CultureInfo.InvariantCulture) : 0;
        Add(phrase.Notes, transposition + shift, depth + 1);
        return true;
    }

    /// <summary>Always returns true, because <see cref="WordPattern"/> has already checked the notes.</summary>
    private bool AddNotes(string text, int transposition)
    {
        foreach (Match match in SymbolPattern().Matches(text))
        {
            var sign = match.Value;
            // "-" holds the note for another step, "." is a rest.
            if (sign == "-" && notes.Count > 0 && notes[^1].Step + notes[^1].Duration == StepCount)
                notes[^1] = notes[^1] with { Duration = notes[^1].Duration + 1 };
            if (sign is not ("-" or "."))
            {
                var modifiers = match.Groups["modifiers"].Value;
                var force = sign[0] == 'X' || modifiers.Contains('!') ? AccentForce : sign[0] == 'o' || modifiers.Contains('?') ? SoftForce : 1;
                var isTied = notes.Count > 0 && notes[^1].Step + notes[^1].Duration == StepCount;
                if (isTied)
                    notes[^1] = notes[^1] with { IsTiedToNext = true };
                var pitches = match.Groups["tones"] is { Success: true } tones ? Array.ConvertAll(tones.Value.Split('+'), tone => GetPitch(tone, transposition)) : [0];
                notes.Add(new MusicNote(StepCount, 1, pitches, force, modifiers.Contains('~'), isTied));
            }
            StepCount++;
        }
        return true;
    }

    /// <param name="transposition">The number of white keys to go up.</param>
    private static float GetPitch(string tone, int transposition)
    {
        var whiteKeysAboveC4 = Scale.IndexOf(tone[0]) + 7 * (tone[^1] - '4') + transposition;
        var octave = (int)MathF.Floor(whiteKeysAboveC4 / 7f);
        var semitonesAboveA4 = whiteKeySemitones[whiteKeysAboveC4 - 7 * octave] + 12 * octave + (tone[1] == '#' ? 1 : 0) - 9;
        return 440 * MathF.Pow(2, semitonesAboveA4 / 12f);
    }

    [GeneratedRegex(@"^(?:\((?<phrase>\w+)(?:,(?<shift>-?\d+))?\)|(?<notes>(?:(?:[A-G]#?\d(?:\+[A-G]#?\d)*|[xXo])[!?~]*|[-.])+))(?:\*(?<count>\d+))?$")]
    private static partial Regex WordPattern();

    [GeneratedRegex(@"(?:(?<tones>[A-G]#?\d(?:\+[A-G]#?\d)*)|[xXo])(?<modifiers>[!?~]*)|[-.]")]
    private static partial Regex SymbolPattern();
}
