using NVorbis;
using NVorbis.Ogg;

namespace Tovari.Engine;

/// <summary>Decodes a long clip piece by piece, so that minutes of music needn't be in memory.</summary>
internal sealed class AudioStreamReader
{
    private const int PieceFrames = 4096;

    /// <summary>
    /// Number of frames before the target at which a seek starts to decode. The decoder can't seek within the last page of a file, so this is more
    /// than a page holds.
    /// </summary>
    private const int PreRollFrames = AudioMixer.SampleRate;

    private readonly byte[] file;
    private readonly int frames;
    private readonly int channels;
    private readonly float[] decoded;
    private SeekablePacketProvider packets;
    private StreamDecoder decoder;

    public AudioStreamReader(byte[] file, int frames)
    {
        (this.file, this.frames) = (file, frames);
        (packets, decoder) = Open();
        channels = decoder.Channels;
        (Samples, decoded) = (new short[PieceFrames * channels], new float[PieceFrames * channels]);
        Read(0, 0);
    }

    /// <summary>The samples of the current piece, interleaved.</summary>
    public short[] Samples { get; }

    /// <summary>First frame of the piece, counted from the start of the clip.</summary>
    public int FirstFrame { get; private set; }

    /// <summary>Last frame of the piece, counted from the start of the clip.</summary>
    public int LastFrame { get; private set; }

    /// <summary>Decodes another piece if needed, so that the piece contains this frame and the next one, if there is one.</summary>
    public void MoveTo(int frame)
    {
        if (frame >= FirstFrame && (frame < LastFrame || LastFrame == frames - 1 && frame == LastFrame))
            return;
        var follows = frame == LastFrame;
        if (follows)
            Samples.AsSpan((LastFrame - FirstFrame) * channels, channels).CopyTo(Samples);
        else
            Seek(frame);
        Read(frame, follows ? 1 : 0);
    }

    private (SeekablePacketProvider Packets, StreamDecoder Decoder) Open()
    {
        SeekablePacketProvider? found = null;
        var container = new ContainerReader(new MemoryStream(file), true)
        {
            NewStreamCallback = stream =>
            {
                found = new SeekablePacketProvider(stream);
                return true;
            },
        };
        if (!container.TryInit() || found == null)
            throw new InvalidDataException("the Ogg file contains no Vorbis stream");
        return (found, new StreamDecoder(found));
    }

    /// <summary>Exact near the beginning, to which music loops back. Elsewhere the position may be wrong by a hundredth of a second.</summary>
    private void Seek(int frame)
    {
        var framesToSkip = frame;
        if (frame <= PreRollFrames)
        {
            decoder.Dispose();
            (packets, decoder) = Open();
        }
        else
        {
            decoder.SeekTo(frame - PreRollFrames);
            framesToSkip = PreRollFrames + packets.FramesToSkip;
        }
        for (var read = 1; framesToSkip > 0 && read > 0; framesToSkip -= read)
            read = decoder.Read(decoded, 0, Math.Min(framesToSkip, PieceFrames) * channels) / channels;
    }

    /// <param name="keptFrames">Number of frames at the start of the piece that are already decoded.</param>
    private void Read(int first, int keptFrames)
    {
        var (start, until) = (keptFrames * channels, Math.Min(PieceFrames, frames - first) * channels);
        for (int at = start, read = 1; at < until && read > 0; at += read)
            read = decoder.Read(decoded, at, until - at);
        AudioData.Pack(decoded.AsSpan(start..until), Samples.AsSpan(start));
        (FirstFrame, LastFrame) = (first, first + until / channels - 1);
    }
}
