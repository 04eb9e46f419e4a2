namespace Tovari.Content;

/// <summary>A simple waveform that fades out while the note is held.</summary>
/// <param name="getSample">Returns the sample at a phase from 0 to 1.</param>
internal sealed class PlainTone(Func<float, Random, float> getSample) : IInstrument
{
    /// <summary>The volume at the end of the exponential fade-out. It is subtracted to reach silence.</summary>
    private const float EndVolume = 0.01f;

    public Span<float> Render(Note note, Random random)
    {
        var sound = SampleBuffer.GetSilent(Math.Max((int)MathF.Round(note.Duration * Recording.Rate), 1));
        var phase = 0.0;
        for (var i = 0; i < sound.Length; i++)
        {
            var fade = MathF.Pow(EndVolume, (float)i / sound.Length) - EndVolume;
            sound[i] = getSample((float)phase, random) * fade * note.Force;
            phase = (phase + note.Pitch * note.GetPitchFactor((float)i / Recording.Rate) / Recording.Rate) % 1;
        }
        return sound;
    }
}
