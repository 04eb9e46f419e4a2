/*
 * Turns an error value of a web request into a yes-or-no test against None.
 */
namespace Tovari;

public static class WWWWrapperErrorExtension
{
    public static bool IsNotNone(this WWWWrapperError error) => error != WWWWrapperError.None;
}
