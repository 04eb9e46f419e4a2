using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>
/// Code and settings that the runtime and xunit look for only in the test assembly itself, so each test project compiles this file.
/// </summary>
internal static class TestAssembly
{
    [ModuleInitializer]
    public static void CreateDataFolder() => DataFolder.Create();
}

/// <summary>For tests that replace the clock or the log, which all tests of the process share.</summary>
[CollectionDefinition("Clock", DisableParallelization = true)]
public class ClockCollection;
