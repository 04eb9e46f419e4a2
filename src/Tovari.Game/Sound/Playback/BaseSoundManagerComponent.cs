using Tovari.Engine;

namespace Velmora;

/// <summary>Plays one kind of sound, which the player may switch off.</summary>
public abstract class BaseSoundManagerComponent : Component
{
    public bool EnableMute { get; protected set; }

    public List<AudioSourceWrapperCollection> AudioSources { get; } = [];

    public abstract void SetMuteState(bool mute);
}
