using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Reads figures, and the parts and paints that they share.</summary>
internal sealed class FigureSources
{
    public const string Ending = ".figure";

    private const string Branches = "UI/Textures/BranchImages";
    private const string Weapons = "FieldElements/Textures/Barrels";
    private const string Models = "FieldElements/Textures/Models";

    private static readonly ConditionalWeakTable<ContentTree, Lazy<FigureSources>> known = [];

    private readonly TemplateSources parts = new();
    private readonly Dictionary<string, Paint> paints = [];
    private readonly Dictionary<string, ContentFile> models = [];

    /// <summary>Models that were drawn already: the same ones stand on many buildings, and on all levels of each.</summary>
    public ConcurrentDictionary<(string Path, string Faction, int Level, float Turn, string? Cast), Lazy<string>> Images { get; } = [];

    public FigureSources(IEnumerable<ContentFile> shared)
    {
        foreach (var file in shared)
        {
            if (file.Ending == BuildingSources.PartsEnding)
                parts.AddParts(file.ReadXml());
            else if (file.Ending == Ending)
                models.Add(file.ShortName, file);
            else
                BuildingSources.AddPaints(paints, file.ReadXml());
        }
    }

    /// <summary>Those of a whole build, for all steps that put models on something. Ask before the files are taken.</summary>
    public static Lazy<FigureSources> Of(ContentTree tree) => known.GetValue(tree, static tree =>
    {
        var shared = tree.Left.Where(IsShared).ToList();
        return new Lazy<FigureSources>(() => new FigureSources(shared));
    });

    public static bool IsBranch(ContentFile file) => file.Ending == Ending && file.Folder.StartsWith(Branches + "/", StringComparison.Ordinal);

    /// <summary>What turns on a tower.</summary>
    public static bool IsWeapon(ContentFile file) => file.Ending == Ending && file.Folder == Weapons;

    /// <summary>Weapons can stand on buildings like any model.</summary>
    public static bool IsShared(ContentFile file) => file.Ending switch
    {
        BuildingSources.PaintsEnding => true,
        BuildingSources.PartsEnding => file.Folder == Branches,
        _ => file.Ending == Ending && file.Folder is (Weapons or Models),
    };

    /// <param name="faction">What "faction" stands for; one of the paints or a code.</param>
    /// <param name="level">Chooses the ornaments.</param>
    /// <param name="cast">The one paint of all its things, for statues.</param>
    public Figure Read(ContentFile file, string faction, int level, string? cast = null) => Read(file.ReadXml(), faction, level, cast);

    public Figure Read(SourceElement source, string faction, int level, string? cast = null)
    {
        source = TemplateExpander.Expand(source, parts);
        Figure.Check(source);
        return new Figure(source, paints, faction, level, cast);
    }

    /// <param name="user">Names it as its "figure".</param>
    public ContentFile FindModel(SourceElement user)
    {
        var name = user["figure"] ?? "";
        return models.GetValueOrDefault(name)
            ?? throw new ContentException(user.Find("figure")?.Place ?? user.Place, "FIG04", $"There is no figure \"{name}\"{Spelling.Suggest(name, models.Keys)}");
    }
}
