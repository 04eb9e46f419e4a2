namespace Tovari;

/// <summary>One place for a build that looks for faults to measure work and to show more. The game's own build does neither.</summary>
public static class DebugUtils
{
    /// <param name="min">Seconds; anything shorter isn't worth a line.</param>
    public static void Measure(Action? action, string label, bool disable = false, double min = 0) => action.Call();

    public static T Measure<T>(Func<T> action, string label, bool disable = false, double min = 0) => action();

    public static bool IsDebug() => false;

    /// <summary>Players read the message alone.</summary>
    public static string GetDialogMessage(string message, string error) => message;
}
