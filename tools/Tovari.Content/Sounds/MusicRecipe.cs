using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Music as notes in parts that sound together. It goes round: what still sounds at its end sounds on at its start.
/// </summary>
[TemplateRecord]
public sealed class MusicRecipe : ISoundRecipe
{
    /// <summary>Enough for strings and wood, and half as large.</summary>
    private const int Rate = 22050;

    private const int StepsPerBeat = 2;
    private const int LongestSteps = 1024;

    public float Volume { get; set; } = 0.5f;

    /// <summary>Beats a minute; a note is half a beat.</summary>
    public float Tempo { get; set; } = 90;

    /// <summary>Steps of silence at the end, for music that is heard once.</summary>
    public int Tail { get; set; }

    public List<MusicPart> Parts { get; set; } = [];

    private int Steps => Parts.Max(static part => part.Steps.Length) + Tail;

    public string? FindMistake()
    {
        if (Parts.Count == 0 || Tempo is not (>= 20 and <= 400) || Steps > LongestSteps)
            return $"Music needs parts of up to {LongestSteps} notes and a tempo from 20 to 400";
        return Parts.Select(static part => part.FindMistake()).FirstOrDefault(static mistake => mistake != null);
    }

    public byte[] ToWave()
    {
        var step = 60 / Tempo / StepsPerBeat;
        var samples = new float[(int)(Steps * step * Rate)];
        foreach (var tone in Parts.SelectMany(part => part.CreateTones(step, Steps - Tail)))
            tone.AddTo(samples, Rate);
        return WaveFile.Write(samples, Rate, Volume);
    }
}

/// <summary>One instrument. A part that is shorter than the music begins anew.</summary>
[TemplateRecord]
public sealed class MusicPart
{
    private const string Hold = "-";
    private const string Rest = ".";

    /// <summary>Half tones above C.</summary>
    private static readonly Dictionary<char, int> scale = new() { ['C'] = 0, ['D'] = 2, ['E'] = 4, ['F'] = 5, ['G'] = 7, ['A'] = 9, ['B'] = 11 };

    public SoundWave Wave { get; set; } = SoundWave.Pluck;

    public float Volume { get; set; } = 1;

    public float Attack { get; set; } = 0.003f;

    /// <summary>Seconds that a note sounds on beyond its steps.</summary>
    public float Ring { get; set; } = 0.6f;

    /// <summary>Drums fall: the part of its pitch that a note ends with.</summary>
    public float Fall { get; set; } = 1;

    /// <summary>"C4 - E4+G4 . |": a note on each step, tied notes, chords, rests, and bars for the eye.</summary>
    public string Notes { get; set; } = "";

    internal string[] Steps => Notes.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Where(static step => step != "|").ToArray();

    public string? FindMistake()
    {
        var wrong = Array.Find(Steps, static step => step is not (Hold or Rest) && step.Split('+').Any(static note => GetPitch(note) == null));
        if (wrong != null)
            return $"{wrong} is no note: C4, F#3, chords as C4+E4, - to hold and . to rest";
        return Steps.Length == 0 ? "A part needs notes" : null;
    }

    internal IEnumerable<SoundTone> CreateTones(float step, int length)
    {
        var steps = Steps;
        for (var i = 0; i < length; i++)
        {
            var text = steps[i % steps.Length];
            if (text is Hold or Rest)
                continue;
            var held = 1;
            while (i + held < length && steps[(i + held) % steps.Length] == Hold)
                held++;
            foreach (var note in text.Split('+'))
            {
                var pitch = GetPitch(note)!.Value;
                yield return new SoundTone
                {
                    Wave = Wave,
                    Start = i * step,
                    Length = held * step + Ring,
                    Attack = Attack,
                    Pitch = pitch,
                    EndPitch = pitch * Fall,
                    Volume = Volume,
                };
            }
        }
    }

    private static float? GetPitch(string note)
    {
        var isSharp = note.Length == 3 && note[1] == '#';
        if (note.Length != (isSharp ? 3 : 2) || !scale.TryGetValue(note[0], out var tone) || !char.IsAsciiDigit(note[^1]))
            return null;
        var halfTones = tone + (isSharp ? 1 : 0) + 12 * (note[^1] - '4') - scale['A'];
        return 440 * MathF.Pow(2, halfTones / 12f);
    }
}
