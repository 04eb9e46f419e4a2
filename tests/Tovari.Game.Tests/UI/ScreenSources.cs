/*
 * Parses C# files with Roslyn as plain syntax, without compiling them, and gathers facts about
 * each class. The constructor hands the class declarations to Read, which lets Evaluate turn
 * expressions into strings and files them in the dictionary "sources". GetNames later combines the
 * names found in a class with the templates that GetTemplates reaches through its relatives.
 * Classes are told apart by their simple names alone, so namespaces play no part.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tovari;

/// <summary>
/// What the game's sources say about screens: which objects their records are for, and which templates they load. A screen
/// sees the templates of its own classes, of those that they build on, and of their neighbours in the same file.
/// </summary>
internal sealed class ScreenSources
{
    private readonly Dictionary<string, Source> sources = [];

    public ScreenSources(string folder)
    {
        foreach (var file in Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories))
        {
            // Nested classes are included and become entries of their own.
            var classes = CSharpSyntaxTree.ParseText(File.ReadAllText(file)).GetRoot().DescendantNodes().OfType<ClassDeclarationSyntax>().ToArray();
            foreach (var declaration in classes)
                Read(declaration, classes.Select(GetName));
        }
    }

    /// <summary>Each object that a screen names, with the templates in which it may be. A name that ends in "*" goes on somehow.</summary>
    public IEnumerable<(string Screen, string Name, string[] Templates)> GetNames() =>
        from source in sources
        where source.Value.Names.Count > 0
        let templates = GetTemplates(source.Key)
        where templates.Length > 0
        from name in source.Value.Names
        select (source.Key, name, templates);

    private static string GetName(ClassDeclarationSyntax declaration) => declaration.Identifier.Text;

    /// <summary>
    /// Reduces an expression to the text that is known without running it; null means unknown, and
    /// Add drops it. "Row" + i gives "Row*", and so does "Row" + i + "b", since the star of the
    /// inner sum is trimmed before a new one is added. $"Item{n}" gives "Item*", but an
    /// interpolation that begins with a value gives null. A plain identifier is looked up among the
    /// fields of the owner only, so parameters and inherited constants stay unknown.
    /// </summary>
    private static string? Evaluate(ExpressionSyntax expression, ClassDeclarationSyntax owner) => expression switch
    {
        LiteralExpressionSyntax { Token.Value: string text } => text,
        BinaryExpressionSyntax sum when Evaluate(sum.Left, owner) is { Length: > 0 } start => start.TrimEnd('*') + "*",
        InterpolatedStringExpressionSyntax text when text.Contents.FirstOrDefault() is InterpolatedStringTextSyntax start =>
            start.TextToken.ValueText + "*",
        MemberAccessExpressionSyntax { Expression: IdentifierNameSyntax { Identifier.Text: nameof(GUITemplatePaths) } } path =>
            typeof(GUITemplatePaths).GetField(path.Name.Identifier.Text)?.GetValue(null) as string,
        IdentifierNameSyntax constant => owner.Members.OfType<FieldDeclarationSyntax>().SelectMany(field => field.Declaration.Variables)
            .Where(variable => variable.Identifier.Text == constant.Identifier.Text && variable.Initializer != null)
            .Select(variable => Evaluate(variable.Initializer!.Value, owner)).FirstOrDefault(),
        _ => null,
    };

    private void Read(ClassDeclarationSyntax declaration, IEnumerable<string> neighbours)
    {
        // Declarations with the same name share one entry, so the parts of a partial class are
        // merged.
        if (!sources.TryGetValue(GetName(declaration), out var source))
            sources.Add(GetName(declaration), source = new Source());
        source.Relatives.UnionWith(neighbours);
        // Type arguments count as well: a base like List<Row> adds both List and Row.
        source.Relatives.UnionWith((declaration.BaseList?.DescendantNodes() ?? []).OfType<SimpleNameSyntax>().Select(name => name.Identifier.Text));
        // Nested classes are returned as nodes but not entered, because they are read on their
        // own; otherwise their names would count for the outer class too.
        foreach (var node in declaration.DescendantNodes(node => node == declaration || node is not ClassDeclarationSyntax))
        {
            if (node is AssignmentExpressionSyntax { Left: IdentifierNameSyntax { Identifier.Text: "Name" } } name && IsRecord(name.Parent?.Parent))
                Add(source.Names, name.Right);
            else if (node is InvocationExpressionSyntax call && call.Expression.ToString().EndsWith("TemplatePathList.Add"))
                Add(source.Templates, call.ArgumentList.Arguments[0].Expression);
        }

        void Add(HashSet<string> to, ExpressionSyntax text)
        {
            if (Evaluate(text, declaration) is { } value)
                to.Add(value);
        }
    }

    /// <summary>A record for a view, also where only the place tells what it is.</summary>
    private static bool IsRecord(SyntaxNode? creation)
        => creation is ImplicitObjectCreationExpressionSyntax
            || creation is ObjectCreationExpressionSyntax { Type: var type } && type.ToString() is nameof(GUIViewInfo) or nameof(GUIControllerInfo);

    /// <summary>
    /// Walks the relatives breadth-first, so the bases of a base and their neighbours count too.
    /// Neighbours refer to each other, so the walk ends only because "seen" lets each name in once.
    /// Names without an entry, such as framework types, add nothing.
    /// </summary>
    private string[] GetTemplates(string screen)
    {
        var seen = new HashSet<string> { screen };
        var open = new Queue<string>(seen);
        while (open.TryDequeue(out var name))
        {
            foreach (var relative in sources.GetValueOrDefault(name)?.Relatives ?? [])
            {
                if (seen.Add(relative))
                    open.Enqueue(relative);
            }
        }
        return [.. seen.SelectMany(name => sources.GetValueOrDefault(name)?.Templates ?? []).Distinct()];
    }

    private class Source
    {
        public HashSet<string> Names { get; } = [];

        public HashSet<string> Templates { get; } = [];

        public HashSet<string> Relatives { get; } = [];
    }
}
