namespace Tovari;

public enum WWWWrapperError
{
    None,

    /// <summary>No download has made progress for too long.</summary>
    Timeout,
    Error,
}
