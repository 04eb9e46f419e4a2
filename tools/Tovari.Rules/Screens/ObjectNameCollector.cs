using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tovari.Rules;

/// <summary>
/// Finds the texts that the code uses as names of objects, even if they are passed through parameters and helper methods. Also finds the classes
/// whose templates can contain such an object, such as subclasses and subviews of the class that looks for it.
/// </summary>
internal sealed class ObjectNameCollector
{
    /// <summary>A placeholder in a path, such as "{0}".</summary>
    private static readonly Regex Placeholder = new(@"\{\d[^}]*\}");

    private readonly SourceIndex code;
    private readonly StringEvaluator evaluator;
    private readonly CancellationToken cancellation;

    public ObjectNameCollector(CSharpCompilation compilation, CancellationToken cancellation)
    {
        this.cancellation = cancellation;
        code = new SourceIndex(compilation);
        evaluator = new StringEvaluator(code);
    }

    /// <summary>
    /// Returns three kinds of lines. "name|file|line|column|class|own" is a name that the code looks for, with "own" if it searches below the class's
    /// own object. "class|classes in the same files|relatives|templates|subclasses" describes such a class or a related one. "name" alone is a name
    /// that the code itself gives to an object.
    /// </summary>
    public IEnumerable<string> CollectLines()
    {
        var owners = new HashSet<string>();
        foreach (var (text, call) in FindSearchedNames().ToArray())
        {
            cancellation.ThrowIfCancellationRequested();
            var isOwn = call is InvocationExpressionSyntax { Expression: SimpleNameSyntax or MemberAccessExpressionSyntax { Expression: ThisExpressionSyntax or IdentifierNameSyntax { Identifier.Text: "SceneObject" } } };
            foreach (var (name, place) in evaluator.EvaluateForAllCallers(text, call))
            {
                if (!IsName(name) || SourceIndex.FindContainingClass(place) is not { } owner)
                    continue;
                owners.Add(owner.Identifier.Text);
                var start = place.GetLocation().GetLineSpan();
                yield return string.Join("|", name, SourceIndex.GetRepositoryPath(start.Path), start.StartLinePosition.Line + 1, start.StartLinePosition.Character + 1, owner.Identifier.Text, isOwn ? "own" : "");
            }
        }
        foreach (var owner in code.FindAllRelatives(owners.Concat(owners.SelectMany(code.FindSubclasses)).ToArray()))
            yield return string.Join("|", owner.Key, string.Join(";", owner.Value.ClassesInSameFiles), string.Join(";", owner.Value.Relatives), string.Join(";", GetTemplatePaths(owner.Key)), string.Join(";", code.FindSubclasses(owner.Key).Distinct()));
        foreach (var name in FindAssignedNames().SelectMany(text => evaluator.EvaluateForAllCallers(text, text)).Select(static it => it.Text).Where(IsName))
            yield return name;
    }

    /// <summary>
    /// Returns whether the text can be the name of an object. Excludes empty and completely unknown texts, paths, and texts with a separator
    /// of <see cref="CollectLines"/>.
    /// </summary>
    private static bool IsName(string text) => text.Trim('*').Length > 0 && text.IndexOfAny(['/', '|', ';', '\n']) < 0;

    /// <summary>Returns the texts that are passed to parameters or assigned to properties with the attribute ObjectName.</summary>
    private IEnumerable<(ExpressionSyntax Text, SyntaxNode Place)> FindSearchedNames()
    {
        foreach (var call in code.MethodsTakingObjectName.SelectMany(code.FindCallsByName))
        {
            if (code.GetSymbol(call) is not IMethodSymbol target)
                continue;
            foreach (var parameter in (target.ReducedFrom ?? target).Parameters.Where(SourceIndex.IsMarkedAsObjectName))
            {
                if (Arguments.Find(call, target, parameter) is { } text)
                    yield return (text, call);
            }
        }
        foreach (var assignment in code.Assignments.Where(assignment => code.ObjectNameProperties.Contains(GetPropertyName(assignment))))
        {
            if (code.GetSymbol(assignment.Left) is IPropertySymbol symbol && SourceIndex.IsMarkedAsObjectName(symbol))
                yield return (assignment.Right, assignment);
        }
    }

    private IEnumerable<ExpressionSyntax> FindAssignedNames()
    {
        foreach (var assignment in code.Assignments.Where(static assignment => GetPropertyName(assignment) == "Name"))
        {
            if (code.GetSymbol(assignment.Left) is { ContainingType.Name: "SceneObject" or "EngineObject" or "Component" })
                yield return assignment.Right;
        }
        foreach (var creation in code.FindCallsByName("SceneObject").OfType<ObjectCreationExpressionSyntax>())
        {
            if (creation.ArgumentList?.Arguments.FirstOrDefault() is { } name)
                yield return name.Expression;
        }
    }

    private static string GetPropertyName(AssignmentExpressionSyntax assignment)
        => ((assignment.Left is MemberAccessExpressionSyntax access ? access.Name : assignment.Left) as IdentifierNameSyntax)?.Identifier.Text ?? "";

    /// <summary>Returns the texts in the class that can be paths of templates. Asterisks replace placeholders.</summary>
    private IEnumerable<string> GetTemplatePaths(string owner)
        => code.FindClasses(owner).SelectMany(static it => it.DescendantNodes()).OfType<ExpressionSyntax>()
            .Where(static text => text is LiteralExpressionSyntax or InterpolatedStringExpressionSyntax or BinaryExpressionSyntax
                or MemberAccessExpressionSyntax { Expression: IdentifierNameSyntax { Identifier.Text: "GUITemplatePaths" } })
            .SelectMany(text => evaluator.Evaluate(text, null)).Where(static path => path.IndexOf('/') > 0 && path.IndexOfAny(['|', ';', '\n']) < 0)
            .Select(static path => Placeholder.Replace(path, "*")).Distinct();
}
