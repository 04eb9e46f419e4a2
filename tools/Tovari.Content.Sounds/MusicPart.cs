using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Notes that can be used several times and by several parts.</summary>
[TemplateRecord]
public sealed class MusicPhrase
{
    public string Name { get; set; } = "";

    public string Notes { get; set; } = "";
}

/// <summary>The notes of one instrument. They are repeated until the end of the music.</summary>
[TemplateRecord]
public sealed class MusicPart
{
    private const float RollStrokesPerSecond = 14;

    /// <summary>The greatest deviation from the beat, in seconds.</summary>
    private const float MaxTimingDeviation = 0.007f;

    /// <summary>Seconds before the first beat, because notes can start slightly too early.</summary>
    private const float LeadInSeconds = 0.02f;

    /// <summary>Seconds between the notes of a chord.</summary>
    private const float ChordNoteDelay = 0.014f;

    public Timbre Instrument { get; set; } = Timbre.Pluck;

    public float Volume { get; set; } = 1;

    /// <summary>From -1 (left) to 1 (right).</summary>
    public float Pan { get; set; }

    /// <summary>Share of the part's sound that reverberates, from 0 to 1. With lower values, the instrument sounds closer.</summary>
    public float ReverbShare { get; set; } = 1;

    /// <summary>The longest time that a note sounds beyond its duration, in seconds; negative for the natural duration of the instrument.</summary>
    public float Decay { get; set; } = -1;

    /// <summary>Notes such as "C4--- E4+G4-.. | x.x! (tune)", which <see cref="MusicNotes"/> reads.</summary>
    public string Notes { get; set; } = "";

    public string? FindMistake(IReadOnlyList<MusicPhrase> phrases)
    {
        var notes = MusicNotes.Read(Notes, phrases);
        if (notes.FirstInvalidWord != null)
            return $"{notes.FirstInvalidWord} isn't a note. Write C4 or F#3, C4+E4 for a chord, - to hold, . for a rest, x for a drum or (name) for a phrase.";
        return notes.StepCount == 0 ? "A part needs notes" : null;
    }

    /// <param name="pitchFactor">Factor for the pitches of the notes. Notes without a pitch, such as "x", ignore it.</param>
    /// <param name="step">Duration of a step, in seconds.</param>
    /// <param name="length">Steps of the whole music.</param>
    /// <param name="direct">Receives the direct sound.</param>
    /// <param name="reverberating">Receives the sound from which the reverberation is computed.</param>
    internal void Render(MusicNotes notes, float pitchFactor, float step, int length, Recording direct, Recording reverberating, Random random)
    {
        var previousPitch = 0f;
        for (var firstStep = 0; firstStep < length; firstStep += notes.StepCount)
        {
            foreach (var note in notes.Notes.Where(note => firstStep + note.Step < length))
            {
                // Notes on the beat are louder, and the force of each note varies randomly.
                var force = Math.Min(note.Force * (note.Step % 2 == 0 ? 0.8f : 0.72f) * (0.93f + 0.14f * random.NextSingle()), 1.1f);
                var start = LeadInSeconds + (firstStep + note.Step) * step + MaxTimingDeviation * (random.NextSingle() * 2 - 1);
                var duration = Math.Min(note.Duration, length - firstStep - note.Step) * step;
                var isChord = note.Pitches.Length > 1;
                foreach (var pitch in note.Pitches)
                {
                    var playedNote = new Note(pitch > 0 ? pitch * pitchFactor : Instruments.Get(Instrument).DefaultPitch, duration, force) { ReleaseTime = Decay, SlideStartPitch = note.IsTied && !isChord ? previousPitch : 0, IsTiedToNext = note.IsTiedToNext };
                    foreach (var (stroke, delay) in note.IsRoll ? CreateRoll(playedNote) : [(playedNote, 0)])
                        Add(stroke, start + delay, direct, reverberating, random);
                    start += ChordNoteDelay;
                    previousPitch = playedNote.Pitch;
                }
            }
        }
    }

    /// <summary>Replaces a note by repeated strokes. They get louder, and the last one has the force of the note.</summary>
    private static IEnumerable<(Note Stroke, float Delay)> CreateRoll(Note note)
    {
        var strokeCount = Math.Max((int)(note.Duration * RollStrokesPerSecond), 2);
        var strokeDuration = note.Duration / strokeCount;
        for (var i = 1; i <= strokeCount; i++)
            yield return (note with { Duration = strokeDuration, Force = note.Force * (0.55f + 0.45f * i / strokeCount) }, (i - 1) * strokeDuration);
    }

    private void Add(Note note, float start, Recording direct, Recording reverberating, Random random)
    {
        var sound = Instruments.Get(Instrument).Render(note, random);
        direct.Add(sound, start, Volume, Pan);
        if (ReverbShare > 0)
            reverberating.Add(sound, start, Volume * ReverbShare, Pan);
    }
}
