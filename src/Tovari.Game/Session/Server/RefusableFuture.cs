namespace Tovari;

/// <summary>
/// The server's answer to a name that a player has chosen. A rejected name doesn't count as an error, because errors end the session or return the
/// player home.
/// </summary>
internal sealed class RefusableFuture<T>(IFunctionFuture<T> answer) : IFunctionFuture<T>
{
    public VokServiceException? Refusal => answer.Exception as VokServiceException;

    public bool IsDone => answer.IsDone;

    public Exception? Exception => Refusal == null ? answer.Exception : null;

    public T Result => answer.Result;
}
