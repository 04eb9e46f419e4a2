using OggVorbisEncoder;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Writes recordings as Ogg Vorbis.</summary>
internal static class VorbisFile
{
    /// <summary>The encoder swallows so many samples to begin, and some at the end.</summary>
    private const int LeadIn = 1024;

    private const int LeadOut = 2048;

    private const int Chunk = 4096;

    /// <summary>Blows need more than music, which lies behind all else.</summary>
    private const float EffectQuality = 0.9f;

    private const float WideEffectQuality = 0.5f;

    private const float MusicQuality = 0.1f;

    /// <param name="takes">Equally long; they lie in the file one after the other.</param>
    public static byte[] Write(IReadOnlyList<Recording> takes, bool isMusic)
    {
        // The encoder makes noise of everything at some other qualities: a test listens to these.
        var quality = isMusic ? MusicQuality : takes[0].Channels.Length == 1 ? EffectQuality : WideEffectQuality;
        var info = VorbisInfo.InitVariableBitRate(takes[0].Channels.Length, Recording.Rate, quality);
        var comments = new Comments();
        if (takes[0].GoesRound)
            comments.AddTag(AudioClip.LoopTag, $"{takes[0].Frames}");
        else
            comments.AddTag(AudioClip.TakesTag, $"{takes.Count} {takes[0].Frames}");
        var pages = new OggStream(1);
        using var file = new MemoryStream();
        pages.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        pages.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(comments));
        pages.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        WritePages(pages, file, true);

        var encoder = ProcessingState.Create(info);
        // Around music that goes round lies what is heard before and after, so that it begins as it goes on.
        var leadIn = Array.ConvertAll(takes[0].Channels, samples => takes[0].GoesRound ? samples[^Math.Min(LeadIn, samples.Length)..] : new float[LeadIn]);
        var leadOut = Array.ConvertAll(takes[0].Channels, samples => takes[0].GoesRound ? samples[..Math.Min(LeadOut, samples.Length)] : new float[LeadOut]);
        foreach (var samples in takes.Select(static take => take.Channels).Prepend(leadIn).Append(leadOut))
        {
            for (var at = 0; at < samples[0].Length; at += Chunk)
            {
                encoder.WriteData(samples, Math.Min(Chunk, samples[0].Length - at), at);
                TakePackets(encoder, pages, file);
            }
        }
        encoder.WriteEndOfStream();
        TakePackets(encoder, pages, file);
        WritePages(pages, file, true);
        return file.ToArray();
    }

    private static void TakePackets(ProcessingState encoder, OggStream pages, Stream file)
    {
        while (encoder.PacketOut(out var packet))
        {
            pages.PacketIn(packet);
            WritePages(pages, file, false);
        }
    }

    private static void WritePages(OggStream pages, Stream file, bool force)
    {
        while (pages.PageOut(out var page, force))
        {
            file.Write(page.Header);
            file.Write(page.Body);
        }
    }
}
