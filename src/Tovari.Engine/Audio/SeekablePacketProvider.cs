using NVorbis.Contracts;

namespace Tovari.Engine;

/// <summary>
/// Makes the decoder start with whole packets after a seek. Where short packets follow long ones, it miscalculates their length, and would loop
/// forever if the target was after the end of a packet.
/// </summary>
internal sealed class SeekablePacketProvider(IPacketProvider all) : IPacketProvider
{
    public bool CanSeek => all.CanSeek;

    public int StreamSerial => all.StreamSerial;

    /// <summary>Frames between the start of the packet and the position of the last seek, which the caller has to skip.</summary>
    public int FramesBefore { get; private set; }

    public IPacket GetNextPacket() => all.GetNextPacket();

    public IPacket PeekNextPacket() => all.PeekNextPacket();

    public long GetGranuleCount() => all.GetGranuleCount();

    public long SeekTo(long granulePos, int preRoll, GetPacketGranuleCount getPacketGranuleCount)
    {
        FramesBefore = (int)(granulePos - all.SeekTo(granulePos, preRoll, getPacketGranuleCount));
        return granulePos;
    }
}
