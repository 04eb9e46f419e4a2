using System.Buffers.Binary;
using System.IO.Compression;
using System.IO.Hashing;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Text;

namespace Tovari.Content;

/// <summary>
/// Writes small PNG files with at most 256 colours. Unsuitable for pictures with many soft gradients, where the dithering would be visible.
/// </summary>
internal static class PalettePng
{
    private const int MaxColors = 256;

    /// <summary>Number of bits in the indices of the cache for palette lookups, which has 65,536 entries.</summary>
    private const int CacheBits = 16;

    public static byte[] Write(byte[] pixels, int width, int height)
    {
        var counts = new Dictionary<uint, int>();
        var colors = MemoryMarshal.Cast<byte, uint>(pixels);
        for (int i = 0, next; i < colors.Length; i = next)
        {
            next = colors[i..].IndexOfAnyExcept(colors[i]) is > 0 and var runLength ? i + runLength : colors.Length;
            CollectionsMarshal.GetValueRefOrAddDefault(counts, colors[i], out _) += next - i;
        }
        var palette = ChoosePalette([.. counts.Select(static c => WeightedColor.From(c.Key, c.Value))]);
        return WritePng(width, height, palette, GetPaletteIndices(pixels, width, height, palette));
    }

    /// <summary>
    /// Splits the colours into at most 256 groups, and returns the mean colour of each. Each step splits the group with the greatest differences.
    /// </summary>
    private static Vector4[] ChoosePalette(WeightedColor[] all)
    {
        var groups = new List<Group> { new(all) };
        while (groups.Count < MaxColors && groups.MaxBy(static g => g.Spread) is { Spread: > 0 } widest)
        {
            groups.Remove(widest);
            var (lower, upper) = widest.Split();
            groups.Add(new Group(lower));
            groups.Add(new Group(upper));
        }
        return [.. groups.Select(static g => Vector4.Round(g.Mean))];
    }

