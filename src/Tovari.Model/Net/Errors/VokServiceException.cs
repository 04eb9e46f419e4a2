namespace Tovari;

/// <summary>An error that the server reports in response to a request. Its message is usually shown to the player.</summary>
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
