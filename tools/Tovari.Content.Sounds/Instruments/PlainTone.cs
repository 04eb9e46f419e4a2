namespace Tovari.Content;

/// <summary>A simple waveform that fades out while the note is held.</summary>
/// <param name="swing">Returns the sample at a phase from 0 to 1.</param>
internal sealed class PlainTone(Func<float, Random, float> swing) : IInstrument
{
    /// <summary>The volume at the end of the exponential fade-out. It is subtracted to reach silence.</summary>
    private const float Remains = 0.01f;

    public Span<float> Play(Note note, Random chance)
    {
        var sound = SampleBuffer.Take(Math.Max((int)MathF.Round(note.Held * Recording.Rate), 1));
        var phase = 0.0;
        for (var i = 0; i < sound.Length; i++)
        {
            var fade = MathF.Pow(Remains, (float)i / sound.Length) - Remains;
            sound[i] = swing((float)phase, chance) * fade * note.Force;
            phase = (phase + note.Pitch * note.Glide((float)i / Recording.Rate) / Recording.Rate) % 1;
        }
        return sound;
    }
}
