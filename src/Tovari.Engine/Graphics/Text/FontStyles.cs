namespace Tovari.Engine;

/// <summary>Styles that tags switch on and off.</summary>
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
