namespace Tovari.Engine;

/// <summary>The settings of a source that the audio thread reads.</summary>
internal sealed class AudioSourceState
{
    public volatile float Volume = 1;
    public volatile float Pitch = 1;
    public volatile bool Mute;
    public volatile bool Loop;
    public volatile AudioGroup? Group;

    /// <summary>
    /// The volume including that of the group; 0 if muted. If <see cref="Volume"/> is NaN, it counts as 0, because NaN would spoil the whole mix.
    /// </summary>
    public float EffectiveVolume => !Mute && Volume > 0 ? Volume * (Group?.EffectiveVolume ?? 1) : 0;
}
