namespace Tovari.Engine;

/// <summary>
/// A plain message with one or two buttons, in front of everything. It needs neither content nor a working scene, stands
/// through reloads, and is answered at time scale 0 and while all other touches are switched off.
/// </summary>
public static class NativeDialog
{
    private static DialogStack Stack => World.Current.Module<DialogStack>();

    /// <summary>Whether any is waiting for its answer.</summary>
    public static bool IsShown => Stack.Count > 0;

    /// <param name="answered">Called with true, after the dialog has gone.</param>
    public static void Show(string title, string message, string button, Action<bool>? answered = null)
        => Stack.Show(title, message, [button], answered);

    /// <summary>Of several dialogs the last one is in front and answered first.</summary>
    /// <param name="answered">Called with true for the first button, after the dialog has gone.</param>
    public static void Show(string title, string message, string yes, string no, Action<bool>? answered = null)
        => Stack.Show(title, message, [yes, no], answered);

    /// <summary>Takes the one in front away unanswered.</summary>
    public static void Close() => Stack.Close();
}
