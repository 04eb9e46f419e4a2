using System.Text.RegularExpressions;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Finds objects that the game's code looks for by name, but that the templates don't contain.</summary>
internal sealed class ObjectNameCheck(TemplateSources sources, IReadOnlyDictionary<string, ContentFile> templates)
{
    /// <summary>Templates of the framework that any screen can contain, such as the frames of windows.</summary>
    private static readonly string[] SharedTemplates = ["UI/Prefabs/VKUIBase/*", "LocalData/UI/Prefabs/PopupWindow/*"];

    /// <summary>Optional objects: the code looks for them, but doesn't need them.</summary>
    private static readonly string[] OptionalNames =
        ["BuyResourceLabel", "CheckMark", "NewRibbonSprite", "SkillGauge", "TabsOnBar", "TestRemoveButton", "Text_Animation", "UnitRangeLabel",
            "fan_outline_effect"];

    private static readonly string[] ScreenBaseClasses = [nameof(GUIView), nameof(GUIController), nameof(GUISubview), nameof(GUICameraScrollSubview)];

    private readonly Dictionary<string, Contents> contentsByPath = new(StringComparer.OrdinalIgnoreCase);

    /// <param name="names">The lines that the class ObjectNameCollector in Tovari.Rules returns.</param>
    public void Check(string names)
    {
        var lines = names.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(static line => line.Split('|')).ToLookup(static line => line.Length);
        var assignedNames = lines[1].Select(static line => line[0]).Concat(OptionalNames).ToHashSet();
        var classes = lines[5].ToDictionary(static line => line[0], static line => new Class(SplitList(line[1]), SplitList(line[2]), SplitList(line[3]), SplitList(line[4])));
        var sharedTemplates = SharedTemplates.SelectMany(Find).ToArray();
        var mistakes = new List<ContentMistake>();
        foreach (var searches in lines[6].GroupBy(static line => line[4]))
        {
            var relatedClasses = FindRelatedClasses(searches.Key, classes);
            var ownTemplates = relatedClasses.SelectMany(name => classes[name].Templates).Distinct().SelectMany(Find)
                .Concat(relatedClasses.SelectMany(FindTemplatesWithComponent)).Distinct().ToArray();
            var isScreen = relatedClasses.Overlaps(ScreenBaseClasses);
            // Frames of windows contain the templates of other classes.
            var isFrame = !isScreen && ownTemplates.Intersect(sharedTemplates).Any();
            foreach (var line in searches.Where(line => !assignedNames.Contains(line[0])))
            {
                // Classes that aren't screens can look for objects in any template, unless they search below their own object.
                var isLimitedToOwn = ownTemplates.Length > 0 && (isScreen || line[5] == "own") && !isFrame;
                var searchedTemplates = isLimitedToOwn ? ownTemplates.Concat(sharedTemplates) : templates.Keys.Select(Read);
                if (!searchedTemplates.Any(template => template.HasName(line[0])))
                    mistakes.Add(new ContentMistake(new SourcePlace("../" + line[1], int.Parse(line[2]), int.Parse(line[3])), "TMP18",
                        $"The code looks for an object \"{line[0]}\", which isn't in {(isLimitedToOwn ? string.Join(", ", ownTemplates.Select(static template => template.Path).Take(5)) : "any template")}"));
            }
        }
        if (mistakes.Count > 0)
            throw new ContentException(mistakes);
    }

    private static string[] SplitList(string text) => text.Split(';', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// Returns the classes whose templates can contain the objects that a class looks for. They should be few, because a name counts as found if any
    /// of these templates has it.
    /// </summary>
    private static HashSet<string> FindRelatedClasses(string searchingClass, Dictionary<string, Class> classes)
    {
        var relatedClasses = new HashSet<string>(classes[searchingClass].Subclasses.Concat(classes[searchingClass].ClassesInSameFiles)) { searchingClass };
        var remaining = new Queue<string>(relatedClasses);
        while (remaining.TryDequeue(out var name))
        {
            foreach (var relative in classes[name].Relatives.Where(relatedClasses.Add))
                remaining.Enqueue(relative);
        }
        return relatedClasses;
    }

    private IEnumerable<Contents> Find(string path)
        => path.Contains('*')
            ? templates.Keys.Where(name => Contents.Matches(name, path)).Select(Read)
            : templates.ContainsKey(path) ? [Read(path)] : [];

    private IEnumerable<Contents> FindTemplatesWithComponent(string name)
        => TemplateTypes.FindComponent(name) == null ? [] : templates.Keys.Select(Read).Where(template => template.Components.Contains(name));

    private Contents Read(string path)
    {
        if (contentsByPath.TryGetValue(path, out var contents))
            return contents;
        contentsByPath.Add(path, contents = new Contents(path));
        try
        {
            contents.Add(TemplateExpander.Expand(templates[path].ReadXml(), sources));
        }
        catch (ContentException)
        {
            // The job of the template reports the mistake.
        }
        return contents;
    }

    /// <param name="Relatives">The classes whose templates this class also uses, such as its base classes and the subviews that it creates.</param>
    /// <param name="Templates">The template paths in the code of the class. An asterisk stands for any text.</param>
    private sealed record Class(string[] ClassesInSameFiles, string[] Relatives, string[] Templates, string[] Subclasses);

    /// <summary>The names of the objects and components in one template.</summary>
    private sealed class Contents(string path)
    {
        private readonly HashSet<string> names = [System.IO.Path.GetFileName(path)];

        public string Path => path;

        public HashSet<string> Components { get; } = [];

        /// <summary>Returns whether a name matches a pattern, in which an asterisk stands for any text.</summary>
        public static bool Matches(string name, string pattern)
            => Regex.IsMatch(name, "^" + Regex.Escape(pattern).Replace("\\*", ".*") + "$", RegexOptions.IgnoreCase | RegexOptions.Singleline);

        /// <summary>
        /// Returns whether an object has the given name, in which an asterisk stands for any text. As in views, the object's name can have an
        /// additional underscore at the end.
        /// </summary>
        public bool HasName(string name) => name.Contains('*') ? names.Any(it => Matches(it, name)) : names.Contains(name) || names.Contains(name + "_");

        public void Add(SourceElement element)
        {
            names.Add(element["name"] ?? element.Name);
            Components.Add(element.Name);
            foreach (var child in element.Children)
            {
                if (child.Name[0] == '_')
                    Components.Add(child.Name[1..]);
                else if (char.IsUpper(child.Name[0]))
                    Add(child);
            }
        }
    }
}
