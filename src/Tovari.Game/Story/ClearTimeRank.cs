/*
 * Ranks clear times in a byte, ascending from C = 0 to A = 2.
 */
namespace Tovari;

public enum ClearTimeRank : byte
{
    C,
    B,
    A,
}
