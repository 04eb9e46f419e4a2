namespace Tovari.Engine;

/// <summary>An open connection to a sound device. It is opened, used and closed on the same thread.</summary>
internal interface ISoundOutput : IDisposable
{
    /// <summary>
    /// Blocks until the device has accepted all samples, so the caller runs at the speed of the device. Returns false if the device is gone.
    /// </summary>
    bool Play(ReadOnlySpan<float> stereo);
}
