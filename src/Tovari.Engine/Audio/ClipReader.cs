using NVorbis;

namespace Tovari.Engine;

/// <summary>Reads a long clip piece by piece, so that minutes of music don't lie in memory.</summary>
internal sealed class ClipReader
{
    private const int PieceFrames = 4096;

    private readonly VorbisReader reader;
    private readonly int frames;
    private readonly int channels;
    private readonly float[] decoded;

    public ClipReader(byte[] file, int frames)
    {
        reader = new VorbisReader(new MemoryStream(file));
        (this.frames, channels) = (frames, reader.Channels);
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
            reader.SeekTo(frame);
        Read(frame, follows ? 1 : 0);
    }

    /// <param name="kept">Frames at the start of the piece that are there already.</param>
    private void Read(int first, int kept)
    {
        var (start, until) = (kept * channels, Math.Min(PieceFrames, frames - first) * channels);
        for (int at = start, read = 1; at < until && read > 0; at += read)
            read = reader.ReadSamples(decoded, at, until - at);
        AudioData.Pack(decoded.AsSpan(start..until), Samples.AsSpan(start));
        (First, Last) = (first, first + until / channels - 1);
    }
}
