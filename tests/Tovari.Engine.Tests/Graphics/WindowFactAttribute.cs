namespace Tovari.Engine.Tests;

/// <summary>A test that opens the real window. Away from a screen it is skipped, but never in CI.</summary>
public sealed class WindowFactAttribute : FactAttribute
{
    public WindowFactAttribute()
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") == null && Environment.GetEnvironmentVariable("CI") == null)
            Skip = "No display";
    }
}
