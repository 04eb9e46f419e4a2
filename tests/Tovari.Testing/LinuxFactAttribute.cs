namespace Tovari;

/// <summary>A test of what only Linux has, or with what is installed for the tests only there.</summary>
public sealed class LinuxFactAttribute : FactAttribute
{
    public LinuxFactAttribute()
    {
        if (!OperatingSystem.IsLinux())
            Skip = "Not on Linux";
    }
}
