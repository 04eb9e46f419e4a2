using System.Text;

namespace Tovari.Engine;

/// <summary>A file of the content as it is: tables, texts, records, and sounds that nobody has decoded yet.</summary>
public sealed class TextAsset(string name, byte[] bytes) : EngineObject
{
    private string? text;

    public override string Name { get; set; } = name;

    public byte[] Bytes { get; } = bytes;

    /// <summary>The bytes as UTF-8, without a byte-order mark.</summary>
    public string Text => text ??= Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Bytes.AsSpan(3) : Bytes);
}
