namespace Tovari.Content;

internal interface IInstrument
{
    /// <summary>The pitch for notes without one, in Hz: middle C, unless the instrument overrides it with its natural pitch.</summary>
    float DefaultPitch => 261.6f;

    /// <summary>Renders one note until it is inaudible.</summary>
    /// <returns>The buffer of <see cref="SampleBuffer"/>: mix or copy it before the next note.</returns>
    /// <param name="random">Source of noise and of small differences between notes.</param>
    Span<float> Render(Note note, Random random);
}
