using Tovari.Engine.Tests;
using Tovari.Walkthrough.Tests;
using Xunit.Abstractions;
using Xunit.Sdk;

[assembly: TestCollectionOrderer($"Tovari.Walkthrough.Tests.{nameof(LongestWalkFirst)}", "Tovari.Walkthrough.Tests")]

namespace Tovari.Walkthrough.Tests;

/// <summary>
/// Marks a test that plays one file of <see cref="Folder"/> in each case. The cases run in parallel, as many at once as "xunit.runner.json" allows.
/// </summary>
[XunitTestCaseDiscoverer($"Tovari.Walkthrough.Tests.{nameof(WalkDiscoverer)}", "Tovari.Walkthrough.Tests")]
public sealed class WalkTheoryAttribute : TheoryAttribute
{
    public static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Walks");

    public WalkTheoryAttribute() => Skip = new WindowFactAttribute().Skip;
}

/// <summary>
/// Puts each walk into its own test collection, named after its file, because xunit runs the tests of one collection one after another.
/// </summary>
public sealed class WalkDiscoverer(IMessageSink messages) : TheoryDiscoverer(messages)
{
    protected override IEnumerable<IXunitTestCase> CreateTestCasesForDataRow(
        ITestFrameworkDiscoveryOptions options, ITestMethod method, IAttributeInfo theory, object[] row)
    {
        var collection = new TestCollection(method.TestClass.TestCollection.TestAssembly, null, (string)row[0]);
        return base.CreateTestCasesForDataRow(options, new TestMethod(new TestClass(collection, method.TestClass.Class), method.Method), theory, row);
    }
}

/// <summary>
/// Starts the walks with the largest files first, so that long walks don't run alone at the end. The other tests come before all walks, because many
/// of them run one after another.
/// </summary>
public sealed class LongestWalkFirst : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> collections)
        => collections.OrderByDescending(static collection => new FileInfo(Path.Combine(WalkTheoryAttribute.Folder, collection.DisplayName)) is { Exists: true } walk
            ? walk.Length
            : long.MaxValue);
}
