/*
 * Answers questions about calls, classes and properties for ObjectNameCollector and
 * StringEvaluator. The constructor walks all syntax trees once and groups their nodes by simple
 * name, mostly without resolving symbols. Later queries take the few candidates with a matching
 * name and, where it matters, confirm them through semantic models. Classes are identified by
 * simple name alone, so partial declarations and classes of the same name in different namespaces
 * are treated as one. The caches are filled during queries without locks, so an instance must stay
 * on one thread.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tovari.Rules;

/// <summary>An index of the game's code by name. Symbols are only resolved when they are needed, to keep compilation fast.</summary>
internal sealed class SourceIndex
{
    /// <summary>
    /// HasObjectNameAttribute compares this with the attribute as written in the source,
    /// IsMarkedAsObjectName with the name of its class, which ends in "Attribute".
    /// </summary>
    private const string AttributeName = "ObjectName";

    private readonly CSharpCompilation compilation;
    /// <summary>
    /// Keeps one model for each tree, because a new model would have to repeat the binding work.
    /// </summary>
    private readonly Dictionary<SyntaxTree, SemanticModel> semanticModels = new();
    /// <summary>
    /// The keys are original definitions. Each entry has the call and the method as bound there,
    /// which can be a constructed generic method or the reduced form of an extension method.
    /// </summary>
    private readonly Dictionary<IMethodSymbol, List<(SyntaxNode, IMethodSymbol)>> callsByMethod = new(SymbolEqualityComparer.Default);

    /// <summary>
    /// Method calls by the name of the method, and constructor calls (except <c>new()</c> and <c>new Outer.Inner()</c>) by the name of the class.
    /// </summary>
    private readonly ILookup<string, SyntaxNode> callsByName;

    private readonly ILookup<string, ClassDeclarationSyntax> classes;
    /// <summary>
    /// Leads from a parent's name to its direct heirs. Parents include interfaces, so
    /// FindSubclasses can return a class twice if it is reachable by two paths.
    /// </summary>
    private readonly ILookup<string, string> subclasses;
    private readonly ILookup<string, PropertyDeclarationSyntax> properties;

    public SourceIndex(CSharpCompilation compilation)
    {
        this.compilation = compilation;
        // Stored as an array, because the lookups below go through the nodes several times.
        var nodes = compilation.SyntaxTrees.SelectMany(static tree => tree.GetRoot().DescendantNodes()).ToArray();
        callsByName = nodes.Where(static node => GetName(node) != null).ToLookup(static node => GetName(node)!);
        classes = nodes.OfType<ClassDeclarationSyntax>().ToLookup(static it => it.Identifier.Text);
        properties = nodes.OfType<PropertyDeclarationSyntax>().ToLookup(static it => it.Identifier.Text);
        // Parents written with a qualified name are left out. So is a parent with the heir's own
        // name, as in "class Row : Row<int>", because FindSubclasses would call itself without
        // end. Distinct merges partial declarations that repeat the base class.
        subclasses = classes.SelectMany(static it => it).Where(static it => it.BaseList != null)
            .SelectMany(static it => it.BaseList!.Types, static (it, parent) => (Heir: it.Identifier.Text, Parent: (parent.Type as SimpleNameSyntax)?.Identifier.Text))
            .Where(static it => it.Parent != null && it.Parent != it.Heir).Distinct().ToLookup(static it => it.Parent!, static it => it.Heir);
        Assignments = nodes.OfType<AssignmentExpressionSyntax>().ToArray();
        // These are only names, which serve as a quick filter. Users must confirm a match through
        // its symbol, since an unmarked property can have the same name.
        ObjectNameProperties = new HashSet<string>(nodes.OfType<PropertyDeclarationSyntax>().Where(static it => HasObjectNameAttribute(it.AttributeLists)).Select(static it => it.Identifier.Text));
        // The parent of a parameter is its list, and the parent of that is the declaration. OfType
        // keeps methods and drops others, such as constructors.
        MethodsTakingObjectName = new HashSet<string>(nodes.OfType<ParameterSyntax>().Where(static it => HasObjectNameAttribute(it.AttributeLists)).Select(static it => it.Parent!.Parent)
            .OfType<MethodDeclarationSyntax>().Select(static it => it.Identifier.Text));
        // The methods of SceneObject are read from symbols, which also works if the class comes
        // from a referenced assembly and has no syntax tree here.
        var objects = compilation.GetTypeByMetadataName("Tovari.Engine.SceneObject");
        MethodsTakingObjectName.UnionWith((objects?.GetMembers() ?? default).OfType<IMethodSymbol>().Where(static it => it.Parameters.Any(IsMarkedAsObjectName)).Select(static it => it.Name));
    }

    public IReadOnlyList<AssignmentExpressionSyntax> Assignments { get; }

    public HashSet<string> ObjectNameProperties { get; }

    public HashSet<string> MethodsTakingObjectName { get; }

    public static bool IsMarkedAsObjectName(ISymbol it) => it.GetAttributes().Any(static attribute => attribute.AttributeClass?.Name == AttributeName + "Attribute");

    public static ClassDeclarationSyntax? FindContainingClass(SyntaxNode node) => node.FirstAncestorOrSelf<ClassDeclarationSyntax>();

    /// <summary>Returns the path within the repository, which is the same on every machine.</summary>
    public static string GetRepositoryPath(string path)
    {
        path = path.Replace('\\', '/');
        // "/work/src/Game/Row.cs" gives "src/Game/Row.cs". Without "/src/", the index is −1, so
        // the substring starts at 0 and the whole path is returned.
        return path.Substring(path.LastIndexOf("/src/", StringComparison.Ordinal) + 1);
    }

    /// <summary>
    /// Returns candidates by name only; they can belong to unrelated methods or classes. Unknown
    /// names give an empty sequence.
    /// </summary>
    public IEnumerable<SyntaxNode> FindCallsByName(string methodOrClass) => callsByName[methodOrClass];

    public IReadOnlyList<(SyntaxNode Node, IMethodSymbol Target)> FindCalls(IMethodSymbol method)
    {
        // Calls with different type arguments share one entry this way.
        method = method.OriginalDefinition;
        if (!callsByMethod.TryGetValue(method, out var found))
        {
            // The list is stored even if it stays empty, so that a method without calls isn't
            // searched for again.
            callsByMethod.Add(method, found = new());
            // Constructors are called ".ctor" in symbols, but GetName lists their calls under the
            // name of the class.
            foreach (var call in callsByName[method.MethodKind == MethodKind.Constructor ? method.ContainingType.Name : method.Name])
            {
                // Extension methods are compared in their unreduced form. The target is kept as it
                // was bound, because Arguments.Find needs to know whether the first parameter is
                // missing from the argument list.
                if (GetSymbol(call) is IMethodSymbol target && SymbolEqualityComparer.Default.Equals((target.ReducedFrom ?? target).OriginalDefinition, method))
                    found.Add((call, target));
            }
        }
        return found;
    }

    public IEnumerable<ClassDeclarationSyntax> FindClasses(string name) => classes[name];

    public IEnumerable<PropertyDeclarationSyntax> FindProperties(string name) => properties[name];

    /// <summary>Returns all direct and indirect subclasses.</summary>
    public IEnumerable<string> FindSubclasses(string name)
        => subclasses[name].SelectMany(subclass => FindSubclasses(subclass).Prepend(subclass));

    public SemanticModel GetSemanticModel(SyntaxNode node)
    {
        if (!semanticModels.TryGetValue(node.SyntaxTree, out var model))
            semanticModels.Add(node.SyntaxTree, model = compilation.GetSemanticModel(node.SyntaxTree));
        return model;
    }

    /// <summary>
    /// Null if the node can't be resolved to a single symbol.
    /// </summary>
    public ISymbol? GetSymbol(SyntaxNode node) => GetSemanticModel(node).GetSymbolInfo(node).Symbol;

    /// <summary>
    /// Returns the results of <see cref="FindRelatives"/> and <see cref="FindClassesInSameFiles"/> for each class, and for all classes in these
    /// results.
    /// </summary>
    public Dictionary<string, (string[] ClassesInSameFiles, string[] Relatives)> FindAllRelatives(IEnumerable<string> owners)
    {
        var found = new Dictionary<string, (string[] ClassesInSameFiles, string[] Relatives)>();
        var remaining = new Queue<string>(owners);
        while (remaining.Count > 0)
        {
            var name = remaining.Dequeue();
            // Classes can refer to each other, such as a subview and its creator, so this check is
            // what ends the loop. At the end, each name in a result is also a key of the
            // dictionary.
            if (found.ContainsKey(name))
                continue;
            var related = (ClassesInSameFiles: SortWithout(FindClassesInSameFiles(name), name), Relatives: SortWithout(FindRelatives(name), name));
            found.Add(name, related);
            foreach (var relative in related.ClassesInSameFiles.Concat(related.Relatives))
                remaining.Enqueue(relative);
        }
        return found;
    }

    /// <summary>
    /// The ordinal order keeps the generated lines the same from build to build.
    /// </summary>
    private static string[] SortWithout(IEnumerable<string> names, string excludedName) => names.Where(name => name != excludedName).Distinct().OrderBy(static it => it, StringComparer.Ordinal).ToArray();

    /// <summary>Returns the classes in the same files, such as the action of a view or the rows of a list.</summary>
    private IEnumerable<string> FindClassesInSameFiles(string name)
        => classes[name].SelectMany(static it => it.SyntaxTree.GetRoot().DescendantNodes()).OfType<ClassDeclarationSyntax>().Select(static it => it.Identifier.Text);

    /// <summary>
    /// Returns the classes whose templates this class also uses, such as its base class, the view of an action, and the subviews that it creates.
    /// </summary>
    private IEnumerable<string> FindRelatives(string name)
    {
        foreach (var it in classes[name])
        {
            // Subviews, such as lists, have their own templates.
            foreach (var part in it.DescendantNodes().OfType<ObjectCreationExpressionSyntax>().Select(GetName).Where(IsSubview))
                yield return part!;
            // All names in the base list count, including type arguments: "MenuAction :
            // ViewAction<MenuView>" gives both "ViewAction" and "MenuView" if the code declares
            // them.
            foreach (var parent in (it.BaseList?.DescendantNodes() ?? Array.Empty<SyntaxNode>()).OfType<SimpleNameSyntax>())
            {
                if (classes.Contains(parent.Identifier.Text))
                    yield return parent.Identifier.Text;
            }
        }
        // Subviews also use the templates of the classes that create them.
        if (IsSubview(name))
        {
            // Constructor initializers are in this lookup as well, so a subclass that calls the
            // subview's constructor through "base" counts as a creator.
            foreach (var creator in callsByName[name].Select(FindContainingClass).OfType<ClassDeclarationSyntax>())
                yield return creator.Identifier.Text;
        }
    }

    private static bool IsSubview(string? name) => name?.EndsWith("Subview", StringComparison.OrdinalIgnoreCase) == true;

    /// <summary>
    /// Works on syntax alone, because it runs for every parameter and property of the code. It
    /// therefore matches only the spelling "ObjectName".
    /// </summary>
    private static bool HasObjectNameAttribute(SyntaxList<AttributeListSyntax> lists)
        => lists.Count > 0 && lists.SelectMany(static list => list.Attributes).Any(static attribute => attribute.Name.ToString() == AttributeName);

    /// <summary>
    /// "Find(x)", "view.Find(x)" and "view?.Find(x)" all give "Find", and "new Row()" gives "Row".
    /// The case for "this" must stay before the general initializer, which stands for "base" and
    /// takes the first type of the base list, where C# requires the base class. Null means that the
    /// node isn't indexed as a call.
    /// </summary>
    private static string? GetName(SyntaxNode node) => node switch
    {
        InvocationExpressionSyntax { Expression: SimpleNameSyntax name } => name.Identifier.Text,
        InvocationExpressionSyntax { Expression: MemberAccessExpressionSyntax access } => access.Name.Identifier.Text,
        InvocationExpressionSyntax { Expression: MemberBindingExpressionSyntax access } => access.Name.Identifier.Text,
        ObjectCreationExpressionSyntax { Type: SimpleNameSyntax type } => type.Identifier.Text,
        ConstructorInitializerSyntax { RawKind: (int)SyntaxKind.ThisConstructorInitializer } own => FindContainingClass(own)?.Identifier.Text,
        ConstructorInitializerSyntax parent => (FindContainingClass(parent)?.BaseList?.Types[0].Type as SimpleNameSyntax)?.Identifier.Text,
        PrimaryConstructorBaseTypeSyntax { Type: SimpleNameSyntax type } => type.Identifier.Text,
        _ => null,
    };
}
