using System.Globalization;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tovari.Engine;

/// <summary>The graphics driver of the open window, for what the window's library can't ask of it.</summary>
internal static unsafe partial class GraphicsCard
{
    private const int Renderer = 0x1f01;
    private const int ApiVersion = 0x1f02;
    private const int ShaderVersion = 0x8b8c;
    private const int DedicatedKilobytes = 0x9047;
    private const int Picture = 0x0de1;
    private const int LastLevel = 0x813d;
    private const int Rgba8 = 0x8058;
    private const int Rgba = 0x1908;
    private const int Bytes = 0x1401;

    /// <summary>Tells what the driver says about itself.</summary>
    public static GraphicsFacts Describe()
    {
        try
        {
            var kilobytes = 0;
            GetInteger(DedicatedKilobytes, &kilobytes);
            // Drivers that don't know the question leave an error behind.
            GetError();
            return new GraphicsFacts(Read(Renderer), $"OpenGL {Read(ApiVersion)}", kilobytes / 1024, ToLevel(Read(ShaderVersion)));
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            return Device.Graphics;
        }
    }

    /// <summary>Has it begin with what it was given. Until a picture is shown it may only collect that, frame after frame.</summary>
    public static void Flush()
    {
        if (OperatingSystem.IsLinux())
            FlushCommands();
    }

    /// <summary>Makes a texture of the picture and its smaller copies.</summary>
    public static uint Load(FinishedPixels picture)
    {
        var (width, height) = (picture.Width, picture.Height);
        var levels = MipMaps.CountLevels(width, height);
        if (!OperatingSystem.IsLinux())
            return Rlgl.LoadTexture(picture.Start, width, height, PixelFormat.UncompressedR8G8B8A8, levels);
        var id = Rlgl.LoadTexture(null, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.EnableTexture(id);
        // A driver that doesn't know of the copies makes room for the picture alone, and again for all when the first of them comes.
        SetTextureOption(Picture, LastLevel, levels - 1);
        var pixels = picture.Start;
        for (var level = 0; level < levels; level++)
        {
            SetTexturePixels(Picture, level, Rgba8, width, height, 0, Rgba, Bytes, pixels);
            pixels += width * height * 4;
            (width, height) = (MipMaps.Half(width), MipMaps.Half(height));
        }
        Rlgl.DisableTexture();
        return id;
    }

    /// <summary>From a text such as "4.50 - Build 1" to 45.</summary>
    internal static int ToLevel(string version)
        => decimal.TryParse(version.Split(' ')[0], NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var number) ? (int)(number * 10) : 0;

    private static string Read(int name) => Marshal.PtrToStringUTF8(GetString(name)) ?? "";

    [LibraryImport("libGL.so.1", EntryPoint = "glGetString")]
    private static partial nint GetString(int name);

    [LibraryImport("libGL.so.1", EntryPoint = "glGetIntegerv")]
    private static partial void GetInteger(int name, int* value);

    [LibraryImport("libGL.so.1", EntryPoint = "glGetError")]
    private static partial int GetError();

    [LibraryImport("libGL.so.1", EntryPoint = "glTexParameteri")]
    private static partial void SetTextureOption(int kind, int option, int value);

    [LibraryImport("libGL.so.1", EntryPoint = "glTexImage2D")]
    private static partial void SetTexturePixels(
        int kind, int level, int format, int width, int height, int border, int pixelFormat, int pixelType, byte* pixels);

    [LibraryImport("libGL.so.1", EntryPoint = "glFlush")]
    private static partial void FlushCommands();
}
