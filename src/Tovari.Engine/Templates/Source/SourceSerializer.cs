/*
 * Converts a tree of elements to a compact binary form and back. Each element is stored
 * depth-first as its name, text and place, then the number of attributes and the attributes, then
 * the number of children and the children. FromBytes must read in exactly the order in which
 * ToBytes writes. Both build the same list of texts on the way, so the numbers that stand for
 * repeated texts need no table in the data.
 */
namespace Tovari.Engine;

/// <summary>Serializes XML elements for asset packs. Their positions in the source files are kept for error messages.</summary>
public static class SourceSerializer
{
    /// <summary>Maximum depth of nested elements when reading. Without a limit, damaged data could cause a stack overflow.</summary>
    private const int MaxDepth = 256;

    public static byte[] ToBytes(SourceElement root)
    {
        using var memory = new MemoryStream();
        using var writer = new BinaryWriter(memory);
        var texts = new Dictionary<string, int>();
        Write(root);
        return memory.ToArray();

        void Write(SourceElement element)
        {
            WriteHead(element.Name, element.Text, element.Place);
            writer.Write7BitEncodedInt(element.Attributes.Count);
            foreach (var attribute in element.Attributes)
                WriteHead(attribute.Name, attribute.Value, attribute.Place);
            writer.Write7BitEncodedInt(element.Children.Count);
            foreach (var child in element.Children)
                Write(child);
        }

        void WriteHead(string name, string text, SourcePlace place)
        {
            WriteText(name);
            WriteText(text);
            WriteText(place.File);
            writer.Write7BitEncodedInt(place.Line);
            writer.Write7BitEncodedInt(place.Column);
        }

        // Each text is written only once. Repetitions refer to it by its number.
        void WriteText(string text)
        {
            // Writes 0 before a new text, and otherwise the text's index plus 1. The texts "a",
            // "b", "a" become 0 "a", 0 "b", 1.
            if (texts.TryGetValue(text, out var index))
            {
                writer.Write7BitEncodedInt(index + 1);
                return;
            }
            writer.Write7BitEncodedInt(0);
            writer.Write(text);
            texts.Add(text, texts.Count);
        }
    }

    /// <summary>Throws an <see cref="InvalidDataException"/> for data that can't be read.</summary>
    public static SourceElement FromBytes(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        var texts = new List<string>();
        try
        {
            // Truncated data ends in an EndOfStreamException, and a reference to a text that
            // hasn't been read yet in an ArgumentOutOfRangeException, which the filter catches as
            // an ArgumentException.
            return Read(0);
        }
        catch (Exception error) when (error is EndOfStreamException or FormatException or ArgumentException)
        {
            throw new InvalidDataException("The serialized source file is damaged", error);
        }

        SourceElement Read(int depth)
        {
            // The root has depth 0, so 256 levels below it are accepted. The filter above doesn't
            // match this exception, which reaches the caller unchanged.
            if (depth > MaxDepth)
                throw new InvalidDataException("The serialized source file is damaged");
            // C# evaluates the parts of a tuple from left to right, so ReadHead reads the values
            // in the order of WriteHead.
            var (name, text, place) = ReadHead();
            var element = new SourceElement(name, place) { Text = text };
            for (var left = reader.Read7BitEncodedInt(); left > 0; left--)
            {
                var (key, value, at) = ReadHead();
                element.Attributes.Add(new SourceAttribute(key, value, at));
            }
            for (var left = reader.Read7BitEncodedInt(); left > 0; left--)
                element.Children.Add(Read(depth + 1));
            return element;
        }

        (string Name, string Text, SourcePlace Place) ReadHead()
            => (ReadText(), ReadText(), new SourcePlace(ReadText(), reader.Read7BitEncodedInt(), reader.Read7BitEncodedInt()));

        string ReadText()
        {
            var index = reader.Read7BitEncodedInt();
            if (index > 0)
                return texts[index - 1];
            // A new text gets the next index, as in WriteText. Skipping one here would shift all
            // later references.
            texts.Add(reader.ReadString());
            return texts[^1];
        }
    }
}
