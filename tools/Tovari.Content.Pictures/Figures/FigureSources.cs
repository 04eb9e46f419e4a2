using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Reads figures, and the parts and paints that they share.</summary>
internal sealed class FigureSources
{
    public const string FileExtension = ".figure";

    private const string BranchFolder = "UI/Textures/BranchImages";
    private const string WeaponFolder = "FieldElements/Textures/Barrels";
    private const string ModelFolder = "FieldElements/Textures/Models";

    private static readonly ConditionalWeakTable<SourcePool, Lazy<FigureSources>> instances = [];

    private readonly TemplateSources parts = new();
    private readonly Dictionary<string, Paint> paints = [];
    private readonly Dictionary<string, ContentFile> models = [];

    /// <summary>Cache of drawn models, because many pictures of buildings contain the same ones.</summary>
    public ConcurrentDictionary<(string Path, string Faction, int Level, float Turn, string? Material), Lazy<string>> ModelSvgCache { get; } = [];

    public FigureSources(IEnumerable<ContentFile> shared)
    {
        foreach (var file in shared)
        {
            if (file.Extension == BuildingSources.PartsExtension)
                parts.AddParts(file.ReadXml());
            else if (file.Extension == FileExtension)
                models.Add(file.NameWithoutExtension, file);
            else
                BuildingSources.AddPaints(paints, file.ReadXml());
        }
    }

    /// <summary>
    /// Returns the instance that several steps of a build share. The first call collects its files from the pool, so no step may have removed any of
    /// them before.
    /// </summary>
    public static Lazy<FigureSources> GetShared(SourcePool pool) => instances.GetValue(pool, static pool =>
    {
        var shared = pool.RemainingFiles.Where(IsShared).ToList();
        return new Lazy<FigureSources>(() => new FigureSources(shared));
    });

    public static bool IsUnit(ContentFile file) => file.Extension == FileExtension && file.Folder.StartsWith(BranchFolder + "/", StringComparison.Ordinal);

    /// <summary>Returns whether the file is an animated part of a building, such as the weapon of a tower.</summary>
    public static bool IsWeapon(ContentFile file) => file.Extension == FileExtension && file.Folder == WeaponFolder;

    /// <summary>Returns whether several drawings can use the file. Weapons can stand on buildings like other models.</summary>
    public static bool IsShared(ContentFile file) => file.Extension switch
    {
        BuildingSources.PaintsExtension => true,
        BuildingSources.PartsExtension => file.Folder == BranchFolder,
        _ => file.Extension == FileExtension && file.Folder is (WeaponFolder or ModelFolder),
    };

    /// <param name="faction">The paint of parts with the colour "faction" or without a colour: its name or a colour code.</param>
    /// <param name="level">The rarity of a unit, or the level of a weapon or building. It determines which parts are visible.</param>
    /// <param name="material">The single paint of a statue; null for other figures.</param>
    public Figure Read(ContentFile file, string faction, int level, string? material = null) => Read(file.ReadXml(), faction, level, material);

    public Figure Read(SourceElement source, string faction, int level, string? material = null)
    {
        source = TemplateExpander.Expand(source, parts);
        Figure.Check(source);
        return new Figure(source, paints, faction, level, material);
    }

    /// <param name="user">The element whose attribute "figure" names the model.</param>
    public ContentFile FindModel(SourceElement user)
    {
        var name = user["figure"] ?? "";
        return models.GetValueOrDefault(name)
            ?? throw new ContentException(user.FindAttribute("figure")?.Place ?? user.Place, "FIG04", $"There is no figure \"{name}\"{Spelling.FormatSuggestion(name, models.Keys)}");
    }
}
