/*
 * Reports code that uses forbidden types or clock properties, or that lets floating-point values
 * flow into other values. Initialize registers three independent callbacks: CheckApi resolves each
 * simple name to its symbol, while CheckConversion and CheckComparison look at the operations that
 * the compiler has bound. Floating-point arithmetic alone isn't reported, only the points where
 * its result becomes another value type or a bool. The callbacks can run in parallel, so they are
 * static and use only immutable fields.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Tovari.Rules;

/// <summary>Forbids code that could make a battle differ between machines. ".editorconfig" lists the folders to which this applies.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DeterminismRule : DiagnosticAnalyzer
{
    /// <summary>
    /// Off by default, so it reports nothing until a configuration sets its severity. CheckApi
    /// fills the placeholder with a name such as "Random" or "DateTime.Now".
    /// </summary>
    private static readonly DiagnosticDescriptor ForbiddenApi = new(
        "TVR001", "The simulation must not use the engine, the clock or random numbers of the system", "{0} isn't allowed here, because battles must have the same result on every machine. Use TimeService for the time, RandomUtils for random numbers, and events to notify the views.",
        "Simulation", DiagnosticSeverity.Error, isEnabledByDefault: false);

    private static readonly DiagnosticDescriptor FloatInfluence = new(
        "TVR002", "Floating-point values must not influence the simulation", "This floating-point value influences the simulation, which must have the same result on every machine. Calculate with integers or FixedPoint.",
        "Simulation", DiagnosticSeverity.Error, isEnabledByDefault: false);

    /// <summary>
    /// The entries must have the form that CheckApi builds, which is the type's simple name, a dot
    /// and the property, without the namespace.
    /// </summary>
    private static readonly ImmutableHashSet<string> ClockMembers =
        ImmutableHashSet.Create("DateTime.Now", "DateTime.UtcNow", "DateTime.Today", "DateTimeOffset.Now", "DateTimeOffset.UtcNow", "Environment.TickCount", "Environment.TickCount64");

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(ForbiddenApi, FloatInfluence);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        // Both kinds are needed, because a name with type arguments is a GenericName. In
        // "DateTime.Now", the two names are checked separately, and the error is placed at "Now".
        context.RegisterSyntaxNodeAction(CheckApi, SyntaxKind.IdentifierName, SyntaxKind.GenericName);
        context.RegisterOperationAction(CheckConversion, OperationKind.Conversion);
        context.RegisterOperationAction(CheckComparison, OperationKind.Binary);
    }

    private static void CheckApi(SyntaxNodeAnalysisContext context)
    {
        // Using directives are allowed, because only the use of a type matters.
        if (context.Node.FirstAncestorOrSelf<UsingDirectiveSyntax>() != null)
            return;
        // The symbol is null if the name can't be resolved, and then nothing is reported.
        var symbol = context.SemanticModel.GetSymbolInfo(context.Node, context.CancellationToken).Symbol;
        var name = symbol switch
        {
            INamedTypeSymbol type when IsForbidden(type) => type.Name,
            IPropertySymbol property when ClockMembers.Contains($"{property.ContainingType.Name}.{property.Name}") => $"{property.ContainingType.Name}.{property.Name}",
            _ => null,
        };
        if (name != null)
            context.ReportDiagnostic(Diagnostic.Create(ForbiddenApi, context.Node.GetLocation(), name));
    }

    /// <summary>
    /// Only single types of the System namespaces are forbidden, but the engine's namespace is
    /// forbidden with everything below it. The dot in the prefix keeps a namespace such as
    /// "Tovari.EngineTools" allowed.
    /// </summary>
    private static bool IsForbidden(INamedTypeSymbol type) => type.ContainingNamespace?.ToDisplayString() switch
    {
        "System" => type.Name == "Random",
        "System.Diagnostics" => type.Name == "Stopwatch",
        { } space => space == "Tovari.Engine" || space.StartsWith("Tovari.Engine.", StringComparison.Ordinal),
        _ => false,
    };

    /// <summary>
    /// Reports conversions from floating-point types to other value types, such as int. Constants are allowed, because they are the same on every
    /// machine.
    /// </summary>
    private static void CheckConversion(OperationAnalysisContext context)
    {
        var conversion = (IConversionOperation)context.Operation;
        // With a float x, "(int)x" is reported. "(int)2.5f" is a constant, "(double)x" stays
        // floating-point, and boxing x to object doesn't give a value type, so these pass.
        if (IsFloat(conversion.Operand.Type) && !conversion.Operand.ConstantValue.HasValue && !IsFloat(conversion.Type) && conversion.Type?.IsValueType == true)
            context.ReportDiagnostic(Diagnostic.Create(FloatInfluence, conversion.Syntax.GetLocation()));
    }

    private static void CheckComparison(OperationAnalysisContext context)
    {
        var comparison = (IBinaryOperation)context.Operation;
        // The compiler converts both operands to the same type, so checking one of them is enough.
        if (comparison.Type?.SpecialType == SpecialType.System_Boolean && IsFloat(comparison.LeftOperand.Type))
            context.ReportDiagnostic(Diagnostic.Create(FloatInfluence, comparison.Syntax.GetLocation()));
    }

    /// <summary>
    /// Includes decimal. An expression without a type gives false.
    /// </summary>
    private static bool IsFloat(ITypeSymbol? type) =>
        type?.SpecialType is SpecialType.System_Single or SpecialType.System_Double or SpecialType.System_Decimal;
}
