using System.Runtime.InteropServices;

namespace Tovari.Engine.Tests;

/// <summary>Sends a window what the system sends it when a hand moves the mouse. Several events may come before a frame looks.</summary>
internal sealed partial class SystemMouse : IDisposable
{
    private const string Library = "libX11.so.6";
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int MotionNotify = 6;

    /// <summary>The system keeps it in the last corner of the screen.</summary>
    private const int FarAway = short.MaxValue;

    private readonly nint display = XOpenDisplay(0);
    private readonly nint root;
    private readonly nint window;

    public SystemMouse(string title)
    {
        root = XDefaultRootWindow(display);
        // Other tests show windows on the same screen, and to ask one that has just closed would end the process.
        _ = XGrabServer(display);
        window = Find(root, title);
        _ = XUngrabServer(display);
        // The screen's own mouse would come in and out whenever another test opens or closes a window above this one.
        _ = XWarpPointer(display, 0, root, 0, 0, 0, 0, FarAway, FarAway);
        _ = XSync(display, 0);
        Assert.NotEqual(0, window);
    }

    public void Dispose() => _ = XCloseDisplay(display);

    /// <summary>Pixels from the top left of the window.</summary>
    public void Move(int x, int y) => Send(MotionNotify, x, y);

    public void Press(int x, int y) => Send(ButtonPress, x, y);

    public void Release(int x, int y) => Send(ButtonRelease, x, y);

    private unsafe nint Find(nint above, string title)
    {
        _ = XQueryTree(display, above, out _, out _, out var found, out var count);
        for (var i = 0; i < count; i++)
        {
            if (XFetchName(display, found[i], out var name) != 0 && Marshal.PtrToStringUTF8(name) == title)
                return found[i];
            if (Find(found[i], title) is not 0 and var below)
                return below;
        }
        return 0;
    }

    private void Send(int type, int x, int y)
    {
        var it = new MouseEvent { Type = type, Display = display, Window = window, Root = root, X = x, Y = y, Button = type == MotionNotify ? 0 : 1, IsSameScreen = 1 };
        _ = XSendEvent(display, window, 0, 0, ref it);
        _ = XSync(display, 0);
    }

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(Library)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(Library)]
    private static partial int XGrabServer(nint display);

    [LibraryImport(Library)]
    private static partial int XUngrabServer(nint display);

    [LibraryImport(Library)]
    private static partial int XWarpPointer(nint display, nint from, nint to, int fromX, int fromY, uint width, uint height, int x, int y);

    [LibraryImport(Library)]
    private static unsafe partial int XQueryTree(nint display, nint window, out nint root, out nint parent, out nint* children, out uint count);

    [LibraryImport(Library)]
    private static partial int XFetchName(nint display, nint window, out nint name);

    [LibraryImport(Library)]
    private static partial int XSendEvent(nint display, nint window, int propagates, nint mask, ref MouseEvent it);

    [LibraryImport(Library)]
    private static partial int XSync(nint display, int discards);

    /// <summary>As large as the largest event, which the library copies.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct MouseEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(24)] public nint Display;
        [FieldOffset(32)] public nint Window;
        [FieldOffset(40)] public nint Root;
        [FieldOffset(64)] public int X;
        [FieldOffset(68)] public int Y;
        [FieldOffset(84)] public int Button;
        [FieldOffset(88)] public int IsSameScreen;
    }
}
