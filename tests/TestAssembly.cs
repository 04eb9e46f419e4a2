using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>Settings that xunit and the runtime only read from the test assembly itself, so each test project compiles this file.</summary>
internal static class TestAssembly
{
    [ModuleInitializer]
    public static void CreateDataFolder() => DataFolder.Create();
}

/// <summary>For tests that replace the clock or the log, which all tests of the process share.</summary>
[CollectionDefinition("Clock", DisableParallelization = true)]
public class ClockCollection;
