using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// Who shuts Windows down or signs out closes no window. The system only tells each of them, which the window library passes over, and
/// ends the program as soon as it has answered.
/// </summary>
internal static unsafe partial class WindowsSession
{
    private const int Procedure = -4;
    private const uint EndSession = 0x16;

    /// <summary>The library's own, the same for all windows.</summary>
    private static nint usual;

    public static void Watch(nint window)
        => usual = SetValue(window, Procedure, (nint)(delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nint>)&Answer);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint Answer(nint window, uint message, nint isCertain, nint reason)
    {
        if (message != EndSession || isCertain == 0)
            return Call(usual, window, message, isCertain, reason);
        Display.SayLastWords();
        // Another frame would go on with a game that is over.
        Environment.Exit(0);
        return 0;
    }

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetValue(nint window, int which, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint Call(nint procedure, nint window, uint message, nint first, nint second);
}
