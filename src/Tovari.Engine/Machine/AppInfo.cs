using System.Reflection;

namespace Tovari.Engine;

/// <summary>Name and version of the running program, read from its assembly.</summary>
public static class AppInfo
{
    /// <summary>The product name where Japanese letters aren't supported.</summary>
    public const string LatinName = "Tovari";

    private static readonly Assembly ProgramAssembly = Assembly.GetEntryAssembly() ?? typeof(AppInfo).Assembly;

    public static string ProductName { get; } = ProgramAssembly.GetCustomAttribute<AssemblyProductAttribute>()?.Product ?? LatinName;

    /// <summary>Such as "1.4.2".</summary>
    public static string Version { get; } = (ProgramAssembly.GetName().Version ?? new Version(1, 0, 0)).ToString(3);

    /// <summary>The version as one number: 10402 for 1.4.2.</summary>
    public static int BuildNumber { get; } = ToBuildNumber(ProgramAssembly.GetName().Version ?? new Version(1, 0, 0));

    internal static int ToBuildNumber(Version version) => version.Major * 10000 + version.Minor * 100 + Math.Max(version.Build, 0);
}
