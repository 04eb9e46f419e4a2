using System.Text;

namespace Tovari.Engine;

/// <summary>The unprocessed content of a file, such as a text or a table.</summary>
public sealed class TextAsset(string name, byte[] bytes) : EngineObject
{
    private string? text;

    public override string Name { get; set; } = name;

    public byte[] Bytes { get; } = bytes;

    /// <summary>The bytes decoded as UTF-8, without a byte-order mark.</summary>
    public string Text => text ??= Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Bytes.AsSpan(3) : Bytes);
}
