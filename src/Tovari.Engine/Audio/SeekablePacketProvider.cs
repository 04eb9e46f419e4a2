using NVorbis.Contracts;

namespace Tovari.Engine;

/// <summary>
/// Makes the decoder start with whole packets after a seek. Where short packets follow long ones, the decoder miscalculates their length, and would
/// loop forever if the target was after the end of a packet.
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
