namespace Tovari.Content;

internal interface IInstrument
{
    /// <summary>The pitch for notes without one, in Hz: the natural pitch of a drum, or middle C for melodic instruments.</summary>
    float DefaultPitch => 261.6f;

    /// <summary>Renders one note until it is inaudible.</summary>
    /// <returns>The buffer of <see cref="SampleBuffer"/>: mix or copy it before the next note.</returns>
    /// <param name="random">Makes each note slightly different.</param>
    Span<float> Play(Note note, Random random);
}
