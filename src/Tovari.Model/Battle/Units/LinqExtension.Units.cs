/*
 * Wraps an enumerator of units in a carrier.
 */
namespace Tovari;

public static partial class LinqExtension
{
    /// <summary>
    /// The generic T passes struct enumerators unboxed, as a copy.
    /// </summary>
    public static UnitEnumeratorCarrier<T> GetEnumerable<T>(this T e) where T : IEnumerator<Unit> => new(e);
}
