namespace Tovari.Content;

/// <summary>What a filter lets through.</summary>
public enum Passing
{
    All,
    Low,
    Band,
    High,
}

/// <summary>Lets only some pitches through. It may be tuned anew at any moment without a click.</summary>
internal struct Filter
{
    private float damping;
    private float g;
    private float a;
    private float first;
    private float second;

    /// <param name="pitch">Where it begins to hold back, or the middle of the band.</param>
    /// <param name="sharpness">0.7 is even; more rings at that pitch.</param>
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

    public float Pass(float sample, Passing passing) => passing switch
    {
        Passing.Low => Low(sample),
        Passing.Band => Band(sample),
        Passing.High => High(sample),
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
