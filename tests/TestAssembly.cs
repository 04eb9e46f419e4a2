using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>What xunit and the runtime heed only in the assembly of the tests itself. Each that needs it compiles this file.</summary>
internal static class TestAssembly
{
    [ModuleInitializer]
    public static void Begin() => DataFolder.Create();
}

/// <summary>Tests that replace the clock or the log, which all tests of the process share.</summary>
[CollectionDefinition("Clock", DisableParallelization = true)]
public class ClockCollection;
