namespace Tovari;

public enum WWWWrapperError
{
    None,

    /// <summary>No download has moved on for too long.</summary>
    Timeout,
    Error,
}
