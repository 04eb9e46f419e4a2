using System.Runtime.Intrinsics;

namespace Tovari.Content;

/// <summary>The sum of up to four band-pass filters, each like <see cref="Filter"/>. They are computed at once with SIMD.</summary>
internal struct FilterBank
{
    // Each vector has one element per band-pass filter. `first` and `second` are the state of the filters between two samples.
    private readonly Vector128<float> firstStateFactor;
    private readonly Vector128<float> secondStateFactor;
    private readonly Vector128<float> inputFactor;
    private readonly Vector128<float> doubleFrequencyFactor;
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
            firstStateFactor = firstStateFactor.WithElement(i, 1 - g * a * (g + damping));
            secondStateFactor = secondStateFactor.WithElement(i, -g * a);
            inputFactor = inputFactor.WithElement(i, g * a);
            doubleFrequencyFactor = doubleFrequencyFactor.WithElement(i, 2 * g);
            volumes = volumes.WithElement(i, damping * volume);
        }
    }

    /// <summary>Filters the samples in place.</summary>
    public void Apply(Span<float> sound)
    {
        var (firstState, secondState) = (first, second);
        for (var i = 0; i < sound.Length; i++)
        {
            var band = Vector128.FusedMultiplyAdd(firstState, firstStateFactor, secondState * secondStateFactor + inputFactor * sound[i]);
            firstState = Vector128.FusedMultiplyAdd(band, Vector128.Create(2f), -firstState);
            secondState = Vector128.FusedMultiplyAdd(band, doubleFrequencyFactor, secondState);
            sound[i] = Vector128.Dot(band, volumes);
        }
        (first, second) = (firstState, secondState);
    }
}
