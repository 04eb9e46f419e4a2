using NVorbis.Contracts;

namespace Tovari.Engine;

/// <summary>
/// Lets the decoder begin with whole packets. Where short ones follow long ones it misjudges how many frames a packet has, and one that
/// it had to enter behind its end would keep it for ever.
/// </summary>
internal sealed class ClipPackets(IPacketProvider all) : IPacketProvider
{
    public bool CanSeek => all.CanSeek;

    public int StreamSerial => all.StreamSerial;

    /// <summary>Those between the start of the packet and the frame that was last sought.</summary>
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
