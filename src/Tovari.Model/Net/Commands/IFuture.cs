namespace Tovari;

/// <summary>The answer to a request, which may still be pending.</summary>
public interface IFuture
{
    bool IsDone { get; }

    /// <summary>
    /// The reason for which the request failed; otherwise null. Check it before the result, which is an ordinary default value after a
    /// failure.
    /// </summary>
    Exception? Exception { get; }
}

public interface IFunctionFuture<out T> : IFuture
{
    T Result { get; }
}

/// <summary>An answer that is available from the start.</summary>
public class FunctionDone<T>(T result) : IFunctionFuture<T>
{
    public T Result { get; set; } = result;

    public bool IsDone => true;

    public Exception? Exception => null;
}

/// <summary>A future without a result that is complete from the start.</summary>
public class Done : IFuture
{
    public bool IsDone => true;

    public Exception? Exception => null;
}
