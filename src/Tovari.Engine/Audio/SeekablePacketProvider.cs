using NVorbis.Contracts;

namespace Tovari.Engine;

/// <summary>
/// Makes the decoder start at the beginning of a packet after a seek. The caller must skip the frames before the target: if the decoder skipped them,
/// it would sometimes loop forever, because it miscalculates the length of a short packet that follows a long one.
/// </summary>
internal sealed class SeekablePacketProvider(IPacketProvider inner) : IPacketProvider
{
    public bool CanSeek => inner.CanSeek;

    public int StreamSerial => inner.StreamSerial;

    /// <summary>Number of frames from the start of the packet to the target of the last seek. The caller must skip them.</summary>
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
