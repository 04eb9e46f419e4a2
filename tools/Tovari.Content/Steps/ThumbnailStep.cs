/*
 * Composes SVG drawings of the field into small PNG pictures, with one job for each picture. Plan
 * goes through the drawings, picks buildings and statues by their names, and pairs a building with
 * a barrel drawing and the template that places the barrels. When a job runs, Build stacks these
 * drawings as layers of one SVG document, draws it and encodes the pixels. Jobs share no state,
 * and all paths and numbers are formatted with the invariant culture.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Lists and dialogs show buildings small. Their pictures are made from those of the field, all of one size, and towers get
/// what turns on them.
/// </summary>
public sealed class ThumbnailStep : IContentStep
{
    private const string Field = "FieldElements/Textures/";
    private const string Templates = "FieldElements/Prefabs/";
    private const int UnitsPerWorldUnit = 20;
    private const string Frame = """<svg xmlns="http://www.w3.org/2000/svg" width="280" height="220" viewBox="{0}">{1}</svg>""";

    /// <summary>Looks at the sources without taking them.</summary>
    public IEnumerable<ContentJob> Plan(ContentTree tree)
    {
        // The keys are paths below the Field folder, such as "Buildings.atlas/Tower_02_0". Two SVG
        // files with the same stem would make ToDictionary throw.
        var drawings = tree.Left.Where(static f => f.Path.StartsWith(Field, StringComparison.Ordinal) && f.Ending == ".svg")
            .ToDictionary(static f => f.Stem[Field.Length..]);
        foreach (var (name, file) in drawings)
        {
            var parts = file.ShortName.Split('_');
            // Of numbered pictures, only number 0 is used: "Tower_02" and "Tower_02_0" pass,
            // "Tower_02_1" doesn't. The name needs an underscore, because parts[1] is read next.
            if (!name.StartsWith("Buildings.atlas/", StringComparison.Ordinal) || parts.Length > 2 && parts[^1] != "0")
                continue;
            var (kind, level) = (parts[0], parts[1]);
            // Parsing drops leading zeros, so level "02" of "Tower" looks for "Tower2_03_0" first,
            // then for "Tower_03_0", which serves all levels.
            var barrel = drawings.GetValueOrDefault($"Barrels.atlas/{kind}{int.Parse(level, CultureInfo.InvariantCulture)}_03_0")
                ?? drawings.GetValueOrDefault($"Barrels.atlas/{kind}_03_0");
            yield return Plan(kind, level, file, barrel, barrel == null ? null : FindTemplate(tree, kind, level));
        }
        foreach (var statue in Enum.GetValues<DecorationType>())
        {
            // Statues without a drawing get no job.
            if (drawings.TryGetValue("Decoration/Pictures.atlas/" + GetPicture(statue), out var file))
                yield return Plan("Decoration", ((int)statue).ToString("D2", CultureInfo.InvariantCulture), file, null, null);
        }
    }

    /// <param name="template">Tells where on the building its barrels stand.</param>
    private static ContentJob Plan(string kind, string level, ContentFile building, ContentFile? barrel, ContentFile? template)
    {
        var name = $"UI/Textures/BuildingImages/{kind}/Thumbnail/{kind}_{level}_Thumbnail.png";
        // OfType drops the nulls, so the job lists just the files that Build will read.
        ContentFile[] sources = [.. new[] { building, barrel, template }.OfType<ContentFile>()];
        return new ContentJob([name], sources, output => output.Add(name, Build(building, barrel, template)));
    }

    /// <summary>
    /// Levels without a template of their own use that of level 01.
    /// </summary>
    private static ContentFile? FindTemplate(ContentTree tree, string kind, string level)
        => tree.Left.FirstOrDefault(f => f.Path == $"{Templates}{kind}/{kind}_{level}.xml")
            ?? tree.Left.FirstOrDefault(f => f.Path == $"{Templates}{kind}/{kind}_01.xml");

    /// <summary>"StatueTomrelGold" is drawn in "Statue_Tomrel_13".</summary>
    private static string GetPicture(DecorationType statue)
    {
        var name = statue.ToString().Replace("Statue", "Statue_");
        string[] metals = ["Bronze", "Silver", "Gold"];
        // The index gives the number of the picture: Bronze 11, Silver 12, Gold 13. Without a
        // metal it is −1, and the picture is "_01".
        var metal = Array.FindIndex(metals, name.EndsWith);
        return metal < 0 ? name + "_01" : $"{name[..^metals[metal].Length]}_{metal + 11}";
    }

    private static byte[] Build(ContentFile building, ContentFile? barrel, ContentFile? template)
    {
        var content = new StringBuilder();
        // SVG paints in document order, so the building must come first to lie below its barrels.
        Add(building, Vector3.Zero, 1);
        if (barrel != null && template != null)
        {
            foreach (var part in FindBarrels(template.ReadXml()))
                Add(barrel, Read(part, "pos", Vector3.Zero) * UnitsPerWorldUnit, Read(part, "scale", 1f));
        }
        var source = building.ReadXml();
        // The view box of the building applies to all layers, so barrels are placed in its
        // coordinates. A building without one makes the job fail.
        var svg = string.Format(CultureInfo.InvariantCulture, Frame, source.Find("viewBox")!.Value, content);
        var picture = SvgDrawing.Draw(building.ShortName, source.Place, Encoding.UTF8.GetBytes(svg), new AtlasSettings { Density = 1 });
        Pixels.Bleed(picture.Pixels, picture.Width, picture.Height);
        return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);

        void Add(ContentFile layer, Vector3 at, float scale)
        {
            var text = layer.ReadText();
            // The length grows with each layer, so the prefix is unique. Without it, a barrel
            // drawn twice would repeat its ids, and references could lead to the wrong layer.
            var id = "l" + content.Length.ToString(CultureInfo.InvariantCulture);
            // Y is negated because it points down in SVG: a "pos" of (0.5, 1.2) becomes (10, 24)
            // in units and "translate(10,-24)" here.
            content.Append(CultureInfo.InvariantCulture, $"<g transform=\"translate({at.X:0.#},{-at.Y:0.#}) scale({scale})\">");
            // Keeps what is inside the root element. This requires that the first ">" of the file
            // closes the opening svg tag.
            content.Append(text[(text.IndexOf('>') + 1)..text.LastIndexOf("</svg>", StringComparison.Ordinal)]
                .Replace("id=\"", $"id=\"{id}").Replace("url(#", $"url(#{id}"));
            content.Append("</g>");
        }
    }

    /// <summary>Finds the pictures that the template's class turns.</summary>
    private static IEnumerable<SourceElement> FindBarrels(SourceElement template)
    {
        // The attribute can list several objects: "#Left; #Right" gives "Left" and "Right". Only
        // direct children of the root are searched, both for the attribute and for the named
        // objects.
        const string Barrels = "barrelSpriteRenderer";
        var names = template.Children.Select(static part => part.Find(Barrels)?.Value).OfType<string>().SelectMany(static value => value.Split(';'))
            .Select(static name => name.Trim().TrimStart('#')).ToList();
        return template.Children.Where(part => part.Find("name") is { } name && names.Contains(name.Value));
    }

    /// <summary>
    /// A missing attribute and one that can't be parsed both give the fallback value.
    /// </summary>
    private static T Read<T>(SourceElement part, string name, T otherwise)
        => part.Find(name) is { } attribute && TextValues.TryParse<T>(attribute.Value, out var value) ? value : otherwise;
}
