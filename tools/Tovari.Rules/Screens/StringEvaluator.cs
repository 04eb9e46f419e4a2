using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tovari.Rules;

/// <summary>Finds the possible values of a text without running the code. An asterisk stands for parts that are only known at run time.</summary>
internal sealed class StringEvaluator(SourceIndex code)
{
    private const int MostCalls = 5;
    private const int MostTexts = 100;

    private static readonly string[] Anything = ["*"];

    /// <summary>
    /// Returns the possible values of a text. If it depends on parameters, these are the values that all callers pass. The place is the outermost
    /// call that determines the value.
    /// </summary>
    public IEnumerable<(string Text, SyntaxNode Place)> ReadEverywhere(ExpressionSyntax text, SyntaxNode place)
    {
        foreach (var frame in FindFrames([text], 0))
        {
            var outermost = frame;
            while (outermost?.Outer != null)
                outermost = outermost.Outer;
            foreach (var value in Read(text, frame).Distinct())
                yield return (value, outermost?.Call ?? place);
        }
    }

    public IEnumerable<string> Read(ExpressionSyntax text, CallFrame? frame)
    {
        if (text is LiteralExpressionSyntax literal)
            return literal.Token.Value is string word ? [word] : literal.IsKind(SyntaxKind.NullLiteralExpression) ? [] : [literal.Token.ValueText];
        if (frame?.Depth > MostCalls)
            return Anything;
        return text switch
        {
            ParenthesizedExpressionSyntax it => Read(it.Expression, frame),
            PostfixUnaryExpressionSyntax it when it.IsKind(SyntaxKind.SuppressNullableWarningExpression) => Read(it.Operand, frame),
            ConditionalExpressionSyntax it => Read(it.WhenTrue, frame).Concat(Read(it.WhenFalse, frame)),
            SwitchExpressionSyntax it => it.Arms.SelectMany(arm => Read(arm.Expression, frame)),
            ThrowExpressionSyntax => [],
            BinaryExpressionSyntax it when it.IsKind(SyntaxKind.AddExpression) => Join([Read(it.Left, frame), Read(it.Right, frame)]),
            BinaryExpressionSyntax it when it.IsKind(SyntaxKind.CoalesceExpression) => Read(it.Left, frame).Concat(Read(it.Right, frame)),
            InterpolatedStringExpressionSyntax it => Join(it.Contents.Select(part => part switch
            {
                InterpolatedStringTextSyntax plain => [plain.TextToken.ValueText],
                InterpolationSyntax { FormatClause: null } hole => Read(hole.Expression, frame),
                _ => Anything,
            })),
            InvocationExpressionSyntax { Expression: MemberAccessExpressionSyntax { Name.Identifier.Text: "ToString", Expression: var it }, ArgumentList.Arguments.Count: 0 } => Read(it, frame),
            InvocationExpressionSyntax it => ReadCall(it, frame),
            IdentifierNameSyntax or MemberAccessExpressionSyntax => ReadSymbol(text, frame),
            _ => Anything,
        };
    }

    /// <summary>
    /// Returns one frame for each chain of calls that passes values to the parameters in the texts; a single null if the texts contain no parameters.
    /// </summary>
    private IEnumerable<CallFrame?> FindFrames(IEnumerable<SyntaxNode> texts, int depth)
    {
        var parameters = texts.SelectMany(static text => text.DescendantNodesAndSelf()).OfType<IdentifierNameSyntax>().Select(code.GetSymbol).OfType<IParameterSymbol>()
            .Where(static it => it.ContainingSymbol is IMethodSymbol { MethodKind: not MethodKind.AnonymousFunction }).ToArray();
        if (depth >= MostCalls || parameters.Length == 0)
            return [null];
        var method = (IMethodSymbol)parameters[0].ContainingSymbol;
        return code.CallsOf(method).SelectMany(call => FindFrames(parameters.Select(it => Arguments.Find(call.Node, call.Target, it)).OfType<SyntaxNode>(), depth + 1)
            .Select(outer => new CallFrame(call.Target, call.Node, outer)));
    }

