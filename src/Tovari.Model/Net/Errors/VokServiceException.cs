namespace Tovari;

/// <summary>An error that the server reports in response to a request.</summary>
public class VokServiceException : VokException
{
    public VokServiceException()
    {
    }

    public VokServiceException(string message) : base(message)
    {
    }

    public VokServiceException(string message, Exception innerException) : base(message, innerException)
    {
    }
}
