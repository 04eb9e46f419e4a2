namespace Tovari;

/// <summary>The answer to a name that the player has chosen. He can choose another one: a refusal is no error that ends the session.</summary>
internal sealed class NameAnswer<T>(IFunctionFuture<T> answer) : IFunctionFuture<T>
{
    public VokServiceException? Refusal => answer.Exception as VokServiceException;

    public bool IsDone => answer.IsDone;

    public Exception? Exception => Refusal == null ? answer.Exception : null;

    public T Result => answer.Result;
}
