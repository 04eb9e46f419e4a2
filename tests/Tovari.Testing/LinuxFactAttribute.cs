namespace Tovari;

/// <summary>Marks a test that only runs on Linux, because it uses a feature of Linux or a program that tools/setup installs only there.</summary>
public sealed class LinuxFactAttribute : FactAttribute
{
    public LinuxFactAttribute()
    {
        if (!OperatingSystem.IsLinux())
            Skip = "Runs only on Linux";
    }
}
