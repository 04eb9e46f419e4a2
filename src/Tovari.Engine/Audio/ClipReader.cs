using NVorbis;
using NVorbis.Ogg;

namespace Tovari.Engine;

/// <summary>Reads a long clip piece by piece, so that minutes of music don't lie in memory.</summary>
internal sealed class ClipReader
{
    private const int PieceFrames = 4096;

    /// <summary>More than the last page of a file holds. The decoder finds no places in there.</summary>
    private const int LeadFrames = AudioMixer.SampleRate;

    private readonly byte[] file;
    private readonly int frames;
    private readonly int channels;
    private readonly float[] decoded;
    private ClipPackets packets;
    private StreamDecoder decoder;

    public ClipReader(byte[] file, int frames)
    {
        (this.file, this.frames) = (file, frames);
        (packets, decoder) = Open();
        channels = decoder.Channels;
        (Samples, decoded) = (new short[PieceFrames * channels], new float[PieceFrames * channels]);
        Read(0, 0);
    }

    /// <summary>The piece, interleaved.</summary>
    public short[] Samples { get; }

    /// <summary>The clip's frame with which the piece begins.</summary>
    public int First { get; private set; }

    /// <summary>The last one in it.</summary>
    public int Last { get; private set; }

    /// <summary>Afterwards the piece holds this frame and, unless the clip is over, the one behind it.</summary>
    public void MoveTo(int frame)
    {
        if (frame >= First && (frame < Last || Last == frames - 1 && frame == Last))
            return;
        var follows = frame == Last;
        if (follows)
            Samples.AsSpan((Last - First) * channels, channels).CopyTo(Samples);
        else
            Seek(frame);
        Read(frame, follows ? 1 : 0);
    }

    private (ClipPackets Packets, StreamDecoder Decoder) Open()
    {
        ClipPackets? found = null;
        var container = new ContainerReader(new MemoryStream(file), true)
        {
            NewStreamCallback = stream =>
            {
                found = new ClipPackets(stream);
                return true;
            },
        };
        if (!container.TryInit() || found == null)
            throw new InvalidDataException("no Vorbis stream");
        return (found, new StreamDecoder(found));
    }

    /// <summary>The beginning is met exactly, as music goes round there. Other places may be missed by a hundredth of a second.</summary>
    private void Seek(int frame)
    {
        var left = frame;
        if (frame <= LeadFrames)
        {
            decoder.Dispose();
            (packets, decoder) = Open();
        }
        else
        {
            decoder.SeekTo(frame - LeadFrames);
            left = LeadFrames + packets.FramesBefore;
        }
        for (var read = 1; left > 0 && read > 0; left -= read)
            read = decoder.Read(decoded, 0, Math.Min(left, PieceFrames) * channels) / channels;
    }

    /// <param name="kept">Frames at the start of the piece that are there already.</param>
    private void Read(int first, int kept)
    {
        var (start, until) = (kept * channels, Math.Min(PieceFrames, frames - first) * channels);
        for (int at = start, read = 1; at < until && read > 0; at += read)
            read = decoder.Read(decoded, at, until - at);
        AudioData.Pack(decoded.AsSpan(start..until), Samples.AsSpan(start));
        (First, Last) = (first, first + until / channels - 1);
    }
}
