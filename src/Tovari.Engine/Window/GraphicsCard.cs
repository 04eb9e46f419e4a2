using System.Globalization;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>Asks the graphics driver of the open window about itself.</summary>
internal static unsafe partial class GraphicsCard
{
    private const int Renderer = 0x1f01;
    private const int ApiVersion = 0x1f02;
    private const int ShaderVersion = 0x8b8c;
    private const int DedicatedKilobytes = 0x9047;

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

    [LibraryImport("libGL.so.1", EntryPoint = "glFlush")]
    private static partial void FlushCommands();
}
