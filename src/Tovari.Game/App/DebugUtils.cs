namespace Tovari;

/// <summary>Debugging aids that are switched off: they measure nothing and show no details.</summary>
public static class DebugUtils
{
    public static void Measure(Action? action, string label, bool disable = false, double min = 0) => action.Call();

    public static T Measure<T>(Func<T> action, string label, bool disable = false, double min = 0) => action();

    public static bool IsDebug() => false;

    /// <summary>Returns the message without the details of the error.</summary>
    public static string GetDialogMessage(string message, string error) => message;
}
