namespace Tovari;

public abstract partial class TransportCommandExecutor
{
    /// <summary>One request and its response, which another thread can set.</summary>
    public class TransportFuture(ICommand command) : IFuture
    {
        private object? result;
        private Exception? exception;
        private volatile bool isDone;

        public ICommand Command { get; } = command;

        public ICommand Request => Command;

        public object? Response
        {
            protected get => Volatile.Read(ref result);
            set
            {
                Volatile.Write(ref result, value);
                // The response can be null, so it doesn't show whether the request is complete.
                isDone = true;
            }
        }

        public Exception? Exception
        {
            get => Volatile.Read(ref exception);
            set
            {
                Volatile.Write(ref exception, value);
                isDone = value != null;
            }
        }

        public bool IsDone => isDone;

        public override string ToString()
        {
            var answer = Exception is { } error ? " Done Exception:" + error : Response is { } response ? " Done Response:" + response : " NotDone";
            return Command.GetType().Name + answer;
        }
    }
}

public class FunctionTransportFuture<T, U>(FunctionCommand<T, U> functionCommand)
    : TransportCommandExecutor.TransportFuture(functionCommand), IFunctionFuture<T>
{
    /// <summary>The response; the default value of T until it has arrived, and also if it is an error or can't be converted to T.</summary>
    public T Result
    {
        get
        {
            if (Response is not { } response)
                return default!;
            try
            {
                if (SerializeUtils.TryCleanup<T>(response, out var value))
                    return value!;
            }
            catch (Exception error)
            {
                // Without the exception's message, which may contain parts of the response.
                LogService.LogWarning("FunctionTransportFuture::Result: " + error.GetType().Name);
            }
            LogService.LogWarning($"!! Problem casting return for future {Command.GetType().Name} for service {typeof(U).Name}"
                + $" -- expected type {typeof(T).Name}, got {response.GetType().Name}");
            return default!;
        }
    }
}
