namespace Tovari.Content;

/// <summary>The frequencies that a filter lets through.</summary>
public enum FilterType
{
    All,
    Low,
    Band,
    High,
}

/// <summary>A low-pass, band-pass or high-pass filter. Its frequency can change gradually during a sound, without clicks.</summary>
internal struct Filter
{
    private float damping;
    private float frequencyFactor;
    private float highFactor;
    private float first;
    private float second;

    /// <param name="pitch">The cutoff, or the centre of the band, in Hz.</param>
    /// <param name="sharpness">Resonance: 0.7 is flat, higher values emphasize the frequencies near <paramref name="pitch"/>.</param>
    public Filter(float pitch, float sharpness = 0.7f) => Tune(pitch, sharpness);

    public void Tune(float pitch, float sharpness)
    {
        frequencyFactor = GetFrequencyFactor(pitch);
        damping = 1 / sharpness;
        highFactor = 1 / (1 + frequencyFactor * (frequencyFactor + damping));
    }

    /// <summary>
    /// Returns the filter coefficient for a frequency in Hz. The tangent compensates for the frequency shift of digital filters (prewarping).
    /// </summary>
    internal static float GetFrequencyFactor(float pitch) => MathF.Tan(MathF.PI * Math.Clamp(pitch / Recording.Rate, 0.0001f, 0.49f));

    public float ApplyLowPass(float sample) => ApplyAll(sample).Low;

    public float ApplyBandPass(float sample) => ApplyAll(sample).Band;

    public float ApplyHighPass(float sample) => ApplyAll(sample).High;

    public float Apply(float sample, FilterType type) => type switch
    {
        FilterType.Low => ApplyLowPass(sample),
        FilterType.Band => ApplyBandPass(sample),
        FilterType.High => ApplyHighPass(sample),
        _ => sample,
    };

    /// <summary>Returns the outputs of a state variable filter, and updates its state: <see cref="first"/> and <see cref="second"/>.</summary>
    private (float Low, float Band, float High) ApplyAll(float sample)
    {
        var high = (sample - first * (frequencyFactor + damping) - second) * highFactor;
        var band = frequencyFactor * high + first;
        first = frequencyFactor * high + band;
        var low = frequencyFactor * band + second;
        second = frequencyFactor * band + low;
        return (low, band * damping, high);
    }
}
