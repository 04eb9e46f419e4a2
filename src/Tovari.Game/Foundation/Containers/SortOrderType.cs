/*
 * Names the sort directions in one byte; the default value is Ascending.
 */
namespace Tovari;

public enum SortOrderType : byte
{
    Ascending = 0,
    Descending = 1,
}
