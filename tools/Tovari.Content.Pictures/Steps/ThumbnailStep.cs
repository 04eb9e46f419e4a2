/*
 * Collects the SVG files and building drawings of the battlefield in one dictionary, keyed by
 * atlas folder and picture name, and plans a PNG for each building level and statue it selects
 * from there. Planning already reads the templates, because a job has to list its sources, but SVG
 * text is only produced when the job runs. Build then merges building, added pictures and weapons
 * into one SVG document and draws that. The SVG files must still be in the pool, so this step has
 * to run before SvgStep.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Builds the small pictures of buildings for lists and dialogs from those of
/// the battlefield. All have the same size, and towers include their weapons.
/// </summary>
public sealed class ThumbnailStep : IContentStep
{
    private const string FieldTextureFolder = "FieldElements/Textures/";
    private const string TemplateFolder = "FieldElements/Prefabs/";
    /// <summary>
    /// Converts positions in templates to the units of the drawings: a part at x = 1.5 moves by 30.
    /// </summary>
    private const int SvgUnitsPerWorldUnit = 20;

    /// <summary>
    /// Suffix of the wall piece that extends along both x and y. This piece represents the wall, because a single post doesn't look like a wall.
    /// </summary>
    private const string JoinedPieceSuffix = "3";

    /// <summary>
    /// The fixed width and height give all thumbnails the same size, whatever the view box in {0}.
    /// The xlink namespace is declared here because Add strips the root tags of the merged
    /// drawings, and their declarations with them.
    /// </summary>
    private const string SvgFormat = """<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="280" height="220" viewBox="{0}">{1}</svg>""";

    /// <summary>Leaves the sources in the pool, because later steps need them, too.</summary>
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var drawings = pool.RemainingFiles.Where(static f => f.Path.StartsWith(FieldTextureFolder, StringComparison.Ordinal) && f.Extension == ".svg")
            .ToDictionary(static f => f.PathWithoutExtension[FieldTextureFolder.Length..], static f => new Drawing([f], f.ReadText));
        var shared = pool.RemainingFiles.Where(FigureSources.IsShared).ToList();
        var figures = FigureSources.GetShared(pool);
        // Has to precede the loop, which finds buildings only through this dictionary.
        AddBuildings(pool, drawings, shared, figures);
        foreach (var (name, file) in drawings)
        {
            // "Wall_02_3" yields the kind "Wall", the level "02" and the piece "3", so it is kept,
            // while "Wall_02_0" is skipped. Names with two parts are whole buildings.
            var parts = name[(name.IndexOf('/') + 1)..].Split('_');
            if (!name.StartsWith("Buildings.atlas/", StringComparison.Ordinal) || parts.Length > 2 && parts[^1] != JoinedPieceSuffix)
                continue;
            // The level stays text because template names are compared with it ordinally, which
            // requires the same number of digits everywhere. With templates 01 and 03, level 04
            // finds both, so its weapon has level 2.
            var (kind, level) = (parts[0], parts[1]);
            // The templates for this level and lower ones. The last one applies to this level, and their count is the level of the weapon.
            var templates = pool.RemainingFiles.Where(f => f.Folder == TemplateFolder + kind && f.Extension == ".xml" && string.CompareOrdinal(f.NameWithoutExtension, $"{kind}_{level}") <= 0).ToList();
            var weapon = pool.RemainingFiles.FirstOrDefault(f => f.Path == $"{FieldTextureFolder}Barrels/{kind}{FigureSources.FileExtension}");
            var addedPictures = templates.Count == 0 ? [] : FindAddedPictures(templates[^1], drawings).ToList();
            // Without a template there is no position for a weapon, so the building is then drawn
            // without one.
            yield return weapon == null || templates.Count == 0
                ? PlanJob(kind, level, file, addedPictures, null, templates.LastOrDefault())
                : PlanJob(kind, level, file, addedPictures, new Drawing([weapon, .. shared], () => FigureModels.GetWeaponSvg(figures.Value, weapon, templates.Count)), templates[^1]);
        }
        // The number of the enum value takes the place of the level in the file name. Statues
        // without a drawing get no thumbnail.
        foreach (var statue in Enum.GetValues<DecorationType>().Where(static statue => statue != DecorationType.Undefined))
        {
            if (drawings.TryGetValue("Decoration/Pictures.atlas/" + PictureNames.StatueName(statue), out var file))
                yield return PlanJob("Decoration", ((int)statue).ToString("D2", CultureInfo.InvariantCulture), file, [], null, null);
        }
    }

    private static void AddBuildings(SourcePool pool, Dictionary<string, Drawing> drawings, List<ContentFile> models, Lazy<FigureSources> figures)
    {
        foreach (var folder in pool.RemainingFiles.Where(static f => f.Path.StartsWith(FieldTextureFolder, StringComparison.Ordinal)).GroupBy(static f => f.Folder))
        {
            var shared = folder.Where(static f => f.Extension is BuildingSources.PartsExtension or BuildingSources.PaintsExtension).ToList();
            // Shared by all buildings of the folder and created by the first job that draws one,
            // so planning stays cheap.
            var sources = new Lazy<BuildingSources>(() => new BuildingSources(shared, figures));
            foreach (var file in folder.Where(static f => f.Extension == BuildingSources.FileExtension))
            {
                // The index counts from 0 but ToSvg from 1. A building replaces an SVG file that
                // has the same key.
                foreach (var (name, i) in BuildingSources.GetPictureNames(file).Select(static (name, i) => (name, i)))
                    drawings[$"{folder.Key[FieldTextureFolder.Length..]}/{name}"] = new Drawing([file, .. shared, .. models], () => sources.Value.ToSvg(file, i + 1));
            }
        }
    }

    /// <param name="addedPictures">The other pictures in the building's template, such as its stock or the sails of a mill.</param>
    /// <param name="template">Contains the positions of the weapons; null if the building has no template.</param>
    private static ContentJob PlanJob(string kind, string level, Drawing building, List<Layer> addedPictures, Drawing? weapon, ContentFile? template)
    {
        var name = $"UI/Textures/BuildingImages/{kind}/Thumbnail/{kind}_{level}_Thumbnail.png";
        // The building comes first. Distinct is needed because building and weapon both list the
        // shared figure files.
        ContentFile[] sources = [.. building.Sources, .. addedPictures.SelectMany(static l => l.Drawing.Sources), .. weapon?.Sources ?? [], .. template == null ? [] : new[] { template }];
        return new ContentJob([name], [.. sources.Distinct()], output => output.Add(name, Build(building, addedPictures, weapon, template)));
    }

    /// <summary>Returns the pictures that the template adds to that of the building. Stocks of resources are shown full.</summary>
    private static IEnumerable<Layer> FindAddedPictures(ContentFile template, Dictionary<string, Drawing> drawings)
    {
        SourceElement source;
        try
        {
            source = template.ReadXml();
        }
        catch (ContentException)
        {
            // TemplateStep reports the mistake.
            yield break;
        }
        foreach (var part in source.Children.Where(static part => part.Name == "BuildingPicture"))
        {
            // A stock refers to its picture by "#" and name. Its sprite is then composed from the
            // stock's own attributes instead of being read from the picture.
            var stock = source.Children.Find(c => c["resourceSpriteRenderer"] == "#" + part["name"]);
            var sprite = stock == null ? part["sprite"] : $"{stock["atlas"]}:Stock_03_{stock["stock"]}";
            // Turns "FieldElements/Textures/Decoration/Pictures:Name" into the dictionary's form,
            // with the folder extension and a slash instead of the colon. Sprites without a
            // drawing are left out.
            if (sprite != null && drawings.TryGetValue(sprite.Replace(FieldTextureFolder, "").Replace(":", AtlasStep.FolderExtension + "/"), out var drawing))
                yield return new Layer(drawing, Read(part, "pos", Vector3.Zero));
        }
    }

    private static byte[] Build(Drawing building, List<Layer> addedPictures, Drawing? weapon, ContentFile? template)
    {
        var content = new StringBuilder();
        // Starts inverted, so that the first box replaces both corners. The building itself
        // guarantees that there is one.
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        // Later groups cover earlier ones, so the largest z comes first. The sort is stable and
        // the building is appended last, so it covers added pictures that are also at z = 0.
        foreach (var layer in addedPictures.Append(new Layer(building, Vector3.Zero)).OrderByDescending(static l => l.At.Z))
        {
            var drawing = layer.Drawing.ReadSvg();
            Add(drawing, layer.At * SvgUnitsPerWorldUnit, 1);
            var box = Array.ConvertAll(SourceReader.ReadRoot(layer.Drawing.Sources[0].Path, drawing)["viewBox"]!.Split(' '), static text => float.Parse(text, CultureInfo.InvariantCulture));
            // World y points up and SVG y down, hence the minus. A view box "-50 -80 100 100" at
            // (1, 2) gets the corner (-30, -120) and ends at (70, -20).
            var corner = new Vector2(box[0], box[1]) + new Vector2(layer.At.X, -layer.At.Y) * SvgUnitsPerWorldUnit;
            (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner + new Vector2(box[2], box[3])));
        }
        if (weapon != null && template != null)
        {
            var drawing = weapon.ReadSvg();
            // The first child's y is the top edge of the weapon, negative above its origin: y =
            // -30 means a height of 30.
            var height = -Read(SourceReader.Read(weapon.Sources[0].Path, drawing).Children[0], "y", 0f);
            foreach (var part in FindRotatingWeapons(template.ReadXml()))
            {
                var (at, scale) = (Read(part, "pos", Vector3.Zero) * SvgUnitsPerWorldUnit, Read(part, "scale", 1f));
                Add(drawing, at, scale);
                // Weapons extend the view box only upwards. At y = 40 in SVG units, with scale 0.5
                // and height 30, the top is at -55.
                min.Y = MathF.Min(min.Y, -at.Y - height * scale);
            }
        }
        var svg = string.Format(CultureInfo.InvariantCulture, SvgFormat, string.Create(CultureInfo.InvariantCulture, $"{min.X} {min.Y} {max.X - min.X} {max.Y - min.Y}"), content);
        var picture = SvgDrawing.Draw("", new SourcePlace(building.Sources[0].Path, 1, 1), svg, new AtlasSettings { Density = 1 });
        Pixels.SpreadColors(picture.Pixels, picture.Width, picture.Height);
        return PalettePng.Write(picture.Pixels, picture.Width, picture.Height);

        void Add(string text, Vector3 at, float scale)
        {
            // The content grows with each call, so its length makes a unique prefix. Without it,
            // ids would clash between drawings, and between copies of the same weapon.
            var id = "l" + content.Length.ToString(CultureInfo.InvariantCulture);
            content.Append(CultureInfo.InvariantCulture, $"<g transform=\"translate({at.X:0.#},{-at.Y:0.#}) scale({scale})\">");
            // Keeps only what is inside the root element. The first ">" must therefore end the
            // opening svg tag, with no XML declaration before it. Ids and the references to them
            // get the same prefix, so that they still match.
            content.Append(text[(text.IndexOf('>') + 1)..text.LastIndexOf("</svg>", StringComparison.Ordinal)]
                .Replace("id=\"", $"id=\"{id}").Replace("href=\"#", $"href=\"#{id}").Replace("url(#", $"url(#{id}"));
            content.Append("</g>");
        }
    }

    /// <summary>Returns the elements of the template that show its rotating weapons.</summary>
    private static IEnumerable<SourceElement> FindRotatingWeapons(SourceElement template)
    {
        const string Barrels = "barrelSpriteRenderer";
        // One attribute can name several weapons: "#left; #right" yields "left" and "right".
        var names = template.Children.Select(static part => part.FindAttribute(Barrels)?.Value).OfType<string>().SelectMany(static value => value.Split(';'))
            .Select(static name => name.Trim().TrimStart('#')).ToList();
        return template.Children.Where(part => part.FindAttribute("name") is { } name && names.Contains(name.Value));
    }

    /// <summary>
    /// A missing attribute and one that can't be parsed both give the fallback.
    /// </summary>
    private static T Read<T>(SourceElement part, string name, T fallback)
        => part.FindAttribute(name) is { } attribute && ValueParser.TryParse<T>(attribute.Value, out var value) ? value : fallback;

    /// <summary>
    /// The position is in world units, and z only determines the drawing order.
    /// </summary>
    private sealed record Layer(Drawing Drawing, Vector3 At);

    /// <summary>
    /// The first source is the path that errors refer to, so the list must not be empty.
    /// </summary>
    private sealed record Drawing(IReadOnlyList<ContentFile> Sources, Func<string> ReadSvg);
}
