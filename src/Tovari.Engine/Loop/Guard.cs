namespace Tovari.Engine;

/// <summary>Runs a callback and logs its exceptions, so that one failed call doesn't stop the others.</summary>
public static class Guard
{
    public static void Run(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            DebugLog.LogException(error, action.Method.Name);
        }
    }

    public static void Run<T>(T target, Action<T> action)
    {
        try
        {
            action(target);
        }
        catch (Exception error)
        {
            DebugLog.LogException(error, target?.ToString() ?? "");
        }
    }
}
