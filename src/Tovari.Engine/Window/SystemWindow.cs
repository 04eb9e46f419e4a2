using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Tovari.Engine;

/// <summary>The window as the player's desktop knows it, with a picture that OpenGL 3.3 draws.</summary>
internal sealed unsafe class SystemWindow : IDisposable
{
    private const float ShareBesidePanels = 0.9f;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;

    public SystemWindow(string title, int width, int height)
    {
        if (!Display.Join())
            throw new NoWindowException("there is no display");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        // Nothing is drawn by depth, but where the processor draws, colours would round otherwise without it.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        // Those of a window before this one mean nothing here.
        SDL_FlushEvents(SDL_EventType.SDL_EVENT_FIRST, SDL_EventType.SDL_EVENT_LAST);
        var share = FindShare(width, height);
        window = SDL_CreateWindow(title, (int)(width * share), (int)(height * share),
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        context = window == null ? null : SDL_GL_CreateContext(window);
        if (context == null)
        {
            SDL_DestroyWindow(window);
            throw new NoWindowException("the display has no OpenGL 3.3");
        }
        if (OperatingSystem.IsWindows())
            WindowsSession.Watch(SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0));
        // The game keeps its own pace, and must not wait for a screen that doesn't show it.
        SDL_GL_SetSwapInterval(0);
        Graphics = GL.GetApi(static name => SDL_GL_GetProcAddress(name));
        Measure();
    }

    public GL Graphics { get; }

    /// <summary>In pixels, as of the last <see cref="Measure"/>.</summary>
    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>Pixels for each unit in which the desktop tells places.</summary>
    public float PixelDensity { get; private set; }

    public float PixelsPerCentimetre { get; private set; }

    /// <summary>Some desktops tell of a minimised window only that nobody sees it.</summary>
    public bool IsHidden => Is(SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED);

    public bool IsFocused => Is(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    /// <summary>To be called when the size may have changed, which the desktop tells.</summary>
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
        var fills = !Is(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        SDL_SetWindowFullscreen(window, fills);
        // Drivers on Windows show what fills the screen without the desktop's help, and would tear pictures that move.
        if (OperatingSystem.IsWindows())
            SDL_GL_SetSwapInterval(fills ? 1 : 0);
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

    /// <summary>Lets the keys write, through the player's input method unless it is a password.</summary>
    public void StartWriting(bool isPassword)
    {
        var kind = SDL_CreateProperties();
        var type = isPassword ? SDL_TextInputType.SDL_TEXTINPUT_TYPE_TEXT_PASSWORD_HIDDEN : SDL_TextInputType.SDL_TEXTINPUT_TYPE_TEXT;
        SDL_SetNumberProperty(kind, SDL_PROP_TEXTINPUT_TYPE_NUMBER, (long)type);
        SDL_StartTextInputWithProperties(window, kind);
        SDL_DestroyProperties(kind);
    }

    public void StopWriting() => SDL_StopTextInput(window);

    /// <summary>Where the caret stands; there the input method lists its words.</summary>
    public void WriteAt(PixelArea caret)
    {
        var area = new SDL_Rect
        {
            x = (int)(caret.X / PixelDensity), y = (int)((Height - caret.Y - caret.Height) / PixelDensity),
            w = (int)(caret.Width / PixelDensity), h = (int)(caret.Height / PixelDensity),
        };
        SDL_SetTextInputArea(window, &area, 0);
        int x, y;
        SDL_GetWindowPosition(window, &x, &y);
        Display.InputMethod?.Place(x + area.x, y + area.y, area.w, area.h);
    }

    public void Dispose()
    {
        Graphics.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
    }

    /// <summary>As large as the player's desktop shows such things, unless there is no room for it.</summary>
    private static float FindShare(int width, int height)
    {
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect all, room;
        if (!SDL_GetDisplayBounds(display, &all) || !SDL_GetDisplayUsableBounds(display, &room))
            return 1;
        // Who draws panels also frames the window. Some desktops maximise one that opens too large. Wayland tells nobody of its panels, and
        // Windows can hide its own.
        var isBare = (room.w, room.h) == (all.w, all.h) && SDL_GetCurrentVideoDriver() == "x11";
        var most = isBare ? 1 : ShareBesidePanels;
        return Math.Min(SDL_GetDisplayContentScale(display), Math.Min((float)room.w / width, (float)room.h / height) * most);
    }

    private bool Is(SDL_WindowFlags any) => (SDL_GetWindowFlags(window) & any) != 0;
}
