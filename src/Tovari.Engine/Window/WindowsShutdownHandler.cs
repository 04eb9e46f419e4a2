using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// Saves the game when the player shuts Windows down or signs out. Windows doesn't close the window then. It only sends the window a message, which
/// SDL ignores, and ends the program as soon as the message is answered.
/// </summary>
internal static unsafe partial class WindowsShutdownHandler
{
    // GWLP_WNDPROC and WM_ENDSESSION in the Windows API.
    private const int WindowProcedureIndex = -4;
    private const uint EndSessionMessage = 0x16;

    /// <summary>The window procedure of SDL, the same for all windows.</summary>
    private static nint defaultProcedure;

    public static void Install(nint window)
        => defaultProcedure = SetValue(window, WindowProcedureIndex, (nint)(delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nint>)&ProcessMessage);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint ProcessMessage(nint window, uint message, nint isSessionEnding, nint reason)
    {
        if (message != EndSessionMessage || isSessionEnding == 0)
            return Call(defaultProcedure, window, message, isSessionEnding, reason);
        Display.RunDesktopSessionEndHandler();
        // Exits here, because no frame may run after the components have been notified of the end.
        Environment.Exit(0);
        return 0;
    }

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetValue(nint window, int index, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint Call(nint procedure, nint window, uint message, nint first, nint second);
}
