namespace Tovari.Engine;

/// <summary>Text styles that tags such as [b] switch on.</summary>
[Flags]
internal enum FontStyles : byte
{
    Plain = 0,
    Bold = 1,
    Italic = 2,
    Underline = 4,
    Strike = 8,
    Sub = 16,
    Sup = 32,
}
