namespace Tovari.Engine;

/// <summary>What lies over one another in a text, lowest first.</summary>
internal enum TextPass
{
    Shadow,
    Outline,
    Letters,
}
