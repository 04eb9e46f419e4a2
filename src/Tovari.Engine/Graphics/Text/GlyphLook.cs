/*
 * Holds two independent drawing flags in one byte; both together make 3.
 */
namespace Tovari.Engine;

[Flags]
internal enum GlyphLook : byte
{
    Plain = 0,
    Embolden = 1,
    Slant = 2,
}
