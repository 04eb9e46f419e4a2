/*
 * Single-bit values let GMap combine directions and step through them by shifting.
 */
namespace Tovari;

[Flags]
public enum Direction4 : byte
{
    Up = 1,
    Right = 2,
    Down = 4,
    Left = 8,
}
