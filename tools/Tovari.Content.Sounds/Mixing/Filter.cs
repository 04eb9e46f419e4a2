namespace Tovari.Content;

/// <summary>The frequencies that a filter lets through.</summary>
public enum FilterType
{
    All,
    Low,
    Band,
    High,
}

/// <summary>A low-pass, band-pass or high-pass filter. Its frequency can change at any time without a click.</summary>
internal struct Filter
{
    private float damping;
    private float g;
    private float a;
    private float first;
    private float second;

    /// <param name="pitch">The cutoff, or the centre of the band, in Hz.</param>
    /// <param name="sharpness">Resonance: 0.7 is flat, more emphasizes this frequency.</param>
    public Filter(float pitch, float sharpness = 0.7f) => Tune(pitch, sharpness);

    public void Tune(float pitch, float sharpness)
    {
        g = GetStep(pitch);
        damping = 1 / sharpness;
        a = 1 / (1 + g * (g + damping));
    }

    internal static float GetStep(float pitch) => MathF.Tan(MathF.PI * Math.Clamp(pitch / Recording.Rate, 0.0001f, 0.49f));

    public float Low(float sample) => Next(sample).Low;

    public float Band(float sample) => Next(sample).Band;

    public float High(float sample) => Next(sample).High;

    public float Apply(float sample, FilterType type) => type switch
    {
        FilterType.Low => Low(sample),
        FilterType.Band => Band(sample),
        FilterType.High => High(sample),
        _ => sample,
    };

    private (float Low, float Band, float High) Next(float sample)
    {
        var high = (sample - first * (g + damping) - second) * a;
        var band = g * high + first;
        first = g * high + band;
        var low = g * band + second;
        second = g * band + low;
        return (low, band * damping, high);
    }
}
