/*
 * Gives dated entries a common period, which DateTermsExtensions compares across groups.
 */
namespace Tovari;

public interface DateTermGettable
{
    DateTerm Term { get; }
}
