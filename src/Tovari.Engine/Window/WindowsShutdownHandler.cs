using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// Saves the game when the player shuts Windows down or signs out. Windows doesn't close the window then. It only sends the window a message, which
/// SDL ignores, and ends the program as soon as the message is answered.
/// </summary>
internal static unsafe partial class WindowsShutdownHandler
{
    private const int Procedure = -4;
    private const uint EndSession = 0x16;

    /// <summary>The window procedure of SDL, the same for all windows.</summary>
    private static nint defaultProcedure;

    public static void Watch(nint window)
        => defaultProcedure = SetValue(window, Procedure, (nint)(delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nint>)&Answer);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint Answer(nint window, uint message, nint isCertain, nint reason)
    {
        if (message != EndSession || isCertain == 0)
            return Call(defaultProcedure, window, message, isCertain, reason);
        Display.RunExitHandler();
        // Exits here, because no frame may run after the components have been notified of the end.
        Environment.Exit(0);
        return 0;
    }

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetValue(nint window, int which, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint Call(nint procedure, nint window, uint message, nint first, nint second);
}
