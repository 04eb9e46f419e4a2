using Tovari.Engine;

namespace Velmora;

/// <summary>Plays sounds of one kind, which the player can mute.</summary>
public abstract class BaseSoundManagerComponent : Component
{
    /// <summary>Whether the player has muted these sounds.</summary>
    public bool EnableMute { get; protected set; }

    public List<AudioSourceWrapperCollection> AudioSources { get; } = [];

    public abstract void SetMuteState(bool mute);
}
