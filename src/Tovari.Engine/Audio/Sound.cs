namespace Tovari.Engine;

/// <summary>
/// The sound of a world. While no device takes the samples, the mixer moves on by real time, so sources end when
/// they should also where nobody can hear them.
/// </summary>
public sealed class Sound : WorldModule
{
    /// <summary>A device that asks for nothing so long is gone: its headphones were pulled out, or the system took it.</summary>
    private const float Patience = 0.5f;

    private double heard;
    private float silent;

    public AudioMixer Mixer { get; } = new();

    /// <summary>Set by the device that asks the mixer for samples.</summary>
    public bool HasDevice { get; set; }

    protected internal override void Attach() => World.At(FrameStage.Sound, Step);

    private void Step()
    {
        silent = Mixer.Now == heard ? silent + World.Clock.UnscaledDelta : 0;
        if (!HasDevice || silent > Patience)
            Mixer.Skip(World.Clock.UnscaledDelta);
        heard = Mixer.Now;
    }
}
