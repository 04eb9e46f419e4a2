/*
 * Turns the Model elements of a building into Picture elements that hold a rendered figure as an
 * embedded PNG. ReplaceModels walks the tree and hands each Model to ToPicture, which parses the
 * generated image element back into the tree. GetWeaponSvg needs no tree and wraps the same kind
 * of image directly. Both go through the cache in FigureSources, so equal requests share one
 * drawing.
 */
using System.Globalization;
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Draws the figures that stand on buildings.</summary>
internal static class FigureModels
{
    /// <summary>Returns a weapon that points to the right, for pictures that show it with its tower.</summary>
    public static string GetWeaponSvg(FigureSources sources, ContentFile file, int level) => $"<svg>{GetSvgImageElement(sources, file, "iron", level, -MathF.PI / 4, null)}</svg>";

    /// <summary>Replaces the Model elements of a building by pictures of their figures.</summary>
    public static SourceElement ReplaceModels(FigureSources sources, SourceElement element, int level)
    {
        if (element.Name == "Model")
            return ToPicture(sources, element, level);
        var children = element.Children.ConvertAll(child => ReplaceModels(sources, child, level));
        // A branch without models is returned as the same instance; only the ancestors of a
        // replaced model are copied, and the source tree stays unchanged.
        if (children.SequenceEqual(element.Children))
            return element;
        var copy = new SourceElement(element.Name, element.Place) { Text = element.Text };
        copy.Attributes.AddRange(element.Attributes);
        copy.Children.AddRange(children);
        return copy;
    }

    private static SourceElement ToPicture(FigureSources sources, SourceElement model, int level)
    {
        var (file, faction) = (sources.FindModel(model), model["faction"] ?? "iron");
        var turn = ValueParser.TryParse<float>(model["turn"] ?? "0", out var degrees) ? degrees * MathF.PI / 180 : 0;
        var material = new BuildingPart(model, level, []).GetAttribute("material");
        var picture = new SourceElement("Picture", model.Place);
        // The removed attributes are used up by the drawing; the others still apply to the
        // picture.
        picture.Attributes.AddRange(model.Attributes.Where(static a => a.Name is not ("figure" or "turn" or "faction" or "material")));
        picture.Children.Add(SourceReader.Read(model.Place.File, GetSvgImageElement(sources, file, faction, level, turn, material)));
        return picture;
    }

    private static string GetSvgImageElement(FigureSources sources, ContentFile file, string faction, int level, float turn, string? material)
    {
        var figure = sources.Read(file, faction, level, material);
        // The key has figure.Level, not the requested level, so levels that look the same share an
        // entry. Lazy delays drawing until an entry is stored, so competing callers don't draw it
        // twice.
        return sources.ModelSvgCache.GetOrAdd((file.Path, faction, figure.Level, turn, material), _ => new Lazy<string>(() => ToSvgImageElement(figure, turn))).Value;
    }

    private static string ToSvgImageElement(Figure figure, float turn)
    {
        var picture = FigureRenderer.Draw("", figure.CreateShapes("hit", 0), turn, figure.Lean, false, new AtlasSettings { PixelsPerUnit = 1 });
        var size = new Vector2(picture.Width, picture.Height) / picture.PixelsPerUnit;
        // Puts the pivot at the origin, with y pointing down: a pivot of (0.5, 0.25) and a size of
        // 40 x 60 give the corner (-20, -45).
        var corner = new Vector2(-picture.Pivot.X, picture.Pivot.Y - 1) * size;
        var png = Convert.ToBase64String(Pixels.ToPng(picture.Pixels, picture.Width, picture.Height, isKept: false));
        return string.Create(CultureInfo.InvariantCulture,
            $"""<image x="{corner.X:0.##}" y="{corner.Y:0.##}" width="{size.X:0.##}" height="{size.Y:0.##}" href="data:image/png;base64,{png}"/>""");
    }
}
