using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Text;

namespace Tovari.Rules;

/// <summary>
/// Generates a list of the names by which the game's code looks for objects. The content builder compares it with the templates, because the
/// compiler can't check the names.
/// </summary>
[Generator]
public sealed class ScreenNamesGenerator : IIncrementalGenerator
{
    private const string GameAssemblyName = "Tovari.Game";

    public void Initialize(IncrementalGeneratorInitializationContext context)
        => context.RegisterImplementationSourceOutput(context.CompilationProvider, static (output, compilation) =>
        {
            if (compilation.AssemblyName != GameAssemblyName)
                return;
            var lines = new ObjectNameCollector((CSharpCompilation)compilation, output.CancellationToken).CollectLines().Distinct().OrderBy(static line => line, System.StringComparer.Ordinal);
            output.AddSource("ScreenNames.g.cs", SourceText.From(Write(string.Join("\n", lines)), Encoding.UTF8));
        });

    private static string Write(string lines) => $$""""
        namespace Tovari;

        internal static class ScreenNames
        {
            public const string All = """
        {{lines}}
        """;
        }
        """";
}
