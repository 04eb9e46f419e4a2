namespace Tovari;

/// <summary>The server's answer to the name that a new player has entered. A rejected name isn't an error, which would end the session.</summary>
internal sealed class RefusableFuture<T>(IFunctionFuture<T> answer) : IFunctionFuture<T>
{
    public VokServiceException? Refusal => answer.Exception as VokServiceException;

    public bool IsDone => answer.IsDone;

    public Exception? Exception => Refusal == null ? answer.Exception : null;

    public T Result => answer.Result;
}
