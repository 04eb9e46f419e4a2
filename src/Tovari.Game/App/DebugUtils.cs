namespace Tovari;

/// <summary>
/// Methods that a debug build can replace to measure code and to show more details. These versions measure nothing and show no details.
/// </summary>
public static class DebugUtils
{
    /// <param name="min">Minimum duration for an entry in the log, in seconds.</param>
    public static void Measure(Action? action, string label, bool disable = false, double min = 0) => action.Call();

    public static T Measure<T>(Func<T> action, string label, bool disable = false, double min = 0) => action();

    public static bool IsDebug() => false;

    /// <summary>Returns the message without the error, because players don't need to see it.</summary>
    public static string GetDialogMessage(string message, string error) => message;
}
