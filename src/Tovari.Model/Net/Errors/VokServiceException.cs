namespace Tovari;

/// <summary>An error of the server. Its message is usually shown to the player.</summary>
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
