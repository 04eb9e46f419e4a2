/*
 * Lets one catch clause cover these errors; the constructors only hand message and cause to
 * Exception.
 */
namespace Tovari;

/// <summary>Base of the program's own errors.</summary>
public class VokException : Exception
{
    public VokException()
    {
    }

    public VokException(string message) : base(message)
    {
    }

    public VokException(string message, Exception innerException) : base(message, innerException)
    {
    }
}
