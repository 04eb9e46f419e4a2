using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tovari.Rules;

/// <summary>A call of a method or constructor that <see cref="StringEvaluator"/> follows to find the possible values of a string.</summary>
internal sealed class CallFrame(IMethodSymbol method, SyntaxNode call, CallFrame? outer)
{
    public IMethodSymbol Method { get; } = method;

    public SyntaxNode Call { get; } = call;

    /// <summary>The call of the method that contains this call; null if the evaluator doesn't follow it.</summary>
    public CallFrame? Outer { get; } = outer;

    public int Depth { get; } = (outer?.Depth ?? 0) + 1;
}

internal static class Arguments
{
    /// <summary>Returns the argument for a parameter; null if the argument list doesn't contain it.</summary>
    /// <param name="target">The called method; without its first parameter if it is called as an extension method.</param>
    public static ExpressionSyntax? Find(SyntaxNode call, IMethodSymbol target, IParameterSymbol parameter)
    {
        var list = call switch
        {
            InvocationExpressionSyntax it => it.ArgumentList,
            BaseObjectCreationExpressionSyntax it => it.ArgumentList,
            ConstructorInitializerSyntax it => it.ArgumentList,
            PrimaryConstructorBaseTypeSyntax it => it.ArgumentList,
            _ => null,
        };
        if (list == null)
            return null;
        if (list.Arguments.FirstOrDefault(argument => argument.NameColon?.Name.Identifier.Text == parameter.Name) is { } named)
            return named.Expression;
        var index = parameter.Ordinal - ((target.ReducedFrom ?? target).Parameters.Length - target.Parameters.Length);
        return index >= 0 && index < list.Arguments.Count && list.Arguments[index].NameColon == null ? list.Arguments[index].Expression : null;
    }
}