    private IEnumerable<string> ReadCall(InvocationExpressionSyntax call, CallFrame? frame)
    {
        if (code.GetSymbol(call) is not IMethodSymbol method || (method.ReducedFrom ?? method).DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is not { } declaration)
            return Anything;
        var body = declaration switch
        {
            MethodDeclarationSyntax it => it.ExpressionBody?.Expression,
            LocalFunctionStatementSyntax it => it.ExpressionBody?.Expression,
            _ => null,
        };
        return body == null ? Anything : Read(body, new CallFrame(method, call, frame));
    }

    private IEnumerable<string> ReadSymbol(ExpressionSyntax text, CallFrame? frame)
    {
        var symbol = code.GetSymbol(text);
        switch (symbol)
        {
            case IFieldSymbol { ContainingType.TypeKind: TypeKind.Enum }:
                return [symbol.Name];
            case IFieldSymbol { ConstantValue: string constant }:
                return [constant];
            case IParameterSymbol parameter:
                return ReadParameter(parameter, frame);
            case ILocalSymbol local when local.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is { } declaration:
                return declaration switch
                {
                    VariableDeclaratorSyntax { Initializer.Value: var value, Parent.Parent: LocalDeclarationStatementSyntax } when IsText(local.Type) => Read(value, frame),
                    ForEachStatementSyntax each when IsText(local.Type) => ReadItems(each.Expression, frame),
                    ForEachStatementSyntax { Expression: var values } when local.Type.TypeKind == TypeKind.Enum && values.ToString().StartsWith("Enum.GetValues", StringComparison.Ordinal)
                        => local.Type.GetMembers().OfType<IFieldSymbol>().Select(static it => it.Name),
                    _ => Anything,
                };
            case IFieldSymbol { IsReadOnly: true } field when IsText(field.Type) && field.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is VariableDeclaratorSyntax { Initializer.Value: var value }:
                return Read(value, null);
            case IPropertySymbol { IsAbstract: true } property:
                return code.PropertiesNamed(property.Name).SelectMany(it => it.ExpressionBody == null ? [] : Read(it.ExpressionBody.Expression, null));
            case IPropertySymbol property when property.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is PropertyDeclarationSyntax { ExpressionBody.Expression: var value } && IsText(property.Type):
                return Read(value, null);
            default:
                return Anything;
        }
    }

    private IEnumerable<string> ReadParameter(IParameterSymbol parameter, CallFrame? frame)
    {
        // Local functions and lambdas also see the parameters of the method around them.
        for (; frame != null; frame = frame.Outer)
        {
            var method = frame.Method.ReducedFrom ?? frame.Method;
            if (!SymbolEqualityComparer.Default.Equals(method.OriginalDefinition, (parameter.ContainingSymbol as IMethodSymbol)?.OriginalDefinition))
                continue;
            if (Arguments.Find(frame.Call, frame.Method, parameter) is { } given)
                return Read(given, frame.Outer);
            return parameter.HasExplicitDefaultValue && parameter.ExplicitDefaultValue is string word ? [word] : Anything;
        }
        return Anything;
    }

    private IEnumerable<string> ReadItems(ExpressionSyntax list, CallFrame? frame) => list switch
    {
        CastExpressionSyntax it => ReadItems(it.Expression, frame),
        ParenthesizedExpressionSyntax it => ReadItems(it.Expression, frame),
        CollectionExpressionSyntax it => it.Elements.SelectMany(element => element is ExpressionElementSyntax one ? Read(one.Expression, frame) : Anything),
        ImplicitArrayCreationExpressionSyntax it => it.Initializer.Expressions.SelectMany(one => Read(one, frame)),
        ArrayCreationExpressionSyntax { Initializer: { } items } => items.Expressions.SelectMany(one => Read(one, frame)),
        _ when code.GetSymbol(list) is IFieldSymbol { IsReadOnly: true } field && field.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is VariableDeclaratorSyntax { Initializer.Value: var items }
            => ReadItems(items, null),
        _ => Anything,
    };

    private static bool IsText(ITypeSymbol type) => type.SpecialType == SpecialType.System_String;

    private static IEnumerable<string> Join(IEnumerable<IEnumerable<string>> parts)
    {
        var texts = new List<string> { "" };
        foreach (var part in parts)
        {
            var ends = part.Distinct().ToArray();
            if (texts.Count * ends.Length > MostTexts)
                ends = Anything;
            texts = texts.SelectMany(_ => ends, static (start, end) => start + end).ToList();
        }
        return texts;
    }
}
