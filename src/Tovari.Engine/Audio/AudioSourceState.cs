namespace Tovari.Engine;

/// <summary>What the mixing thread reads of a source.</summary>
internal sealed class AudioSourceState
{
    public volatile float Volume = 1;
    public volatile float Pitch = 1;
    public volatile bool Mute;
    public volatile bool Loop;
    public volatile AudioGroup? Group;

    /// <summary>A volume that is no number must not reach anybody's ears.</summary>
    public float Gain => !Mute && Volume > 0 ? Volume * (Group?.Gain ?? 1) : 0;
}
