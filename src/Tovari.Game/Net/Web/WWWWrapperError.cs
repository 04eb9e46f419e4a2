namespace Tovari;

public enum WWWWrapperError
{
    None,

    /// <summary>All current downloads have stalled for <see cref="WWWWrapper.TIMEOUT_SECONDS"/>.</summary>
    Timeout,
    Error,
}
