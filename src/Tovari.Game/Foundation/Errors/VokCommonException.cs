namespace Tovari;

/// <summary>An error whose message is meant for the player.</summary>
public class VokCommonException : VokException
{
    private const string DefaultMessage = "通信に失敗しました。";

    public VokCommonException() : base(DefaultMessage)
    {
    }

    public VokCommonException(string message) : base(message)
    {
    }

    public VokCommonException(bool isLogout) : this(DefaultMessage, isLogout)
    {
    }

    public VokCommonException(string message, bool isLogout) : base(message) => IsLogout = isLogout;

    public VokCommonException(string message, Exception innerException) : base(message, innerException)
    {
    }

    /// <summary>The session can't go on after this error: the player is offered a restart only.</summary>
    public bool IsLogout { get; set; }
}
