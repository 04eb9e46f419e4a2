/*
 * Walks syntax trees and symbols to list the strings an expression can produce.
 * EvaluateForAllCallers lets FindFrames build chains of calls, innermost first, and runs Evaluate
 * once per chain. Evaluate picks a rule by the kind of syntax and hands calls, names and joined
 * parts to the other methods, which come back to it for the expressions they find. The frame
 * passed along says which call supplies the parameters of the current expression. An empty result
 * means that there is no value at all, while "*" is a value that isn't known.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tovari.Rules;

/// <summary>Finds the possible values of a text without running the code. An asterisk stands for unknown parts.</summary>
internal sealed class StringEvaluator(SourceIndex code)
{
    /// <summary>
    /// Limits both directions: FindFrames stops looking for callers at this depth, and Evaluate
    /// gives up on a frame deeper than this, which ends the evaluation of methods that call
    /// themselves.
    /// </summary>
    private const int MaxCallDepth = 5;

    /// <summary>Largest number of values of a concatenated text. Parts that would lead to more values count as unknown.</summary>
    private const int MaxTexts = 100;

    /// <summary>
    /// Counts as one value, so the known text around it survives: "a" + unknown + "b" gives "a*b".
    /// </summary>
    private static readonly string[] UnknownText = ["*"];

    /// <summary>
    /// Returns the possible values of a text. If the text contains parameters, Place is the outermost call that passes the value, otherwise
    /// <paramref name="place"/>.
    /// </summary>
    public IEnumerable<(string Text, SyntaxNode Place)> EvaluateForAllCallers(ExpressionSyntax text, SyntaxNode place)
    {
        foreach (var frame in FindFrames([text], 0))
        {
            // Frames link from the inner call to the outer one, so the last link is the place
            // where the chain of passed values starts. A null frame has no call, and the place
            // given by the caller is used.
            var outermost = frame;
            while (outermost?.Outer != null)
                outermost = outermost.Outer;
            foreach (var value in Evaluate(text, frame).Distinct())
                yield return (value, outermost?.Call ?? place);
        }
    }

    /// <param name="frame">The call that passes the values of the parameters; null if they are unknown.</param>
    public IEnumerable<string> Evaluate(ExpressionSyntax text, CallFrame? frame)
    {
        // Comes before the depth check, so a literal keeps its exact text at any depth. Null adds
        // no value, which makes null ?? "a" give just "a"; other literals, such as numbers, give
        // their text.
        if (text is LiteralExpressionSyntax literal)
            return literal.Token.Value is string word ? [word] : literal.IsKind(SyntaxKind.NullLiteralExpression) ? [] : [literal.Token.ValueText];
        if (frame?.Depth > MaxCallDepth)
            return UnknownText;
        // Branches aren't decided, so the values of both sides or of all arms are joined. A throw
        // expression adds nothing because it never produces a text. An interpolation with a format
        // clause is unknown, since the format can change the text.
        return text switch
        {
            ParenthesizedExpressionSyntax it => Evaluate(it.Expression, frame),
            PostfixUnaryExpressionSyntax it when it.IsKind(SyntaxKind.SuppressNullableWarningExpression) => Evaluate(it.Operand, frame),
            ConditionalExpressionSyntax it => Evaluate(it.WhenTrue, frame).Concat(Evaluate(it.WhenFalse, frame)),
            SwitchExpressionSyntax it => it.Arms.SelectMany(arm => Evaluate(arm.Expression, frame)),
            ThrowExpressionSyntax => [],
            BinaryExpressionSyntax it when it.IsKind(SyntaxKind.AddExpression) => Concatenate([Evaluate(it.Left, frame), Evaluate(it.Right, frame)]),
            BinaryExpressionSyntax it when it.IsKind(SyntaxKind.CoalesceExpression) => Evaluate(it.Left, frame).Concat(Evaluate(it.Right, frame)),
            InterpolatedStringExpressionSyntax it => Concatenate(it.Contents.Select(part => part switch
            {
                InterpolatedStringTextSyntax plain => [plain.TextToken.ValueText],
                InterpolationSyntax { FormatClause: null } interpolation => Evaluate(interpolation.Expression, frame),
                _ => UnknownText,
            })),
            InvocationExpressionSyntax { Expression: MemberAccessExpressionSyntax { Name.Identifier.Text: "ToString", Expression: var it }, ArgumentList.Arguments.Count: 0 } => Evaluate(it, frame),
            InvocationExpressionSyntax it => EvaluateCall(it, frame),
            IdentifierNameSyntax or MemberAccessExpressionSyntax => EvaluateSymbol(text, frame),
            _ => UnknownText,
        };
    }

    /// <summary>
    /// Returns one frame for each chain of calls that passes values to the parameters in the texts. Returns a single null if the texts contain no
    /// parameters.
    /// </summary>
    private IEnumerable<CallFrame?> FindFrames(IEnumerable<SyntaxNode> texts, int depth)
    {
        // Parameters of lambdas are left out, so they don't start a search for callers and later
        // evaluate to "*".
        var parameters = texts.SelectMany(static text => text.DescendantNodesAndSelf()).OfType<IdentifierNameSyntax>().Select(code.GetSymbol).OfType<IParameterSymbol>()
            .Where(static it => it.ContainingSymbol is IMethodSymbol { MethodKind: not MethodKind.AnonymousFunction }).ToArray();
        // A single null, not an empty list, ends the chain: the SelectMany below would otherwise
        // drop the call that led here. A method for which no calls are found does give no frames,
        // and so no values.
        if (depth >= MaxCallDepth || parameters.Length == 0)
            return [null];
        var method = (IMethodSymbol)parameters[0].ContainingSymbol;
        // The arguments of each call become the texts of the next search. Example: with A(x) using
        // "a" + x, B(y) calling A(y), and a call B("1"), the frame for A(y) gets the frame for
        // B("1") as Outer. The text evaluates to "a1" and the place is B("1").
        return code.FindCalls(method).SelectMany(call => FindFrames(parameters.Select(it => Arguments.Find(call.Node, call.Target, it)).OfType<SyntaxNode>(), depth + 1)
            .Select(outer => new CallFrame(call.Target, call.Node, outer)));
    }

    /// <summary>
    /// Only a method with source and an expression body is followed; a block body gives "*". An
    /// extension method called on its receiver is traced back to its static declaration through
    /// ReducedFrom.
    /// </summary>
    private IEnumerable<string> EvaluateCall(InvocationExpressionSyntax call, CallFrame? frame)
    {
        if (code.GetSymbol(call) is not IMethodSymbol method || (method.ReducedFrom ?? method).DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is not { } declaration)
            return UnknownText;
        var body = declaration switch
        {
            MethodDeclarationSyntax it => it.ExpressionBody?.Expression,
            LocalFunctionStatementSyntax it => it.ExpressionBody?.Expression,
            _ => null,
        };
        // The current frame becomes Outer, because the arguments of this call are written in terms
        // of the caller's parameters.
        return body == null ? UnknownText : Evaluate(body, new CallFrame(method, call, frame));
    }

    /// <summary>
    /// The order of the cases matters for properties: abstract ones must be caught before the
    /// general property case. An enum member gives its name, not its number.
    /// </summary>
    private IEnumerable<string> EvaluateSymbol(ExpressionSyntax text, CallFrame? frame)
    {
        var symbol = code.GetSymbol(text);
        switch (symbol)
        {
            case IFieldSymbol { ContainingType.TypeKind: TypeKind.Enum }:
                return [symbol.Name];
            case IFieldSymbol { ConstantValue: string constant }:
                return [constant];
            case IParameterSymbol parameter:
                return EvaluateParameter(parameter, frame);
            case ILocalSymbol local when local.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is { } declaration:
                // A variable declared in a for or using statement fails the Parent.Parent test and
                // is unknown. The enum loop is recognized by its written form, so it must start
                // with "Enum.GetValues".
                return declaration switch
                {
                    VariableDeclaratorSyntax { Initializer.Value: var value, Parent.Parent: LocalDeclarationStatementSyntax } when IsText(local.Type) => Evaluate(value, frame),
                    ForEachStatementSyntax each when IsText(local.Type) => EvaluateItems(each.Expression, frame),
                    ForEachStatementSyntax { Expression: var values } when local.Type.TypeKind == TypeKind.Enum && values.ToString().StartsWith("Enum.GetValues", StringComparison.Ordinal)
                        => local.Type.GetMembers().OfType<IFieldSymbol>().Select(static it => it.Name),
                    _ => UnknownText,
                };
            // A field initializer runs outside of any method call, so no frame is passed on.
            case IFieldSymbol { IsReadOnly: true } field when IsText(field.Type) && field.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is VariableDeclaratorSyntax { Initializer.Value: var value }:
                return Evaluate(value, null);
            // Looks up the properties by name and joins their values. One without an expression
            // body, like the abstract declaration itself, adds nothing instead of "*".
            case IPropertySymbol { IsAbstract: true } property:
                return code.FindProperties(property.Name).SelectMany(it => it.ExpressionBody == null ? [] : Evaluate(it.ExpressionBody.Expression, null));
            case IPropertySymbol property when property.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is PropertyDeclarationSyntax { ExpressionBody.Expression: var value } && IsText(property.Type):
                return Evaluate(value, null);
            default:
                return UnknownText;
        }
    }

    private IEnumerable<string> EvaluateParameter(IParameterSymbol parameter, CallFrame? frame)
    {
        // A local function can also use the parameters of the method around it.
        for (; frame != null; frame = frame.Outer)
        {
            // The call may target a reduced extension method or a constructed generic one, while
            // the parameter belongs to the definition. Both sides are brought to the definition
            // before they are compared.
            var method = frame.Method.ReducedFrom ?? frame.Method;
            if (!SymbolEqualityComparer.Default.Equals(method.OriginalDefinition, (parameter.ContainingSymbol as IMethodSymbol)?.OriginalDefinition))
                continue;
            // The argument is evaluated in the outer frame, where it was written. With the same
            // frame, a recursive call M(x) inside M(x) would find x again without end.
            if (Arguments.Find(frame.Call, frame.Method, parameter) is { } argument)
                return Evaluate(argument, frame.Outer);
            return parameter.HasExplicitDefaultValue && parameter.ExplicitDefaultValue is string word ? [word] : UnknownText;
        }
        return UnknownText;
    }

    /// <summary>
    /// Gives the values of the single elements of a list written out in code, following a readonly
    /// field to its initializer. A spread element counts as one unknown value.
    /// </summary>
    private IEnumerable<string> EvaluateItems(ExpressionSyntax list, CallFrame? frame) => list switch
    {
        CastExpressionSyntax it => EvaluateItems(it.Expression, frame),
        ParenthesizedExpressionSyntax it => EvaluateItems(it.Expression, frame),
        CollectionExpressionSyntax it => it.Elements.SelectMany(element => element is ExpressionElementSyntax one ? Evaluate(one.Expression, frame) : UnknownText),
        ImplicitArrayCreationExpressionSyntax it => it.Initializer.Expressions.SelectMany(one => Evaluate(one, frame)),
        ArrayCreationExpressionSyntax { Initializer: { } items } => items.Expressions.SelectMany(one => Evaluate(one, frame)),
        _ when code.GetSymbol(list) is IFieldSymbol { IsReadOnly: true } field && field.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is VariableDeclaratorSyntax { Initializer.Value: var items }
            => EvaluateItems(items, null),
        _ => UnknownText,
    };

    private static bool IsText(ITypeSymbol type) => type.SpecialType == SpecialType.System_String;

    private static IEnumerable<string> Concatenate(IEnumerable<IEnumerable<string>> parts)
    {
        // Starts with one empty text, because the first part needs something to be appended to; an
        // empty list would stay empty.
        var texts = new List<string> { "" };
        foreach (var part in parts)
        {
            // Duplicates are removed first so that they don't use up the limit. With 10 texts so
            // far, 10 endings give 100 and are kept; 11 would give 110, so the part becomes "*"
            // and 10 texts remain.
            var ends = part.Distinct().ToArray();
            if (texts.Count * ends.Length > MaxTexts)
                ends = UnknownText;
            texts = texts.SelectMany(_ => ends, static (start, end) => start + end).ToList();
        }
        return texts;
    }
}
