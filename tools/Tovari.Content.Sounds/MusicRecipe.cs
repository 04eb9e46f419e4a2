using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Music that is written as notes, in parts that play at the same time. It is a loop: notes that reach beyond its end continue at its start.
/// </summary>
[TemplateRecord]
public sealed class MusicRecipe : ISoundRecipe
{
    /// <summary>A step is the duration of one symbol in <see cref="MusicPart.Notes"/>, such as a note or a pause.</summary>
    private const int StepsPerBeat = 2;

    private const int MaxSteps = 2048;

    /// <summary>The highest amplitude, as a multiple of <see cref="Recording.Loudness"/>.</summary>
    private const float Headroom = 3.2f;

    public float Volume { get; set; } = 0.5f;

    /// <summary>Beats per minute.</summary>
    public float Tempo { get; set; } = 90;

    /// <summary>Semitones by which the music is transposed up.</summary>
    public int Key { get; set; }

    /// <summary>Duration of the reverberation, in seconds.</summary>
    public float ReverbTime { get; set; } = 1.8f;

    /// <summary>The volume of the reverberation.</summary>
    public float Reverb { get; set; }

    public List<MusicPhrase> Phrases { get; set; } = [];

    public List<MusicPart> Parts { get; set; } = [];

    public string? FindMistake()
    {
        if (Parts.Select(part => part.FindMistake(Phrases)).FirstOrDefault(static mistake => mistake != null) is { } mistake)
            return mistake;
        var steps = Parts.Select(part => MusicNotes.Read(part.Notes, Phrases).StepCount).DefaultIfEmpty().Max();
        return steps is > 0 and <= MaxSteps && Tempo is >= 20 and <= 400 ? null : $"Music needs at least one part, at most {MaxSteps} steps and a tempo from 20 to 400";
    }

    public IReadOnlyList<Recording> Render()
    {
        var music = Mix();
        Limiter.Limit(music, music.Loudness * Headroom);
        return [music];
    }

    internal Recording Mix()
    {
        var notes = Parts.ConvertAll(part => MusicNotes.Read(part.Notes, Phrases));
        var steps = notes.Max(static part => part.StepCount);
        var secondsPerStep = 60 / Tempo / StepsPerBeat;
        var direct = new Recording(steps * secondsPerStep, true);
        var reverberating = new Recording(steps * secondsPerStep, true);
        for (var i = 0; i < Parts.Count; i++)
            Parts[i].Render(notes[i], MathF.Pow(2, Key / 12f), secondsPerStep, steps, direct, reverberating, new Random(i + 1));
        if (Reverb > 0)
            direct.Add(Content.Reverberation.ReplaceByReverberation(reverberating, ReverbTime), Reverb);
        return direct;
    }
}
