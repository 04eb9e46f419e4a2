using System.Globalization;
using System.Text;

namespace Tovari.Content;

/// <summary>
/// Lists and dialogs show buildings small. Their pictures are made from those of the field, all of one size, and towers get
/// what turns on them.
/// </summary>
public sealed class ThumbnailStep : IContentStep
{
    private const string Field = "FieldElements/Textures/";
    private const string Frame = """<svg xmlns="http://www.w3.org/2000/svg" width="280" height="220" viewBox="{0}">{1}</svg>""";

    /// <summary>Looks at the sources without taking them.</summary>
    public IEnumerable<ContentJob> Plan(ContentTree tree)
    {
        var drawings = tree.Left.Where(static f => f.Path.StartsWith(Field, StringComparison.Ordinal) && f.Ending == ".svg")
            .ToDictionary(static f => f.Stem[Field.Length..]);
        foreach (var (name, file) in drawings)
        {
            var parts = file.ShortName.Split('_');
            if (!name.StartsWith("Buildings.atlas/", StringComparison.Ordinal) || parts.Length > 2 && parts[^1] != "0")
                continue;
            var (kind, level) = (parts[0], parts[1]);
            var barrel = drawings.GetValueOrDefault($"Barrels.atlas/{kind}{int.Parse(level, CultureInfo.InvariantCulture)}_03_0")
                ?? drawings.GetValueOrDefault($"Barrels.atlas/{kind}_03_0");
            yield return Plan(kind, level, barrel == null ? [file] : [file, barrel]);
        }
        foreach (var statue in Enum.GetValues<DecorationType>())
        {
            if (drawings.TryGetValue("Decoration/Pictures.atlas/" + GetPicture(statue), out var file))
                yield return Plan("Decoration", ((int)statue).ToString("D2", CultureInfo.InvariantCulture), [file]);
        }
    }

    private static ContentJob Plan(string kind, string level, List<ContentFile> layers)
    {
        var name = $"UI/Textures/BuildingImages/{kind}/Thumbnail/{kind}_{level}_Thumbnail.png";
        return new ContentJob([name], layers, output => output.Add(name, Build(layers)));
    }

    /// <summary>"StatueTomrelGold" is drawn in "Statue_Tomrel_13".</summary>
    private static string GetPicture(DecorationType statue)
    {
        var name = statue.ToString().Replace("Statue", "Statue_");
        string[] metals = ["Bronze", "Silver", "Gold"];
        var metal = Array.FindIndex(metals, name.EndsWith);
        return metal < 0 ? name + "_01" : $"{name[..^metals[metal].Length]}_{metal + 11}";
    }

    /// <summary>All pictures of the field have their origin in the same point of the ground.</summary>
    private static byte[] Build(List<ContentFile> layers)
    {
        var content = new StringBuilder();
        for (var i = 0; i < layers.Count; i++)
        {
            var text = layers[i].ReadText();
            content.Append(text[(text.IndexOf('>') + 1)..text.LastIndexOf("</svg>", StringComparison.Ordinal)]
                .Replace("id=\"", $"id=\"l{i}").Replace("url(#", $"url(#l{i}"));
        }
        var source = layers[0].ReadXml();
        var svg = string.Format(CultureInfo.InvariantCulture, Frame, source.Find("viewBox")!.Value, content);
        var picture = SvgDrawing.Draw(layers[0].ShortName, source.Place, Encoding.UTF8.GetBytes(svg), new AtlasSettings { Density = 1 });
        Pixels.Bleed(picture.Pixels, picture.Width, picture.Height);
        return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);
    }
}
