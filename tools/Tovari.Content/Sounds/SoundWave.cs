namespace Tovari.Content;

public enum SoundWave
{
    Sine,
    Triangle,
    Square,
    Noise,

    /// <summary>A string that is plucked.</summary>
    Pluck,

    /// <summary>Breath in wood: it stays as loud as it is until its end.</summary>
    Flute,
}
