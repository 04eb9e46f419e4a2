namespace Tovari.Engine;

/// <summary>
/// The sound of a world. Without a device, the mixer advances in real time, so that sources end on time even if they can't be heard.
/// </summary>
public sealed class Sound : WorldModule
{
    /// <summary>
    /// If a device requests no samples for this time, in seconds, it counts as gone, for example because headphones were unplugged.
    /// </summary>
    private const float DeviceTimeout = 0.5f;

    private double lastMixerTime;
    private float secondsWithoutRequest;

    public AudioMixer Mixer { get; } = new();

    /// <summary>Whether <see cref="AudioDevice"/> currently has an open device.</summary>
    public bool HasDevice { get; set; }

    protected internal override void Attach() => World.AddToStage(FrameStage.Sound, Step);

    private void Step()
    {
        secondsWithoutRequest = Mixer.Now == lastMixerTime ? secondsWithoutRequest + World.Clock.RealDelta : 0;
        if (!HasDevice || secondsWithoutRequest > DeviceTimeout)
            Mixer.Skip(World.Clock.RealDelta);
        lastMixerTime = Mixer.Now;
    }
}
