using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>Handles errors of the X11 library. By default, the library ends the program after any error.</summary>
internal static unsafe partial class X11Errors
{
    public static void InstallHandlers()
    {
        XSetErrorHandler(&LogAndContinue);
        XSetIOErrorHandler(&OnConnectionLost);
    }

    /// <summary>Logs an error and continues. It may be harmless, for example if another program requested copied text and closed too soon.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int LogAndContinue(nint display, X11Error* error)
    {
        DebugLog.LogEngineWarning($"The X11 display rejected a request with the opcode {error->Request}: error code {error->Code}");
        return 0;
    }

    /// <summary>Called when the connection to the desktop is lost. The library ends the program afterwards.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int OnConnectionLost(nint display)
    {
        Display.RunDesktopSessionEndHandler();
        return 0;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, X11Error*, int> handler);

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);

    /// <summary>The first fields of XErrorEvent in the X11 library.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct X11Error
    {
        private readonly int type;
        private readonly nint display;
        private readonly nuint resource;
        private readonly nuint serial;
        public readonly byte Code;
        public readonly byte Request;
    }
}
