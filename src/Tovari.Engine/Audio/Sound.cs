namespace Tovari.Engine;

/// <summary>
/// The sound of a world. Until a device takes the samples, the mixer moves on by real time, so sources end when they
/// should also where nobody can hear them.
/// </summary>
public sealed class Sound : WorldModule
{
    public AudioMixer Mixer { get; } = new();

    /// <summary>Set by the device that asks the mixer for samples.</summary>
    public bool HasDevice { get; set; }

    protected internal override void Attach() => World.At(FrameStage.Animation, () =>
    {
        if (!HasDevice)
            Mixer.Skip(World.Clock.UnscaledDelta);
    });
}
