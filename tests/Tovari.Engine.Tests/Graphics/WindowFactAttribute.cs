namespace Tovari.Engine.Tests;

/// <summary>A test that opens the real window. Away from a screen it is skipped, but never in CI.</summary>
public sealed class WindowFactAttribute : FactAttribute
{
    /// <param name="asksX11">The test also speaks with the X server itself, which only Linux has.</param>
    public WindowFactAttribute(bool asksX11 = false)
    {
        if (!OperatingSystem.IsLinux())
            Skip = asksX11 ? "No X server" : null;
        else if (Environment.GetEnvironmentVariable("DISPLAY") == null && Environment.GetEnvironmentVariable("CI") == null)
            Skip = "No display";
    }
}
