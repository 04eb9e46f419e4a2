using NVorbis.Contracts;

namespace Tovari.Engine;

/// <summary>
/// After a seek, the decoder starts with a whole packet, and the caller skips the frames before the target. If the decoder skipped them, it would
/// sometimes loop forever, because it miscalculates the length of a short packet that follows a long one.
/// </summary>
internal sealed class SeekablePacketProvider(IPacketProvider inner) : IPacketProvider
{
    public bool CanSeek => inner.CanSeek;

    public int StreamSerial => inner.StreamSerial;

    /// <summary>Frames between the start of the packet and the position of the last seek, which the caller has to skip.</summary>
    public int FramesToSkip { get; private set; }

    public IPacket GetNextPacket() => inner.GetNextPacket();

    public IPacket PeekNextPacket() => inner.PeekNextPacket();

    public long GetGranuleCount() => inner.GetGranuleCount();

    public long SeekTo(long granulePos, int preRoll, GetPacketGranuleCount getPacketGranuleCount)
    {
        FramesToSkip = (int)(granulePos - inner.SeekTo(granulePos, preRoll, getPacketGranuleCount));
        return granulePos;
    }
}
