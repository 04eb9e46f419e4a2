/*
 * Serialises the sprite table of an atlas to bytes and rebuilds a SpriteAtlas from them. ToBytes
 * writes the version, the page count and the sprite count, then one record per sprite. FromBytes
 * reads the same sequence, loads each page through the callback and lets ReadSprite turn page
 * indices into textures. The data holds no field names or offsets, so writer and reader must
 * change together, along with Version.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>The file format of an atlas. Its pages are separate pictures, named by <see cref="GetPageName"/>.</summary>
public static class AtlasFormat
{
    /// <summary>Increment it with every change of the format, so that the content is built again.</summary>
    public const int Version = 1;

    public sealed record SpriteEntry(string Name, int Page, int X, int Y, int Width, int Height, Vector2 Pivot, Vector4 Border, float PixelsPerUnit);

    public static string GetPageName(string atlas, int page) => $"{atlas}/{page}.png";

    public static byte[] ToBytes(int pageCount, IReadOnlyList<SpriteEntry> sprites)
    {
        using var memory = new MemoryStream();
        using var writer = new BinaryWriter(memory);
        writer.Write(Version);
        writer.Write(pageCount);
        writer.Write(sprites.Count);
        foreach (var sprite in sprites)
        {
            writer.Write(sprite.Name);
            // The order in these two lists is the record layout after the name: five 32-bit
            // integers, then seven floats, which ReadSprite reads back in turn.
            foreach (var number in (int[])[sprite.Page, sprite.X, sprite.Y, sprite.Width, sprite.Height])
                writer.Write(number);
            foreach (var number in (float[])[sprite.Pivot.X, sprite.Pivot.Y, sprite.Border.X, sprite.Border.Y, sprite.Border.Z, sprite.Border.W, sprite.PixelsPerUnit])
                writer.Write(number);
        }
        return memory.ToArray();
    }

    public static SpriteAtlas FromBytes(string name, byte[] bytes, Func<string, Texture> loadPage)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        if (reader.ReadInt32() != Version)
            throw new InvalidDataException($"The atlas {name} was built with another version of the format. Build the content again.");
        var title = Path.GetFileNameWithoutExtension(name);
        // The limit prevents a huge array if the file is damaged.
        var pages = new Texture[Math.Clamp(reader.ReadInt32(), 0, 256)];
        for (var i = 0; i < pages.Length; i++)
        {
            // With the name "ui/icons.atlas", page 1 is loaded from "ui/icons.atlas/1.png" but
            // then named "icons 1", and page 0 just "icons".
            pages[i] = loadPage(GetPageName(name, i));
            // Code that sorts by texture distinguishes the pages by name.
            pages[i].Name = i == 0 ? title : $"{title} {i}";
        }
        var sprites = new List<Sprite>();
        for (var left = reader.ReadInt32(); left > 0; left--)
            sprites.Add(ReadSprite(reader, pages));
        return new SpriteAtlas(title, sprites);
    }

    private static Sprite ReadSprite(BinaryReader reader, Texture[] pages)
    {
        var name = reader.ReadString();
        var page = pages[reader.ReadInt32()];
        // C# evaluates tuple elements and initialisers from left to right, so their order in the
        // text is the reading order. Rearranging them would put values into the wrong fields.
        var (x, y, width, height) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        return new Sprite(name, page, x, y, width, height)
        {
            Pivot = new Vector2(reader.ReadSingle(), reader.ReadSingle()),
            Border = new Vector4(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle()),
            PixelsPerUnit = reader.ReadSingle(),
        };
    }
}
