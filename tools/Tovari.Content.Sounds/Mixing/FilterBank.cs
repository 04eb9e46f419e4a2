using System.Runtime.Intrinsics;

namespace Tovari.Content;

/// <summary>The sum of up to four band-pass filters, each like <see cref="Filter"/>. They are computed at once with SIMD.</summary>
internal struct FilterBank
{
    private readonly Vector128<float> own;
    private readonly Vector128<float> other;
    private readonly Vector128<float> fresh;
    private readonly Vector128<float> twice;
    private readonly Vector128<float> volumes;
    private Vector128<float> first;
    private Vector128<float> second;

    public FilterBank(params ReadOnlySpan<(float Pitch, float Sharpness, float Volume)> bands)
    {
        for (var i = 0; i < bands.Length; i++)
        {
            var (pitch, sharpness, volume) = bands[i];
            var (g, damping) = (Filter.GetStep(pitch), 1 / sharpness);
            var a = 1 / (1 + g * (g + damping));
            // Factors that compute the next state and the band directly from the previous state and the sample.
            own = own.WithElement(i, 1 - g * a * (g + damping));
            other = other.WithElement(i, -g * a);
            fresh = fresh.WithElement(i, g * a);
            twice = twice.WithElement(i, 2 * g);
            volumes = volumes.WithElement(i, damping * volume);
        }
    }

    /// <summary>Filters the samples in place.</summary>
    public void Pass(Span<float> sound)
    {
        var (low, high) = (first, second);
        for (var i = 0; i < sound.Length; i++)
        {
            var band = Vector128.FusedMultiplyAdd(low, own, high * other + fresh * sound[i]);
            low = Vector128.FusedMultiplyAdd(band, Vector128.Create(2f), -low);
            high = Vector128.FusedMultiplyAdd(band, twice, high);
            sound[i] = Vector128.Dot(band, volumes);
        }
        (first, second) = (low, high);
    }
}