    /// <summary>
    /// Returns the palette indices of the pixels, with Floyd–Steinberg dithering so that gradients have no visible steps. Each row begins with the
    /// filter type of the PNG format, 0.
    /// </summary>
    private static byte[] GetPaletteIndices(byte[] pixels, int width, int height, Vector4[] palette)
    {
        var rows = new byte[(width + 1) * height];
        var channels = SplitChannels(palette);
        var cache = new (int Key, byte Index)[1 << CacheBits];
        Array.Fill(cache, (-1, (byte)0));
        var (errors, next) = (new Vector4[width + 2], new Vector4[width + 2]);
        var colors = MemoryMarshal.Cast<byte, uint>(pixels);
        // The last colour that was replaced without dithering, and its palette index, to skip the lookup in areas of one colour.
        var flat = (Color: 0u, Index: -1);
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var (color, error) = (colors[y * width + x], errors[x + 1]);
                if (flat.Color == color && flat.Index >= 0 && error == Vector4.Zero)
                {
                    rows[y * (width + 1) + 1 + x] = (byte)flat.Index;
                    continue;
                }
                var targetColor = Vector4.Clamp(ToVector(color) + error, Vector4.Zero, new Vector4(255));
                // Seven bits of each channel.
                var key = Vector128.Dot(Vector128.ConvertToInt32(targetColor.AsVector128()) >> 1, Vector128.Create(1, 1 << 7, 1 << 14, 1 << 21));
                ref var cached = ref cache[(uint)(key * -1640531527) >> 32 - CacheBits];
                if (cached.Key != key)
                    cached = (key, FindNearest(targetColor, channels));
                var index = cached.Index;
                rows[y * (width + 1) + 1 + x] = index;
                // Small errors aren't passed on. Otherwise, areas whose colour is almost in the palette would be dithered.
                var colorError = targetColor - palette[index];
                if (colorError.LengthSquared() < 8)
                {
                    flat = error == Vector4.Zero ? (color, index) : flat;
                    continue;
                }
                errors[x + 2] += colorError * (7 / 16f);
                next[x] += colorError * (3 / 16f);
                next[x + 1] += colorError * (5 / 16f);
                next[x + 2] += colorError * (1 / 16f);
            }
            (errors, next) = (next, errors);
            Array.Clear(next);
        }
        return rows;
    }

    /// <summary>Returns the index of the most similar colour. The more transparent the pixel, the less its red, green and blue count.</summary>
    private static byte FindNearest(Vector4 color, float[][] channels)
    {
        var channelWeights = new Vector4(new Vector3(0.05f + color.W / 255), 1.4f);
        var (red, green, blue, alpha) = (new Vector<float>(color.X), new Vector<float>(color.Y), new Vector<float>(color.Z), new Vector<float>(color.W));
        var (nearest, smallestDistance) = (Vector<int>.Zero, new Vector<float>(float.MaxValue));
        for (var i = 0; i < MaxColors; i += Vector<float>.Count)
        {
            var difference = Square((new Vector<float>(channels[0], i) - red) * channelWeights.X) + Square((new Vector<float>(channels[1], i) - green) * channelWeights.Y)
                + Square((new Vector<float>(channels[2], i) - blue) * channelWeights.Z) + Square((new Vector<float>(channels[3], i) - alpha) * channelWeights.W);
            nearest = Vector.ConditionalSelect(Vector.LessThan(difference, smallestDistance), new Vector<int>(i), nearest);
            smallestDistance = Vector.Min(difference, smallestDistance);
        }
        var best = 0;
        for (var i = 1; i < Vector<float>.Count; i++)
            best = smallestDistance[i] < smallestDistance[best] ? i : best;
        return (byte)(nearest[best] + best);

        static Vector<float> Square(Vector<float> value) => value * value;
    }

    private static Vector4 ToVector(uint color)
        => Vector128.ConvertToSingle(Vector128.WidenLower(Vector128.WidenLower(Vector128.CreateScalar(color).AsByte())).AsInt32()).AsVector4();

    /// <summary>Returns one array per channel, to compare many colours at once with SIMD. Unused entries are far from every colour.</summary>
    private static float[][] SplitChannels(Vector4[] palette)
        => [.. Enumerable.Range(0, 4).Select(channel => Enumerable.Range(0, MaxColors).Select(i => i < palette.Length ? palette[i][channel] : 1e9f).ToArray())];

    private static byte[] WritePng(int width, int height, Vector4[] palette, byte[] rows)
    {
        using var png = new MemoryStream();
        png.Write([0x89, .. "PNG\r\n"u8, 0x1a, (byte)'\n']);
        var header = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(header, width);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(4), height);
        // 8 bits per pixel; colour type 3: the pixels are indices into the palette.
        (header[8], header[9]) = (8, 3);
        Add("IHDR", header);
        Add("PLTE", [.. palette.SelectMany(static color => new[] { (byte)color.X, (byte)color.Y, (byte)color.Z })]);
        Add("tRNS", [.. palette.Select(static color => (byte)color.W)]);
        using var packed = new MemoryStream();
        using (var deflate = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            deflate.Write(rows);
        Add("IDAT", packed.ToArray());
        Add("IEND", []);
        return png.ToArray();

        void Add(string kind, byte[] data)
        {
            var chunk = new byte[data.Length + 12];
            BinaryPrimitives.WriteInt32BigEndian(chunk, data.Length);
            Encoding.ASCII.GetBytes(kind, chunk.AsSpan(4));
            data.CopyTo(chunk, 8);
            BinaryPrimitives.WriteUInt32BigEndian(chunk.AsSpan(data.Length + 8), Crc32.HashToUInt32(chunk.AsSpan(4, data.Length + 4)));
            png.Write(chunk);
        }
    }

    /// <summary>
    /// A colour with its weight in the choice of the palette. Transparent pixels count little, because their colour only matters where texture
    /// filtering mixes them with visible ones.
    /// </summary>
    private readonly record struct WeightedColor(Vector4 Color, float Weight)
    {
        public static WeightedColor From(uint color, int count)
            => new(ToVector(color), count * (0.02f + (color >> 24) / 255f));
    }

    private sealed class Group
    {
        private readonly WeightedColor[] tones;
        private readonly float weight;
        private readonly int widestChannel;

        public Group(WeightedColor[] tones)
        {
            this.tones = tones;
            foreach (var tone in tones)
                (weight, Mean) = (weight + tone.Weight, Mean + tone.Color * tone.Weight);
            Mean /= weight;
            var spreads = Vector4.Zero;
            foreach (var tone in tones)
                spreads += (tone.Color - Mean) * (tone.Color - Mean) * tone.Weight;
            widestChannel = Enumerable.Range(0, 4).MaxBy(c => spreads[c]);
            Spread = tones.Length > 1 ? spreads[widestChannel] : 0;
        }

        public Vector4 Mean { get; }

        /// <summary>How much the colours differ in their widest channel: the weighted sum of the squared differences from the mean.</summary>
        public float Spread { get; }

        public (WeightedColor[] Lower, WeightedColor[] Upper) Split()
        {
            var sorted = Sort();
            var (splitIndex, sum) = (1, sorted[0].Weight);
            while (splitIndex < sorted.Length - 1 && sum + sorted[splitIndex].Weight <= weight / 2)
                sum += sorted[splitIndex++].Weight;
            return (sorted[..splitIndex], sorted[splitIndex..]);
        }

        /// <summary>Returns the tones sorted by the channel in which they differ most. A counting sort is possible for byte values.</summary>
        private WeightedColor[] Sort()
        {
            var (places, sorted) = (new int[byte.MaxValue + 2], new WeightedColor[tones.Length]);
            foreach (var tone in tones)
                places[(int)tone.Color[widestChannel] + 1]++;
            for (var i = 1; i < places.Length; i++)
                places[i] += places[i - 1];
            foreach (var tone in tones)
                sorted[places[(int)tone.Color[widestChannel]]++] = tone;
            return sorted;
        }
    }
}
