using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Tovari.Rules;

/// <summary>
/// Requires file-scoped namespaces in every build. The SDK has this rule, too, but only together with all its other style rules, which slow down the
/// build.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class NamespaceRule : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor BlockScopedNamespace = new(
        "TVR003", "Namespaces must be file-scoped", "Write \"namespace {0};\" without braces, so that it applies to the whole file", "Style", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(BlockScopedNamespace);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSyntaxNodeAction(ReportBlockScopedNamespace, SyntaxKind.NamespaceDeclaration);
    }

    private static void ReportBlockScopedNamespace(SyntaxNodeAnalysisContext context)
    {
        var name = ((NamespaceDeclarationSyntax)context.Node).Name;
        context.ReportDiagnostic(Diagnostic.Create(BlockScopedNamespace, name.GetLocation(), name));
    }
}
