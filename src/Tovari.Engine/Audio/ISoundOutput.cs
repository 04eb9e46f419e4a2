namespace Tovari.Engine;

/// <summary>An open way to the player's ears. One thread opens, uses and closes it.</summary>
internal interface ISoundOutput : IDisposable
{
    /// <summary>Returns once all of it has found room, so that the device sets the pace; false when the device is gone.</summary>
    bool Play(ReadOnlySpan<float> stereo);
}
