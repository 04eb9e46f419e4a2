using Tovari.Engine.Tests;
using Tovari.Walkthrough.Tests;
using Xunit.Abstractions;
using Xunit.Sdk;

[assembly: TestCollectionOrderer($"Tovari.Walkthrough.Tests.{nameof(LongestWalkFirst)}", "Tovari.Walkthrough.Tests")]

namespace Tovari.Walkthrough.Tests;

/// <summary>A test for each file of <see cref="Folder"/>. They share nothing, so as many run at once as "xunit.runner.json" allows.</summary>
[XunitTestCaseDiscoverer($"Tovari.Walkthrough.Tests.{nameof(WalkDiscoverer)}", "Tovari.Walkthrough.Tests")]
public sealed class WalkTheoryAttribute : TheoryAttribute
{
    public static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Walks");

    public WalkTheoryAttribute() => Skip = new WindowFactAttribute().Skip;
}

/// <summary>Only collections run beside each other, so each walk gets one, named after its file.</summary>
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
/// So that none runs alone in the end. A walk takes about as long as its text; the tests in this process, which wait for
/// each other, take longer than any.
/// </summary>
public sealed class LongestWalkFirst : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> collections)
        => collections.OrderByDescending(static collection => new FileInfo(Path.Combine(WalkTheoryAttribute.Folder, collection.DisplayName)) is { Exists: true } walk
            ? walk.Length
            : long.MaxValue);
}
