using System.Collections.Concurrent;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Tovari.Rules;

/// <summary>
/// Checks the layers of a project. Each folder is a layer, which can use lower layers but not higher ones. The file "Layers.txt" in the folder of the
/// project lists them from the lowest to the highest.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LayerDependencyRule : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Upwards = new(
        "TVR004", "Layers must not use higher layers", "{0} can't use {1}, which is in the higher layer {2}. Raise an event, or declare an interface that the higher layer implements.",
        "Architecture", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Upwards);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            if (start.Options.AdditionalFiles.FirstOrDefault(static file => Path.GetFileName(file.Path) == "Layers.txt") is not { } file || file.GetText(start.CancellationToken) is not { } text)
                return;
            var plan = new Plan(file.Path, text, start.Compilation);
            start.RegisterSyntaxNodeAction(plan.Check, SyntaxKind.IdentifierName, SyntaxKind.GenericName);
        });
    }

    private sealed class Plan
    {
        private readonly string folder;
        private readonly string[] floors;
        private readonly ConcurrentDictionary<ISymbol, int> floorOf = new(SymbolEqualityComparer.Default);
        private readonly HashSet<string> names;

        public Plan(string file, SourceText text, Compilation compilation)
        {
            folder = Path.GetDirectoryName(file)!.Replace('\\', '/') + "/";
            floors = text.Lines.Select(static line => line.ToString()).First(static line => line.Length > 0 && line[0] != '#').Split(' ');
            names = new HashSet<string>(compilation.Assembly.TypeNames);
            // Members are only relevant if they are in a higher layer than their type.
            foreach (var name in compilation.Assembly.TypeNames)
            {
                foreach (var type in compilation.GetSymbolsWithName(name, SymbolFilter.Type).OfType<INamedTypeSymbol>())
                {
                    var lowest = FindFloor(type);
                    names.UnionWith(type.GetMembers().Where(member => FindFloor(member) > lowest).Select(static member => member.Name));
                }
            }
        }

        public void Check(SyntaxNodeAnalysisContext context)
        {
            var name = (SimpleNameSyntax)context.Node;
            if (!names.Contains(name.Identifier.Text) || PathOf(name.SyntaxTree) is not { } path || FloorOf(path) is not (>= 0 and var own))
                return;
            if (context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol is not { Kind: not (SymbolKind.Local or SymbolKind.Parameter) } used)
                return;
            // Tuples with the same elements are one type, whose elements seem to belong to the file that uses it first.
            if (used.ContainingType is { IsTupleType: true })
                return;
            var floor = floorOf.GetOrAdd(used.OriginalDefinition, FindFloor);
            if (floor > own)
                context.ReportDiagnostic(Diagnostic.Create(Upwards, name.GetLocation(), floors[own], used.Name, floors[floor]));
        }

        /// <summary>Returns the layer of a symbol. A partial type belongs to its lowest file, and each member to its own file.</summary>
        private int FindFloor(ISymbol symbol)
            => symbol.DeclaringSyntaxReferences.Select(part => PathOf(part.SyntaxTree)).OfType<string>().Select(FloorOf).DefaultIfEmpty(-1).Min();

        private string? PathOf(SyntaxTree tree)
        {
            var path = tree.FilePath.Replace('\\', '/');
            return path.StartsWith(folder, StringComparison.Ordinal) ? path.Substring(folder.Length) : null;
        }

        private int FloorOf(string path) => Array.IndexOf(floors, path.Split('/')[0]);
    }
}
