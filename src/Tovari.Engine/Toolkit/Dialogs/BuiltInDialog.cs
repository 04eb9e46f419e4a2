namespace Tovari.Engine;

/// <summary>
/// Shows a plain message with one or two buttons in front of everything. It needs neither content files nor a working scene, stays open when the
/// scene is reloaded, and can be answered at time scale 0 and while all other touches are disabled.
/// </summary>
public static class BuiltInDialog
{
    private static DialogStack Stack => World.Current.Module<DialogStack>();

    /// <summary>Whether any built-in dialog is open.</summary>
    public static bool IsShown => Stack.Count > 0;

    /// <param name="answered">Called with true after the player has closed the dialog.</param>
    public static void Show(string title, string message, string button, Action<bool>? answered = null)
        => Stack.Show(title, message, [button], answered);

    /// <summary>The last dialog opened is in front and must be answered first.</summary>
    /// <param name="answered">Called after the player has closed the dialog, with true for the first button.</param>
    public static void Show(string title, string message, string yes, string no, Action<bool>? answered = null)
        => Stack.Show(title, message, [yes, no], answered);

    /// <summary>Closes the dialog in front without calling its <c>answered</c> handler.</summary>
    public static void Close() => Stack.Close();
}
