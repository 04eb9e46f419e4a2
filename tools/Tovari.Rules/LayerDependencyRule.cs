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
    private static readonly DiagnosticDescriptor HigherLayerUsed = new(
        "TVR004", "Layers must not use higher layers", "{0} can't use {1}, which is in the higher layer {2}. Raise an event, or declare an interface that the higher layer implements.",
        "Architecture", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(HigherLayerUsed);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            if (start.Options.AdditionalFiles.FirstOrDefault(static file => Path.GetFileName(file.Path) == "Layers.txt") is not { } file || file.GetText(start.CancellationToken) is not { } text)
                return;
            var checker = new LayerChecker(file.Path, text, start.Compilation);
            start.RegisterSyntaxNodeAction(checker.Check, SyntaxKind.IdentifierName, SyntaxKind.GenericName);
        });
    }

    private sealed class LayerChecker
    {
        private readonly string projectFolder;
        private readonly string[] layers;
        private readonly ConcurrentDictionary<ISymbol, int> layersBySymbol = new(SymbolEqualityComparer.Default);
        private readonly HashSet<string> namesToCheck;

        public LayerChecker(string file, SourceText text, Compilation compilation)
        {
            projectFolder = Path.GetDirectoryName(file)!.Replace('\\', '/') + "/";
            layers = text.Lines.Select(static line => line.ToString()).First(static line => line.Length > 0 && line[0] != '#').Split(' ');
            namesToCheck = new HashSet<string>(compilation.Assembly.TypeNames);
            // Members of a partial type can be in a higher layer than the type, so their names are checked as well.
            foreach (var name in compilation.Assembly.TypeNames)
            {
                foreach (var type in compilation.GetSymbolsWithName(name, SymbolFilter.Type).OfType<INamedTypeSymbol>())
                {
                    var lowestLayer = FindLayer(type);
                    namesToCheck.UnionWith(type.GetMembers().Where(member => FindLayer(member) > lowestLayer).Select(static member => member.Name));
                }
            }
        }

        public void Check(SyntaxNodeAnalysisContext context)
        {
            var name = (SimpleNameSyntax)context.Node;
            if (!namesToCheck.Contains(name.Identifier.Text) || GetRelativePath(name.SyntaxTree) is not { } path || GetLayer(path) is not (>= 0 and var ownLayer))
                return;
            if (context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol is not { Kind: not (SymbolKind.Local or SymbolKind.Parameter) } symbol)
                return;
            // Skips elements of tuples, because equal tuples in different files count as the same type.
            if (symbol.ContainingType is { IsTupleType: true })
                return;
            var layer = layersBySymbol.GetOrAdd(symbol.OriginalDefinition, FindLayer);
            if (layer > ownLayer)
                context.ReportDiagnostic(Diagnostic.Create(HigherLayerUsed, name.GetLocation(), layers[ownLayer], symbol.Name, layers[layer]));
        }

        /// <summary>
        /// Returns the index of a symbol's layer; −1 if it isn't in any layer. A partial type belongs to the lowest layer of its files, and each
        /// member to the layer of its own file.
        /// </summary>
        private int FindLayer(ISymbol symbol)
            => symbol.DeclaringSyntaxReferences.Select(part => GetRelativePath(part.SyntaxTree)).OfType<string>().Select(GetLayer).DefaultIfEmpty(-1).Min();

        private string? GetRelativePath(SyntaxTree tree)
        {
            var path = tree.FilePath.Replace('\\', '/');
            return path.StartsWith(projectFolder, StringComparison.Ordinal) ? path.Substring(projectFolder.Length) : null;
        }

        private int GetLayer(string path) => Array.IndexOf(layers, path.Split('/')[0]);
    }
}
