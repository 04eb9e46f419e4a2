namespace Tovari.Engine;

/// <summary>Runs what others wrote. An error ends that one call, is logged, and the loop goes on.</summary>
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
