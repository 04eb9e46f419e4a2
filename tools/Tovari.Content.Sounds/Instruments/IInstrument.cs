namespace Tovari.Content;

internal interface IInstrument
{
    /// <summary>That of a drum, which has no other; an instrument for tunes takes the middle C.</summary>
    float OwnPitch => 261.6f;

    /// <summary>One note from its very beginning until nothing of it is heard any more.</summary>
    /// <returns>A <see cref="Tape"/>: mix or copy it before the next note.</returns>
    /// <param name="chance">No player does the same thing twice.</param>
    Span<float> Play(Note note, Random chance);
}
