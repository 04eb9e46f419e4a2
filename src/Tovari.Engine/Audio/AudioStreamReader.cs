using NVorbis;
using NVorbis.Ogg;

namespace Tovari.Engine;

/// <summary>Decodes a long clip piece by piece, so that minutes of decoded music needn't be in memory.</summary>
internal sealed class AudioStreamReader
{
    private const int FramesPerPiece = 4096;

    /// <summary>
    /// Number of frames before the target at which a seek starts to decode. The decoder can't seek within the last page of an Ogg file, so this is
    /// more than a page holds.
    /// </summary>
    private const int PreRollFrames = AudioMixer.SampleRate;

    private readonly byte[] fileBytes;
    private readonly int clipFrameCount;
    private readonly int channels;
    private readonly float[] decoderBuffer;
    private SeekablePacketProvider packetProvider;
    private StreamDecoder decoder;

    public AudioStreamReader(byte[] file, int clipFrameCount)
    {
        (this.fileBytes, this.clipFrameCount) = (file, clipFrameCount);
        (packetProvider, decoder) = Open();
        channels = decoder.Channels;
        (Samples, decoderBuffer) = (new short[FramesPerPiece * channels], new float[FramesPerPiece * channels]);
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
        if (frame >= FirstFrame && (frame < LastFrame || LastFrame == clipFrameCount - 1 && frame == LastFrame))
            return;
        // The next piece begins with the last frame of the current one, which is copied instead of decoded again.
        var isNextPiece = frame == LastFrame;
        if (isNextPiece)
            Samples.AsSpan((LastFrame - FirstFrame) * channels, channels).CopyTo(Samples);
        else
            Seek(frame);
        Read(frame, isNextPiece ? 1 : 0);
    }

    private (SeekablePacketProvider Packets, StreamDecoder Decoder) Open()
    {
        SeekablePacketProvider? found = null;
        var container = new ContainerReader(new MemoryStream(fileBytes), true)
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

    /// <summary>
    /// Moves the decoder to a frame. The position is exact near the beginning, to which music loops back, and may be wrong by a hundredth of a second
    /// elsewhere.
    /// </summary>
    private void Seek(int frame)
    {
        var framesToSkip = frame;
        if (frame <= PreRollFrames)
        {
            decoder.Dispose();
            (packetProvider, decoder) = Open();
        }
        else
        {
            decoder.SeekTo(frame - PreRollFrames);
            framesToSkip = PreRollFrames + packetProvider.FramesToSkip;
        }
        for (var read = 1; framesToSkip > 0 && read > 0; framesToSkip -= read)
            read = decoder.Read(decoderBuffer, 0, Math.Min(framesToSkip, FramesPerPiece) * channels) / channels;
    }

    /// <param name="keptFrames">Number of frames at the start of the piece that are already decoded.</param>
    private void Read(int first, int keptFrames)
    {
        var (start, until) = (keptFrames * channels, Math.Min(FramesPerPiece, clipFrameCount - first) * channels);
        for (int at = start, read = 1; at < until && read > 0; at += read)
            read = decoder.Read(decoderBuffer, at, until - at);
        AudioData.ToInt16Samples(decoderBuffer.AsSpan(start..until), Samples.AsSpan(start));
        (FirstFrame, LastFrame) = (first, first + until / channels - 1);
    }
}
