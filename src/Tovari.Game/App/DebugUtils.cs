namespace Tovari;

/// <summary>Extension points for debug builds, which can measure code and show more details. The normal build does neither.</summary>
public static class DebugUtils
{
    /// <param name="min">Shortest duration that is logged, in seconds.</param>
    public static void Measure(Action? action, string label, bool disable = false, double min = 0) => action.Call();

    public static T Measure<T>(Func<T> action, string label, bool disable = false, double min = 0) => action();

    public static bool IsDebug() => false;

    /// <summary>Returns only the message, because players needn't see the error.</summary>
    public static string GetDialogMessage(string message, string error) => message;
}
