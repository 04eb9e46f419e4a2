namespace Tovari;

/// <summary>The answer of one request, complete or not.</summary>
public interface IFuture
{
    bool IsDone { get; }

    /// <summary>Why there is no answer. Read it first: the result of a failed request looks like an ordinary value.</summary>
    Exception? Exception { get; }
}

public interface IFunctionFuture<out T> : IFuture
{
    T Result { get; }
}

/// <summary>An answer that was known at once.</summary>
public class FunctionDone<T>(T result) : IFunctionFuture<T>
{
    public T Result { get; set; } = result;

    public bool IsDone => true;

    public Exception? Exception => null;
}

/// <summary>The same for a call without an answer.</summary>
public class Done : IFuture
{
    public bool IsDone => true;

    public Exception? Exception => null;
}
