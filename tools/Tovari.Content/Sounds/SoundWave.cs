namespace Tovari.Content;

public enum SoundWave
{
    Sine,
    Triangle,
    Square,
    Noise,
}
