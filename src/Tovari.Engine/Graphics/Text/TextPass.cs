namespace Tovari.Engine;

/// <summary>The layers of a drawn text, lowest first.</summary>
internal enum TextPass
{
    Shadow,
    Outline,
    Letters,
}
