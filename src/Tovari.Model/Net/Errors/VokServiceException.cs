namespace Tovari;

/// <summary>An error of the server whose message is shown to the player unchanged.</summary>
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
