using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>A window of the operating system, into which OpenGL draws.</summary>
internal sealed unsafe class SystemWindow : IDisposable
{
    /// <summary>The largest share of the screen's usable width and height for a new window, if there may be panels such as a task bar.</summary>
    private const float MaxUsableAreaFractionWithPanels = 0.9f;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;

    public SystemWindow(string title, int width, int height)
    {
        if (!Display.Connect())
            throw new NoWindowException("there is no display");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        // The game doesn't use the depth buffer, but without it, colours are rounded differently on machines without a graphics card.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        // Discards the events of a previous window.
        SDL_FlushEvents(SDL_EventType.SDL_EVENT_FIRST, SDL_EventType.SDL_EVENT_LAST);
        var sizeFactor = GetSizeFactor(width, height);
        window = SDL_CreateWindow(title, (int)(width * sizeFactor), (int)(height * sizeFactor),
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        context = window == null ? null : SDL_GL_CreateContext(window);
        if (context == null)
        {
            SDL_DestroyWindow(window);
            throw new NoWindowException("the display doesn't support OpenGL 3.3");
        }
        if (OperatingSystem.IsWindows())
            WindowsShutdownHandler.Install(SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0));
        // No vertical sync: the game limits its frame rate itself, and would otherwise be blocked while the window is hidden.
        SDL_GL_SetSwapInterval(0);
        Graphics = GL.GetApi(static name => SDL_GL_GetProcAddress(name));
        Measure();
    }

    public GL Graphics { get; }

    /// <summary>In pixels, as of the last <see cref="Measure"/>.</summary>
    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>Pixels per unit of the desktop's coordinates.</summary>
    public float PixelDensity { get; private set; }

    /// <summary>Estimated from the scale of the desktop, where 1 stands for 96 pixels per inch.</summary>
    public float PixelsPerCentimetre { get; private set; }

    /// <summary>
    /// Whether the window is invisible. Also true if it is completely covered, because some desktops report minimised windows only as covered.
    /// </summary>
    public bool IsHidden => HasAnyFlag(SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED);

    public bool IsFocused => HasAnyFlag(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    /// <summary>Reads the size and the scale. To be called after each event that may change them.</summary>
    public void Measure()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
        PixelDensity = SDL_GetWindowPixelDensity(window);
        PixelsPerCentimetre = SDL_GetWindowDisplayScale(window) * 96 / 2.54f;
    }

    public void Resize(int width, int height) => SDL_SetWindowSize(window, (int)(width / PixelDensity), (int)(height / PixelDensity));

    public void ToggleFullScreen()
    {
        var isFullScreen = !HasAnyFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        SDL_SetWindowFullscreen(window, isFullScreen);
        // In full screen, drivers on Windows bypass the desktop's compositor, so movements would tear without vertical sync.
        if (OperatingSystem.IsWindows())
            SDL_GL_SetSwapInterval(isFullScreen ? 1 : 0);
    }

    public void SetIcon(Texture picture)
    {
        fixed (byte* pixels = picture.Pixels)
        {
            var surface = SDL_CreateSurfaceFrom(picture.Width, picture.Height, SDL_PIXELFORMAT_RGBA32, (nint)pixels, picture.Width * 4);
            SDL_SetWindowIcon(window, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>Shows what was drawn.</summary>
    public void Show() => SDL_GL_SwapWindow(window);

    public void StartTextInput(bool isPassword)
    {
        var kind = SDL_CreateProperties();
        var type = isPassword ? SDL_TextInputType.SDL_TEXTINPUT_TYPE_TEXT_PASSWORD_HIDDEN : SDL_TextInputType.SDL_TEXTINPUT_TYPE_TEXT;
        SDL_SetNumberProperty(kind, SDL_PROP_TEXTINPUT_TYPE_NUMBER, (long)type);
        SDL_StartTextInputWithProperties(window, kind);
        SDL_DestroyProperties(kind);
    }

    public void StopTextInput() => SDL_StopTextInput(window);

    /// <summary>Sets the position of the caret, next to which the input method lists its candidates.</summary>
    public void SetCaretArea(PixelArea caret)
    {
        var area = new SDL_Rect
        {
            x = (int)(caret.X / PixelDensity), y = (int)((Height - caret.Y - caret.Height) / PixelDensity),
            w = (int)(caret.Width / PixelDensity), h = (int)(caret.Height / PixelDensity),
        };
        SDL_SetTextInputArea(window, &area, 0);
        int x, y;
        SDL_GetWindowPosition(window, &x, &y);
        Display.InputMethod?.SetCaretArea(x + area.x, y + area.y, area.w, area.h);
    }

    public void Dispose()
    {
        Graphics.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
    }

    /// <summary>Returns the factor for the window's size: the scale of the desktop, or less if the window wouldn't fit on the screen.</summary>
    private static float GetSizeFactor(int width, int height)
    {
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect screenArea, usableArea;
        if (!SDL_GetDisplayBounds(display, &screenArea) || !SDL_GetDisplayUsableBounds(display, &usableArea))
            return 1;
        // X11 desktops without panels usually have no window frames either, so the window may fill the screen. Otherwise some space is left, because
        // some desktops maximise a window that opens too large. Other systems may have panels even if the whole screen is reported as usable: Wayland
        // doesn't report panels, and Windows can hide its task bar.
        var hasNoPanels = (usableArea.w, usableArea.h) == (screenArea.w, screenArea.h) && SDL_GetCurrentVideoDriver() == "x11";
        var maxShare = hasNoPanels ? 1 : MaxUsableAreaFractionWithPanels;
        return Math.Min(SDL_GetDisplayContentScale(display), Math.Min((float)usableArea.w / width, (float)usableArea.h / height) * maxShare);
    }

    private bool HasAnyFlag(SDL_WindowFlags any) => (SDL_GetWindowFlags(window) & any) != 0;
}
