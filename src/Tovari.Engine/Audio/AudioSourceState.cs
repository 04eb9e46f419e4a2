namespace Tovari.Engine;

/// <summary>What the mixing thread reads of a source.</summary>
internal sealed class AudioSourceState
{
    public volatile float Volume = 1;
    public volatile float Pitch = 1;
    public volatile bool Mute;
    public volatile bool Loop;
    public volatile bool IsPaused;
    public volatile AudioGroup? Group;

    public float Gain => Mute ? 0 : Math.Max(Volume, 0) * (Group?.Gain ?? 1);
}
