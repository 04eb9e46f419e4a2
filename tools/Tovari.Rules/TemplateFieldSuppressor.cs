/*
 * Goes through the reported compiler warnings, finds the field declaration around each one and
 * suppresses the warning if the declaration carries the attribute.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Tovari.Rules;

/// <summary>Suppresses warnings about unassigned fields with the attribute TemplateField, because templates set them.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class TemplateFieldSuppressor : DiagnosticSuppressor
{
    /// <summary>
    /// The lookup in ReportSuppressions relies on one entry per warning ID, and First throws if an
    /// ID is missing.
    /// </summary>
    private static readonly ImmutableArray<SuppressionDescriptor> UnassignedFieldSuppressions = ImmutableArray.Create(
        new SuppressionDescriptor("TVR101", "CS0649", "Templates set this field"),
        new SuppressionDescriptor("TVR102", "CS8618", "Templates set this field"));

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions => UnassignedFieldSuppressions;

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (var diagnostic in context.ReportedDiagnostics)
        {
            // Attributes sit on the whole declaration, so the search climbs from the reported
            // node. A warning located outside of a field declaration gives null and stays.
            var field = diagnostic.Location.SourceTree?.GetRoot(context.CancellationToken).FindNode(diagnostic.Location.SourceSpan).FirstAncestorOrSelf<FieldDeclarationSyntax>();
            // Compares the name as written, without resolving the symbol.
            if (field?.AttributeLists.SelectMany(static list => list.Attributes).Any(static attribute => attribute.Name.ToString() == "TemplateField") == true)
                context.ReportSuppression(Suppression.Create(UnassignedFieldSuppressions.First(unset => unset.SuppressedDiagnosticId == diagnostic.Id), diagnostic));
        }
    }
}
