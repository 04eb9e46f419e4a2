namespace Tovari.Engine;

/// <summary>Plays one clip, and any number of one-shots at the same time. The time scale of the game doesn't affect the pitch.</summary>
public sealed class AudioSource : Component
{
    private readonly AudioSourceState state = new();
    private Voice? currentVoice;

    /// <summary>Setting another clip, or null, stops the current one. One-shots continue.</summary>
    public AudioClip? Clip
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (currentVoice == null)
                return;
            Mixer.Stop(state, oneShotsToo: false);
            currentVoice = null;
        }
    }

    [TemplateField]
    public bool Loop
    {
        get => state.Loop;
        set => state.Loop = value;
    }

    /// <summary>Can be greater than 1. Also applies to one-shots, even while they play.</summary>
    [TemplateField]
    public float Volume
    {
        get => state.Volume;
        set => state.Volume = value;
    }

    /// <summary>Whether the source plays silently.</summary>
    [TemplateField]
    public bool Mute
    {
        get => state.Mute;
        set => state.Mute = value;
    }

    /// <summary>Factor for the speed, and so for the pitch: 1 leaves the sound as it is. Clamped to 0.01 to 10.</summary>
    [TemplateField]
    public float Pitch
    {
        get => state.Pitch;
        set => state.Pitch = Math.Clamp(value, 0.01f, 10);
    }

    [TemplateField]
    public AudioGroup? Group
    {
        get => state.Group;
        set => state.Group = value;
    }

    /// <summary>Position in the clip, in seconds; 0 while it isn't playing. To start at another position, use <see cref="PlayScheduled"/>.</summary>
    public double Position => currentVoice == null ? 0 : Mixer.GetPosition(currentVoice);

    /// <summary>Also true for one-shots and for scheduled starts.</summary>
    public bool IsPlaying => Mixer.IsPlaying(state);

    private AudioMixer Mixer => World.Module<Sound>().Mixer;

    public void Play() => PlayScheduled(0);

    /// <summary>
    /// Starts the clip at an exact time. If that time has passed, starts it immediately; if it has only just passed, skips the missed part.
    /// </summary>
    /// <param name="at">Time on the mixer's clock, in seconds, see <see cref="AudioMixer.Now"/>.</param>
    /// <param name="from">Position in the clip, in seconds.</param>
    public void PlayScheduled(double at, double from = 0)
    {
        Mixer.Stop(state, oneShotsToo: false);
        currentVoice = Clip == null ? null : Mixer.Start(state, Clip, 1, at, isOneShot: false, from);
    }

    public void PlayOneShot(AudioClip clip, float volumeScale = 1) => Mixer.Start(state, clip, volumeScale, 0, isOneShot: true);

    /// <summary>Also stops the one-shots.</summary>
    public void Stop()
    {
        Mixer.Stop(state, oneShotsToo: true);
        currentVoice = null;
    }

    protected override void OnDisable() => Stop();
}
