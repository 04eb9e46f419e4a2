namespace Tovari;

/// <summary>The response to a request, which may still be pending.</summary>
public interface IFuture
{
    bool IsDone { get; }

    /// <summary>
    /// The error if the request has failed; otherwise null. Check it before the result, because a failed request has a default value as its result.
    /// </summary>
    Exception? Exception { get; }
}

public interface IFunctionFuture<out T> : IFuture
{
    T Result { get; }
}

/// <summary>A future that is complete from the start and has a result.</summary>
public class FunctionDone<T>(T result) : IFunctionFuture<T>
{
    public T Result { get; set; } = result;

    public bool IsDone => true;

    public Exception? Exception => null;
}

/// <summary>A future that is complete from the start and has no result.</summary>
public class Done : IFuture
{
    public bool IsDone => true;

    public Exception? Exception => null;
}
