/*
 * The elements of cards, stored as one byte; None is the default.
 */
namespace Tovari;

public enum CardElement : byte
{
    None,
    Fire,
    Water,
    Forest,
    Dark,
    Holy,
}
