namespace Tovari;

/// <summary>Marks a test that only runs on Linux, because it uses a feature of Linux or a tool that is only installed there.</summary>
public sealed class LinuxFactAttribute : FactAttribute
{
    public LinuxFactAttribute()
    {
        if (!OperatingSystem.IsLinux())
            Skip = "Not on Linux";
    }
}
