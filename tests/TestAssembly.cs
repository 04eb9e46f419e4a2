using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>
/// Several test projects include this file: the initializer must run before any test, and xunit finds collections only in the test assembly itself.
/// </summary>
internal static class TestAssembly
{
    [ModuleInitializer]
    public static void CreateDataFolder() => DataFolder.Create();
}

/// <summary>
/// For tests that replace the clock or the logger, or change files that other tests use. They don't run in parallel with other tests.
/// </summary>
[CollectionDefinition("Shared state", DisableParallelization = true)]
public class SharedStateCollection;
