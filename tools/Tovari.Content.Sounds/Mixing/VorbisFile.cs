using OggVorbisEncoder;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Writes recordings as Ogg Vorbis.</summary>
internal static class VorbisFile
{
    /// <summary>Number of samples added before the sound, because the encoder drops exactly this many at the start.</summary>
    private const int LeadInFrames = 1024;

    private const int LeadOutFrames = 2048;

    private const int ChunkSize = 4096;

    /// <summary>
    /// Quality for the encoder; the best is 1. Effects need a higher quality than music, which stays in the background. Some other values produce
    /// only noise.
    /// </summary>
    private const float MonoEffectQuality = 0.9f;

    private const float StereoEffectQuality = 0.5f;

    private const float MusicQuality = 0.1f;

    /// <param name="variants">Variants of the same length, which are written one after the other.</param>
    public static byte[] Encode(IReadOnlyList<Recording> variants, bool isMusic)
    {
        // At some other quality values, the encoder turns everything into noise. A test checks the values used here.
        var quality = isMusic ? MusicQuality : variants[0].Channels.Length == 1 ? MonoEffectQuality : StereoEffectQuality;
        var info = VorbisInfo.InitVariableBitRate(variants[0].Channels.Length, Recording.Rate, quality);
        var comments = new Comments();
        if (variants[0].IsLoop)
            comments.AddTag(AudioClip.LoopTag, $"{variants[0].FrameCount}");
        else
            comments.AddTag(AudioClip.TakesTag, $"{variants.Count} {variants[0].FrameCount}");
        var pages = new OggStream(1);
        using var file = new MemoryStream();
        pages.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        pages.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(comments));
        pages.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        WritePages(pages, file, true);

        var encoder = ProcessingState.Create(info);
        // A loop is surrounded by its own end and start instead of silence, so that it repeats without a seam.
        var leadIn = Array.ConvertAll(variants[0].Channels, samples => variants[0].IsLoop ? samples[^Math.Min(LeadInFrames, samples.Length)..] : new float[LeadInFrames]);
        var leadOut = Array.ConvertAll(variants[0].Channels, samples => variants[0].IsLoop ? samples[..Math.Min(LeadOutFrames, samples.Length)] : new float[LeadOutFrames]);
        foreach (var samples in variants.Select(static variant => variant.Channels).Prepend(leadIn).Append(leadOut))
        {
            for (var at = 0; at < samples[0].Length; at += ChunkSize)
            {
                encoder.WriteData(samples, Math.Min(ChunkSize, samples[0].Length - at), at);
                WritePackets(encoder, pages, file);
            }
        }
        encoder.WriteEndOfStream();
        WritePackets(encoder, pages, file);
        WritePages(pages, file, true);
        return file.ToArray();
    }

    private static void WritePackets(ProcessingState encoder, OggStream pages, Stream file)
    {
        while (encoder.PacketOut(out var packet))
        {
            pages.PacketIn(packet);
            WritePages(pages, file, false);
        }
    }

    /// <param name="force">Whether to write the last page even if it isn't full.</param>
    private static void WritePages(OggStream pages, Stream file, bool force)
    {
        while (pages.PageOut(out var page, force))
        {
            file.Write(page.Header);
            file.Write(page.Body);
        }
    }
}
