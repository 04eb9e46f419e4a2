using System.Runtime.Intrinsics;

namespace Tovari.Content;

/// <summary>The sum of up to four band-pass filters, each like <see cref="Filter"/>. They are computed at once with SIMD.</summary>
internal struct FilterBank
{
    private readonly Vector128<float> bandFactor;
    private readonly Vector128<float> highFactor;
    private readonly Vector128<float> inputFactor;
    private readonly Vector128<float> doubleStep;
    private readonly Vector128<float> volumes;
    private Vector128<float> first;
    private Vector128<float> second;

    public FilterBank(params ReadOnlySpan<(float Pitch, float Sharpness, float Volume)> bands)
    {
        for (var i = 0; i < bands.Length; i++)
        {
            var (pitch, sharpness, volume) = bands[i];
            var (g, damping) = (Filter.GetFrequencyFactor(pitch), 1 / sharpness);
            var a = 1 / (1 + g * (g + damping));
            // Factors for computing the band-pass output and the next state directly from the sample and the previous state.
            bandFactor = bandFactor.WithElement(i, 1 - g * a * (g + damping));
            highFactor = highFactor.WithElement(i, -g * a);
            inputFactor = inputFactor.WithElement(i, g * a);
            doubleStep = doubleStep.WithElement(i, 2 * g);
            volumes = volumes.WithElement(i, damping * volume);
        }
    }

    /// <summary>Filters the samples in place.</summary>
    public void Apply(Span<float> sound)
    {
        var (low, high) = (first, second);
        for (var i = 0; i < sound.Length; i++)
        {
            var band = Vector128.FusedMultiplyAdd(low, bandFactor, high * highFactor + inputFactor * sound[i]);
            low = Vector128.FusedMultiplyAdd(band, Vector128.Create(2f), -low);
            high = Vector128.FusedMultiplyAdd(band, doubleStep, high);
            sound[i] = Vector128.Dot(band, volumes);
        }
        (first, second) = (low, high);
    }
}
