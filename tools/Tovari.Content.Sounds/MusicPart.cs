using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Notes that are heard more than once, or by more than one.</summary>
[TemplateRecord]
public sealed class MusicPhrase
{
    public string Name { get; set; } = "";

    public string Notes { get; set; } = "";
}

/// <summary>One player. A part that is shorter than the music begins anew.</summary>
[TemplateRecord]
public sealed class MusicPart
{
    /// <summary>Strokes a second of a roll.</summary>
    private const float Rolls = 14;

    /// <summary>Seconds by which players miss the beat at most.</summary>
    private const float Slack = 0.007f;

    /// <summary>Seconds before the first beat: no blow is cut in two where the music goes round.</summary>
    private const float Upbeat = 0.02f;

    /// <summary>Seconds between the strings of a chord.</summary>
    private const float Strum = 0.014f;

    public SoundWave Wave { get; set; } = SoundWave.Pluck;

    public float Volume { get; set; } = 1;

    /// <summary>-1 sits on the left, 1 on the right.</summary>
    public float Place { get; set; }

    /// <summary>How much of the room is heard with it: 0 is at the ear, 1 in the middle.</summary>
    public float Far { get; set; } = 1;

    /// <summary>Seconds that a note sounds on beyond its steps; below 0 as long as the instrument does.</summary>
    public float Ring { get; set; } = -1;

    /// <summary>"C4--- E4+G4-.. | x.x! (tune)": see <see cref="MusicNotes"/>.</summary>
    public string Notes { get; set; } = "";

    public string? FindMistake(IReadOnlyList<MusicPhrase> phrases)
    {
        var notes = MusicNotes.Read(Notes, phrases);
        if (notes.Mistake != null)
            return $"{notes.Mistake} is no note: C4, F#3, chords as C4+E4, - to hold, . to rest, x to strike and (name) for a phrase";
        return notes.Steps == 0 ? "A part needs notes" : null;
    }

    /// <param name="higher">Times the written pitch.</param>
    /// <param name="step">Seconds.</param>
    /// <param name="length">Steps of the whole music.</param>
    /// <param name="near">What the ear hears at once.</param>
    /// <param name="far">What the room hears.</param>
    internal void Play(MusicNotes notes, float higher, float step, int length, Recording near, Recording far, Random chance)
    {
        var last = 0f;
        for (var round = 0; round < length; round += notes.Steps)
        {
            foreach (var note in notes.Notes.Where(note => round + note.Step < length))
            {
                // Players lean on the beat, and no two notes are quite alike.
                var force = Math.Min(note.Force * (note.Step % 2 == 0 ? 0.8f : 0.72f) * (0.93f + 0.14f * chance.NextSingle()), 1.1f);
                var start = Upbeat + (round + note.Step) * step + Slack * (chance.NextSingle() * 2 - 1);
                var held = Math.Min(note.Held, length - round - note.Step) * step;
                var isChord = note.Pitches.Length > 1;
                foreach (var pitch in note.Pitches)
                {
                    var told = new Note(pitch > 0 ? pitch * higher : Instruments.Of(Wave).OwnPitch, held, force) { Ring = Ring, From = note.IsTied && !isChord ? last : 0, GoesOn = note.GoesOn };
                    foreach (var (stroke, late) in note.IsRoll ? Roll(told) : [(told, 0)])
                        Add(stroke, start + late, near, far, chance);
                    start += Strum;
                    last = told.Pitch;
                }
            }
        }
    }

    /// <summary>Many soft strokes in place of one, and the last as strong as it.</summary>
    private static IEnumerable<(Note Stroke, float Late)> Roll(Note note)
    {
        var strokes = Math.Max((int)(note.Held * Rolls), 2);
        var each = note.Held / strokes;
        for (var i = 1; i <= strokes; i++)
            yield return (note with { Held = each, Force = note.Force * (0.55f + 0.45f * i / strokes) }, (i - 1) * each);
    }

    private void Add(Note note, float start, Recording near, Recording far, Random chance)
    {
        var sound = Instruments.Of(Wave).Play(note, chance);
        near.Add(sound, start, Volume, Place);
        if (Far > 0)
            far.Add(sound, start, Volume * Far, Place);
    }
}
