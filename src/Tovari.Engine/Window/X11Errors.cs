using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>What the library of X11 does with errors. By itself it ends the program at each.</summary>
internal static unsafe partial class X11Errors
{
    public static void Handle()
    {
        XSetErrorHandler(&GoOn);
        XSetIOErrorHandler(&End);
    }

    /// <summary>It may only be that another program asked for a copied text, and closed before it was there.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int GoOn(nint line, X11Error* error)
    {
        DebugLog.Remark($"The display refuses request {error->Request}: error {error->Code}");
        return 0;
    }

    /// <summary>After this the library ends the program all the same.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int End(nint line)
    {
        Display.SayLastWords();
        return 0;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, X11Error*, int> handler);

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);

    [StructLayout(LayoutKind.Sequential)]
    private readonly struct X11Error
    {
        private readonly int type;
        private readonly nint line;
        private readonly nuint resource;
        private readonly nuint serial;
        public readonly byte Code;
        public readonly byte Request;
    }
}
