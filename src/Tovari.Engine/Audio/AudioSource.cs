namespace Tovari.Engine;

/// <summary>Plays one clip of its own and any number of one-shots over it. The speed of the game never changes its pitch.</summary>
public sealed class AudioSource : Component
{
    private readonly AudioSourceState state = new();
    private Voice? own;

    /// <summary>Another clip, or none, ends the one that plays; one-shots go on.</summary>
    public AudioClip? Clip
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (own == null)
                return;
            Mixer.Stop(state, oneShotsToo: false);
            own = null;
        }
    }

    [TemplateField]
    public bool Loop
    {
        get => state.Loop;
        set => state.Loop = value;
    }

    /// <summary>Counts for one-shots too, also while they sound. Kept as written, also outside 0 to 1.</summary>
    [TemplateField]
    public float Volume
    {
        get => state.Volume;
        set => state.Volume = value;
    }

    /// <summary>Silent, but it goes on.</summary>
    [TemplateField]
    public bool Mute
    {
        get => state.Mute;
        set => state.Mute = value;
    }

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

    /// <summary>Seconds into the clip that plays; 0 while none does. To begin elsewhere, tell <see cref="PlayScheduled"/>.</summary>
    public double Position => own == null ? 0 : Mixer.PositionOf(own);

    /// <summary>True for one-shots, and for a start that is still to come.</summary>
    public bool IsPlaying => Mixer.IsPlaying(state);

    private AudioMixer Mixer => World.Module<Sound>().Mixer;

    public void Play() => PlayScheduled(0);

    /// <summary>
    /// Starts the clip exactly then on the mixer's clock, so many seconds into the clip. A time that has passed means now;
    /// one that has only just passed leaves out the moment that was missed.
    /// </summary>
    public void PlayScheduled(double at, double from = 0)
    {
        Mixer.Stop(state, oneShotsToo: false);
        own = Clip == null ? null : Mixer.Start(state, Clip, 1, at, isOneShot: false, from);
    }

    public void PlayOneShot(AudioClip clip, float volumeScale = 1) => Mixer.Start(state, clip, volumeScale, 0, isOneShot: true);

    /// <summary>Ends the one-shots as well.</summary>
    public void Stop()
    {
        Mixer.Stop(state, oneShotsToo: true);
        own = null;
    }

    protected override void OnDisable() => Stop();
}
