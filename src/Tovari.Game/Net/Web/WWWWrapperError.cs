namespace Tovari;

public enum WWWWrapperError
{
    None,

    /// <summary>No current download has made progress for <see cref="WWWWrapper.TIMEOUT_SECONDS"/>.</summary>
    Timeout,
    Error,
}
