namespace Tovari.Engine.Tests;

/// <summary>A test that needs a display. On Linux, it is skipped without an X11 display, except in CI.</summary>
public sealed class WindowFactAttribute : FactAttribute
{
    /// <param name="needsX11">Whether the test also calls the X server directly, which is possible only on Linux.</param>
    public WindowFactAttribute(bool needsX11 = false)
    {
        if (!OperatingSystem.IsLinux())
            Skip = needsX11 ? "No X server" : null;
        else if (Environment.GetEnvironmentVariable("DISPLAY") == null && Environment.GetEnvironmentVariable("CI") == null)
            Skip = "No display";
    }
}
